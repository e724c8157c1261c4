#pragma once

#include <string>
#include <vector>

#include "engine/sound/sound_output.h"
#include "engine/sound/sound_source.h"

namespace engine {

// For tests: a silent output that remembers what was played.
class SoundRecord : public SoundOutput {
 public:
  struct Play {
    std::string clip;
    float volume = 0;  // as heard: that of the source included
    bool looping = false;

    friend bool operator==(const Play&, const Play&) = default;
  };
  std::vector<Play> plays;

  void PlayOnce(const SoundSource& source, const Clip& clip, float volume) override {
    plays.push_back({clip.name, source.volume() * volume, false});
  }
  void PlayLooping(const SoundSource& source, const Clip& clip) override {
    plays.push_back({clip.name, source.volume(), true});
  }
  void FollowVolume(const SoundSource&) override {}
  void Silence(const SoundSource&) override {}
  void Release(const Clip&) override {}
  void Reopen() override {}
};

}  // namespace engine
