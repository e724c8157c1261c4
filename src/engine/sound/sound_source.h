#pragma once

#include "engine/scene/component.h"
#include "engine/sound/clip.h"

namespace engine {

class Views;

// Plays any number of clips at once, and beside them one that repeats until another takes its
// place. An unset clip plays nothing.
class SoundSource : public Component {
 public:
  ~SoundSource() override;

  // `volume` comes on top of the source's own.
  void PlayOnce(const Clip& clip, float volume = 1);
  // From the beginning.
  void PlayLooping(const Clip& clip);

  // 0 to 1, also for what already plays.
  void SetVolume(float volume);
  float volume() const { return volume_; }

  // Off, it falls silent and ignores one-shots. Back on, the repeated clip begins anew.
  void SetOn(bool on);
  bool on() const { return on_; }

  // Frees the clip's samples, unless it is being played; its next play loads them again.
  static void Release(const Clip& clip);

 private:
  void StartLooping();

  Clip looping_;
  float volume_ = 1;
  bool on_ = true;
};

void RegisterSound(Views& views);

}  // namespace engine
