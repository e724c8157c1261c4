/*
 * Passes what a source plays on to the SoundOutput if there is one, and keeps the volume, the
 * switch and the looping clip itself either way.
 */
#include "engine/sound/sound_source.h"

#include "engine/data/views.h"
#include "engine/sound/sound_output.h"

namespace engine {

SoundSource::~SoundSource() {
  // An output may hold this source's address, as Mixer does, so it has to let go before the source
  // is gone.
  if (SoundOutput::exists()) SoundOutput::Get().Silence(*this);
}

void SoundSource::PlayOnce(const Clip& clip, float volume) {
  if (on_ && clip && SoundOutput::exists()) SoundOutput::Get().PlayOnce(*this, clip, volume);
}

void SoundSource::PlayLooping(const Clip& clip) {
  if (!clip) return;
  // Remembered also while off, so that SetOn(true) starts the latest clip.
  looping_ = clip;
  if (on_) StartLooping();
}

void SoundSource::SetVolume(float volume) {
  volume_ = volume;
  if (SoundOutput::exists()) SoundOutput::Get().FollowVolume(*this);
}

void SoundSource::SetOn(bool on) {
  // Without this, a repeated SetOn(true) would restart the loop from its beginning.
  if (on == on_) return;
  on_ = on;
  if (on) {
    StartLooping();
  } else if (SoundOutput::exists()) {
    SoundOutput::Get().Silence(*this);
  }
}

void SoundSource::Release(const Clip& clip) {
  if (SoundOutput::exists()) SoundOutput::Get().Release(clip);
}

void SoundSource::StartLooping() {
  if (looping_ && SoundOutput::exists()) SoundOutput::Get().PlayLooping(*this, looping_);
}

void RegisterSound(Views& views) {
  views.Register<SoundSource>();
}

}  // namespace engine
