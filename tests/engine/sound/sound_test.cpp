/*
 * Tests sound sources at two levels. With a SoundRecord the plays are compared as data: clip,
 * final volume and looping. With SDL's dummy audio driver a real output is opened, and SDL_mixer
 * is asked what it plays and how loud. The second group also covers releasing samples, losing the
 * device and missing clips.
 */
#include <SDL.h>
#include <SDL_mixer.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/data/files.h"
#include "engine/scene/runtime.h"
#include "engine/sound/sound_record.h"
#include "engine/sound/sound_source.h"
#include "engine/text/log.h"

namespace engine {
namespace {

using testing::ElementsAre;
using Play = SoundRecord::Play;

const Clip kHit{"hit"};
const Clip kMusic{"grassland"};

TEST(SoundSource, PlaysWhatItIsTold) {
  Runtime runtime;
  SoundSource& source = runtime.scene.Make("sound").Add<SoundSource>();
  source.PlayOnce(kHit);  // nobody listens

  SoundRecord record;
  source.SetVolume(0.5f);
  source.PlayLooping(kMusic);
  source.PlayOnce(kHit, 0.5f);
  source.PlayOnce({});
  source.PlayLooping({});
  source.SetOn(false);
  source.PlayOnce(kHit);
  source.SetOn(true);
  // The hit has 0.5 * 0.5 = 0.25. Empty clips and the hit played while off leave no entry, and
  // switching on starts the looping clip again.
  EXPECT_THAT(record.plays, ElementsAre(Play{"grassland", 0.5f, true}, Play{"hit", 0.25f, false},
                                        Play{"grassland", 0.5f, true}));
}

// On a loudspeaker that nobody hears.
class LoudspeakerTest : public testing::Test {
 protected:
  void SetUp() override {
    // Has to be set before the output opens, since SDL reads the driver's name then.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    output = SoundOutput::Loudspeaker();
    ASSERT_TRUE(output);
  }

  Files files{GAME_ROOT};
  Runtime runtime;
  // Declared after the runtime and so destroyed before it: the sources see their output go first.
  std::unique_ptr<SoundOutput> output;
  SoundSource& effects = runtime.scene.Make("effects").Add<SoundSource>();
  SoundSource& music = runtime.scene.Make("music").Add<SoundSource>();
};

TEST_F(LoudspeakerTest, SourcesPlaySideBySide) {
  effects.PlayOnce(kHit);
  effects.PlayOnce(kHit, 0.5f);
  music.PlayLooping(kMusic);
  // Mixer channels carry the two hits. Music runs beside them and is not counted here.
  EXPECT_EQ(Mix_Playing(-1), 2);
  EXPECT_TRUE(Mix_PlayingMusic());

  effects.SetVolume(0.5f);
  // A new volume reaches sounds already playing and keeps their own share: 1 * 0.5 is a half, 0.5
  // * 0.5 a quarter. The other source's music stays at full.
  EXPECT_EQ(Mix_Volume(0, -1), MIX_MAX_VOLUME / 2);
  EXPECT_EQ(Mix_Volume(1, -1), MIX_MAX_VOLUME / 4);
  EXPECT_EQ(Mix_VolumeMusic(-1), MIX_MAX_VOLUME);

  effects.SetOn(false);
  EXPECT_EQ(Mix_Playing(-1), 0);
  EXPECT_TRUE(Mix_PlayingMusic());
  music.object().Destroy();
  runtime.Step();
  EXPECT_FALSE(Mix_PlayingMusic());
}

TEST_F(LoudspeakerTest, ReleasedSamplesLoadAgain) {
  effects.PlayOnce(kHit);
  // The clip is still playing, so this must not take its sample away.
  SoundSource::Release(kHit);  // too early
  EXPECT_EQ(Mix_Playing(-1), 1);
  effects.SetOn(false);
  SoundSource::Release(kHit);
  effects.SetOn(true);
  effects.PlayOnce(kHit);
  EXPECT_EQ(Mix_Playing(-1), 1);
}

TEST_F(LoudspeakerTest, GoesOnOnceItsDeviceIsBack) {
  music.PlayLooping(kMusic);
  // No driver has this name, so reopening fails and the source calls below meet an output without
  // a device.
  setenv("SDL_AUDIODRIVER", "none such", 1);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  output->Reopen();
  effects.PlayOnce(kHit);
  effects.SetVolume(0.5f);
  EXPECT_FALSE(Mix_PlayingMusic());

  setenv("SDL_AUDIODRIVER", "dummy", 1);
  // Nobody calls Reopen() again: the steps alone must bring the device and the looping music back.
  for (int i = 0; i < 101; ++i) runtime.Step();
  EXPECT_TRUE(Mix_PlayingMusic());
  effects.PlayOnce(kHit);
  EXPECT_EQ(Mix_Playing(-1), 1);
}

TEST_F(LoudspeakerTest, MissingClipIsToldOnce) {
  std::vector<std::string> log;
  SetLogSink([&](std::string_view line) { log.emplace_back(line); });
  effects.PlayOnce({"no_such_sound"});
  // Releasing must not forget that the clip is missing, or the next attempt would log it a second
  // time.
  SoundSource::Release({"no_such_sound"});
  effects.PlayOnce({"no_such_sound"});
  SetLogSink({});
  EXPECT_EQ(Mix_Playing(-1), 0);
  EXPECT_EQ(log.size(), 1u);
}

}  // namespace
}  // namespace engine
