/*
 * Plays effects and music and compares the clips that reach SoundRecord with what should be heard.
 * The tests move the runtime on with Steps, so how long a clip is held back or a track fades is
 * counted in steps. Heard empties the record as it reads it, so each check sees just what was
 * played since the one before.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/sound/music.h"
#include "core/sound/sound_effects.h"
#include "engine/scene/runtime.h"
#include "engine/sound/sound_record.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

const engine::Clip kHit = {"hit"};
const engine::Clip kMiss = {"miss"};

class SoundTest : public testing::Test {
 protected:
  SoundTest() { Steps(5); }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) runtime.Step();
  }
  std::vector<std::string> Heard() {
    std::vector<std::string> clips;
    for (const auto& play : sound.plays) clips.push_back(play.clip);
    sound.plays.clear();
    return clips;
  }
  static float MusicLevel() {
    return BGMManager::GetInstance().object().Find<engine::SoundSource>()->volume();
  }

  engine::SoundRecord sound;
  engine::Runtime runtime;
};

TEST_F(SoundTest, AskedForTwiceAtOnceIsHeardOnce) {
  AudioManager& effects = AudioManager::GetInstance();
  effects.Fields([](std::string_view, auto& effectClips) { effectClips = {kHit, kMiss}; });
  effects.PlayOnce(kHit);
  // Index 1 is kMiss. Index 0 is kHit again and is swallowed, while 2 and -1 lie outside the two
  // clips and are ignored.
  effects.PlayOnce(1);
  effects.PlayOnce(0);
  effects.PlayOnce(2);
  effects.PlayOnce(-1);
  Steps(2);
  // Two steps on, the hit is still held back; a third step lets it through.
  effects.PlayOnce(kHit);
  EXPECT_THAT(Heard(), ElementsAre("hit", "miss"));
  Steps(1);
  effects.PlayOnce(kHit);
  EXPECT_THAT(Heard(), ElementsAre("hit"));

  effects.SetAudioValue(0);
  effects.PlayOnce(kMiss);
  effects.SetAudioValue(0.5f);
  // No step has passed since the last hit, yet this one is heard: going down to 0 and up again
  // ends the wait. The miss asked for at 0 is lost, not kept for later.
  effects.PlayOnce(kHit);
  EXPECT_THAT(Heard(), ElementsAre("hit"));
}

TEST_F(SoundTest, OneTrackFadesIntoTheNext) {
  BGMManager& music = BGMManager::GetInstance();
  music.SetAudioValue(0.8f);
  music.Play({"field"});
  Steps(2);
  EXPECT_THAT(Heard(), ElementsAre("field"));
  Steps(90);
  EXPECT_EQ(MusicLevel(), 0.8f);

  music.SetAudioValue(0.2f);
  music.Play({"field"});
  music.Play({"fight"});
  Steps(10);
  // Half of 0.2 is left after ten steps, so "field" is still fading out and "fight" has yet to
  // start. Asking for "field" while it was playing did not start it afresh.
  EXPECT_NEAR(MusicLevel(), 0.1f, 0.001f);
  EXPECT_THAT(Heard(), IsEmpty());
  Steps(40);
  EXPECT_THAT(Heard(), ElementsAre("fight"));
  EXPECT_EQ(MusicLevel(), 0.2f);
}

TEST_F(SoundTest, TurnedDownDuringAChangeStaysDown) {
  BGMManager& music = BGMManager::GetInstance();
  music.SetAudioValue(0.8f);
  music.Play({"field"});
  Steps(100);
  music.Play({"fight"});
  Steps(5);
  music.SetAudioValue(0.1f);
  for (int i = 0; i < 100; ++i) {
    // The change began at 0.8, so a fade that still aimed at the old level would show up here as a
    // step above 0.1.
    EXPECT_LE(MusicLevel(), 0.1f);
    Steps(1);
  }
  EXPECT_EQ(MusicLevel(), 0.1f);
}

TEST_F(SoundTest, ATrackAskedForInSilenceIsHeardLater) {
  BGMManager& music = BGMManager::GetInstance();
  music.SetAudioValue(0);
  music.Play({"field"});
  Steps(10);
  EXPECT_THAT(Heard(), IsEmpty());
  music.SetAudioValue(0.5f);
  // There is no step in between: raising the level starts the waiting track itself, at once and
  // without a fade.
  EXPECT_THAT(Heard(), ElementsAre("field"));
  EXPECT_EQ(MusicLevel(), 0.5f);
}

}  // namespace
}  // namespace game
