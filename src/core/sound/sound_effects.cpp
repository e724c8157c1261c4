#include "core/sound/sound_effects.h"

#include "engine/scene/clocks.h"

namespace game {

namespace {

// Less than this between two requests for the same clip, and the second one is not heard.
constexpr double kOffsetDuring = 0.05;

}  // namespace

void AudioManager::InitSingleton() {
  audioSource_ = object().Add<engine::SoundSource>();
}

void AudioManager::PlayOnce(const engine::Clip& clip) {
  if (!clip || !audioSource_->on()) return;
  const double now = engine::Clocks::Get().RealTime();
  double& last = lastPlayTimes_[clip.name];
  if (now - last < kOffsetDuring) return;
  last = now;
  audioSource_->PlayOnce(clip);
}

void AudioManager::PlayOnce(int index) {
  const auto place = static_cast<std::size_t>(index);  // a negative one is beyond every list
  if (place < effectClips_.size()) PlayOnce(effectClips_[place]);
}

void AudioManager::SetAudioValue(float volume) {
  audioSource_->SetVolume(volume);
  audioSource_->SetOn(volume != 0);
  if (volume == 0) ClearCache();
}

void AudioManager::ClearCache() {
  for (const auto& [clip, time] : lastPlayTimes_) engine::SoundSource::Release({clip});
  lastPlayTimes_.clear();
}

}  // namespace game
