/*
 * Plays sounds through SDL_mixer: one-shots on a fixed set of channels, with samples cached by
 * clip name, and one looping piece of music for the whole output. Each channel's entry in voices_
 * keeps the source and volume it was last given, which is how FollowVolume and Silence find what
 * belongs to a source. A source that starts to loop takes the music over from whichever had it.
 * Reopen closes the device, opens it again and restarts the music.
 */
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <string>
#include <unordered_map>

#include "engine/data/files.h"
#include "engine/scene/runtime.h"
#include "engine/sound/sound_output.h"
#include "engine/sound/sound_source.h"
#include "engine/text/free_with.h"
#include "engine/text/log.h"

namespace engine {
namespace {

int Level(float volume) {
  // Clamped because a negative volume would make SDL_mixer only report the level. The 0.5 rounds
  // to the nearest step: 0.7 of 128 is 89.6 and gives 90.
  return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f);
}

// One-shots are small wave files that stay in memory; the one clip that repeats, the music, is
// read from its file while it plays.
class Mixer : public SoundOutput {
 public:
  ~Mixer() override { Close(); }

  bool Open() {
    if (Mix_OpenAudio(MIX_DEFAULT_FREQUENCY, MIX_DEFAULT_FORMAT, MIX_DEFAULT_CHANNELS, 1024) != 0) {
      return false;
    }
    Mix_AllocateChannels(kVoices);
    return true;
  }

  void Reopen() override {
    constexpr double kPause = 2;  // seconds: what failed takes a moment to come back
    Close();
    if (!Open()) {
      // Tries again every two seconds until the device opens; music_source_ and music_clip_
      // outlast Close, so the music can still be resumed then.
      Runtime::Get().After(kPause, [this] { Reopen(); });
    } else if (music_source_) {
      PlayLooping(*music_source_, music_clip_);
    }
  }

  void PlayOnce(const SoundSource& source, const Clip& clip, float volume) override {
    const int voice = Mix_GroupAvailable(-1);
    // With every voice busy the play is dropped, and its samples are not even loaded.
    Mix_Chunk* samples = voice < 0 ? nullptr : Samples(clip);
    if (!samples) return;
    voices_[voice] = {&source, volume};
    // Set before the start, or the clip would begin at the level left by the channel's previous
    // play.
    Mix_Volume(voice, Level(source.volume() * volume));
    Mix_PlayChannel(voice, samples, 0);
  }

  void PlayLooping(const SoundSource& source, const Clip& clip) override {
    music_.reset(Mix_LoadMUS(Files::Get().Find("art", clip.name, ".ogg").c_str()));
    // Noted even when loading failed, so that Reopen tries this clip again.
    music_source_ = &source;
    music_clip_ = clip;
    if (!music_) {
      LogError("There is no music \"" + clip.name + "\"");
      return;
    }
    Mix_VolumeMusic(Level(source.volume()));
    Mix_PlayMusic(music_.get(), -1);
  }

  void FollowVolume(const SoundSource& source) override {
    for (int i = 0; i < kVoices; ++i) {
      // An entry stays after its play has ended, so this may also set an idle channel; PlayOnce
      // sets the level anew before using it.
      if (voices_[i].source == &source) Mix_Volume(i, Level(source.volume() * voices_[i].volume));
    }
    if (music_source_ == &source) Mix_VolumeMusic(Level(source.volume()));
  }

  void Silence(const SoundSource& source) override {
    for (int i = 0; i < kVoices; ++i) {
      if (voices_[i].source != &source) continue;
      Mix_HaltChannel(i);
      voices_[i] = {};
    }
    if (music_source_ == &source) {
      music_.reset();
      music_source_ = nullptr;
    }
  }

  void Release(const Clip& clip) override {
    const auto found = samples_.find(clip.name);
    // An empty entry stays, since it marks a clip whose missing file has already been logged.
    if (found != samples_.end() && found->second && !IsPlaying(found->second.get())) {
      samples_.erase(found);
    }
  }

 private:
  static constexpr int kVoices = 32;

  struct Voice {
    const SoundSource* source = nullptr;
    float volume = 0;
  };

  void Close() {
    // Music and samples are freed while the device is still open, as SDL_mixer requires.
    music_.reset();
    samples_.clear();
    Mix_AllocateChannels(0);  // no voice is free until it is open again
    Mix_CloseAudio();
  }

  // None for a clip without a file, which is told once.
  Mix_Chunk* Samples(const Clip& clip) {
    const auto [entry, is_new] = samples_.try_emplace(clip.name);
    if (is_new) {
      entry->second.reset(Mix_LoadWAV(Files::Get().Find("art", clip.name, ".wav").c_str()));
      if (!entry->second) LogError("There is no sound \"" + clip.name + "\"");
    }
    return entry->second.get();
  }

  static bool IsPlaying(const Mix_Chunk* samples) {
    for (int i = 0; i < kVoices; ++i) {
      // Mix_GetChunk also answers for a channel that has finished, so Mix_Playing has to be asked
      // as well.
      if (Mix_Playing(i) && Mix_GetChunk(i) == samples) return true;
    }
    return false;
  }

  std::array<Voice, kVoices> voices_;
  std::unordered_map<std::string, std::unique_ptr<Mix_Chunk, FreeWith<Mix_FreeChunk>>> samples_;
  const SoundSource* music_source_ = nullptr;
  Clip music_clip_;
  std::unique_ptr<Mix_Music, FreeWith<Mix_FreeMusic>> music_;
};

}  // namespace

std::unique_ptr<SoundOutput> SoundOutput::Loudspeaker() {
  auto mixer = std::make_unique<Mixer>();
  if (mixer->Open()) return mixer;
  LogError(std::string("No sound: ") + Mix_GetError());
  // The mixer that failed to open is destroyed on return, which also ends it as the service, so
  // SoundOutput::exists() is false afterwards.
  return nullptr;
}

}  // namespace engine
