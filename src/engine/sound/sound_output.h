#pragma once

#include <memory>

#include "engine/scene/service.h"
#include "engine/sound/clip.h"

namespace engine {

class SoundSource;

// What sound sources play on. A client without one runs in silence.
class SoundOutput : public Service<SoundOutput> {
 public:
  // The device's loudspeaker; none when it cannot be opened.
  static std::unique_ptr<SoundOutput> Loudspeaker();
  virtual ~SoundOutput() = default;

  // `volume` is that of this play, on top of the source's own.
  virtual void PlayOnce(const SoundSource& source, const Clip& clip, float volume) = 0;
  // From the beginning, in place of what the source repeated before.
  virtual void PlayLooping(const SoundSource& source, const Clip& clip) = 0;
  // The source has another volume: what it plays follows.
  virtual void FollowVolume(const SoundSource& source) = 0;
  virtual void Silence(const SoundSource& source) = 0;

  virtual void Release(const Clip& clip) = 0;

  // The device is gone, as when the system's sound server restarts: opens it anew, and goes on with
  // what repeats.
  virtual void Reopen() = 0;
};

}  // namespace engine
