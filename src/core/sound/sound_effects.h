#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/sound/sound_source.h"

namespace game {

// Plays short sounds, any number at once. Many units may ask for the same one in the same moment:
// it is heard once.
class AudioManager : public SingletonComponent<AudioManager> {
 public:
  void PlayOnce(const engine::Clip& clip);
  // One of effectClips: 0 to 4 a hit (normal, critical, blocked, missed, deadly), 5 a dialog or
  // panel opens, 6 a box, 7 a button of an item, 8 a panel closes.
  void PlayOnce(int index);

  // 0 to 1; 0 is off.
  void SetAudioValue(float volume);
  // Frees the samples of everything played so far.
  void ClearCache();

  FIELDS(effectClips_)

 protected:
  void InitSingleton() override;

 private:
  std::vector<engine::Clip> effectClips_;
  engine::Handle<engine::SoundSource> audioSource_;
  std::unordered_map<std::string, double> lastPlayTimes_;  // real time by clip
};

}  // namespace game
