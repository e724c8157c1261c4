/*
 * Fades background music from one track to the next. Play notes the wanted track and switches the
 * fixed step on; the steps then lower the volume to 0, start the track and raise the volume again,
 * after which the component switches itself off.
 */
#include "core/sound/music.h"

#include <algorithm>

#include "engine/scene/clocks.h"

namespace game {

namespace {

// A full fade from 1 to 0 takes two seconds.
constexpr float kChangeMusicSpeed = 0.5f;  // volume per second

}  // namespace

void BGMManager::InitSingleton() {
  audioSource_ = object().Add<engine::SoundSource>();
  SetSwitchedOn(false);
}

void BGMManager::Play(const engine::Clip& track) {
  if (!track || track == nextClip_) return;
  nextClip_ = track;
  requestedClips_.insert(track.name);
  // A request during a fade starts from the current volume, so there is no jump.
  changeState_ = MusicChangeState::Disappear;
  SetSwitchedOn(true);
}

void BGMManager::OnFixedStep() {
  constexpr float kStep = engine::Clocks::kFixedStep * kChangeMusicSpeed;
  switch (changeState_) {
    case MusicChangeState::Disappear:
      SetLevel(std::max(currentVolume_ - kStep, 0.0f));
      if (currentVolume_ == 0) changeState_ = MusicChangeState::None;
      break;
    case MusicChangeState::None:
      // Reads the track only now: of several requested during the fade, just the last is played.
      audioSource_->PlayLooping(nextClip_);
      changeState_ = MusicChangeState::Start;
      break;
    case MusicChangeState::Start:
      SetLevel(std::min(currentVolume_ + kStep, defaultVolume_));
      // Exact comparison works, since std::min returns defaultVolume_ itself at the end.
      if (currentVolume_ == defaultVolume_) SetSwitchedOn(false);
      break;
  }
}

void BGMManager::SetLevel(float level) {
  currentVolume_ = level;
  audioSource_->SetVolume(level);
}

void BGMManager::SetAudioValue(float volume) {
  defaultVolume_ = volume;
  // While one track fades into the next, and before the first one, it can only get quieter at once.
  const bool isSteady = nextClip_ && !switched_on();
  SetLevel(isSteady ? volume : std::min(currentVolume_, volume));
  audioSource_->SetOn(volume != 0);
  if (volume == 0) ClearCache();
}

void BGMManager::ClearCache() {
  for (const std::string& clip : requestedClips_) engine::SoundSource::Release({clip});
  requestedClips_.clear();
}

}  // namespace game
