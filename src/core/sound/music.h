#pragma once

#include <set>
#include <string>

#include "base/singletons.h"
#include "engine/sound/sound_source.h"

namespace game {

// Plays one track of background music at a time and fades from one to the next. A track asked for
// while the music is off is heard once it is on.
class BGMManager : public SingletonComponent<BGMManager> {
 public:
  void Play(const engine::Clip& track);

  // 0 to 1; 0 is off.
  void SetAudioValue(float volume);
  // Frees the samples of every track asked for so far.
  void ClearCache();

  void OnFixedStep() override;

 protected:
  void InitSingleton() override;

 private:
  enum class MusicChangeState { None, Start, Disappear };

  void SetLevel(float level);

  engine::Handle<engine::SoundSource> audioSource_;
  engine::Clip nextClip_;
  std::set<std::string> requestedClips_;
  MusicChangeState changeState_ = MusicChangeState::None;
  float defaultVolume_ = 0;
  float currentVolume_ = 0;
};

}  // namespace game
