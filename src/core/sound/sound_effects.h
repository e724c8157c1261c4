#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/sound/sound_source.h"

namespace game {

// Places in AudioManager's effectClips; those of a hit come first, in the order of DamageType.
enum Sound : int {
  kHitSound,
  kCriticalSound,
  kBlockedSound,
  kMissSound,
  kDeadlySound,
  kCurtainSound = kDeadlySound,
  kOpenSound,  // of a dialog or panel
  kBoxSound,
  kItemSound,  // a button of an item
  kCloseSound,
  kTapSound,
};

// Plays short sounds, any number at once. Many units may ask for the same one in the same moment:
// it is heard once.
class AudioManager : public SingletonComponent<AudioManager> {
 public:
  void PlayOnce(const engine::Clip& clip);
  void PlayOnce(int index);  // a Sound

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
