/*
 * Plays the first evening of a newcomer for the jobs 1, 2 and 3 and checks that something new
 * keeps happening. Newcomer does the playing; the test then measures the gaps between its firsts
 * and turns each letdown into a failure. Runs of 25 minutes or more must also bring a second skill
 * level and a weapon of level 4.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>

#include "evening/long/newcomer.h"

namespace game {
namespace {

// FIRST_EVENING=180 asks for a whole evening, and for its table.
int CountMinutes() {
  const char* minutes = std::getenv("FIRST_EVENING");
  if (minutes) return std::atoi(minutes);
#ifdef __SANITIZE_ADDRESS__
  return 5;
#else
  return 25;
#endif
}

std::string Tell(const Newcomer::Event& event) {
  char time[16];
  // Second 754 becomes 12:34, padded so that the lines of the table align.
  std::snprintf(time, sizeof time, "%3d:%02d  ", event.second / 60, event.second % 60);
  return time + event.what;
}

class FirstEvening : public testing::TestWithParam<int> {};

TEST_P(FirstEvening, AlwaysHoldsSomethingNew) {
  const int minutes = CountMinutes();
  const int longest_gap = minutes > 60 ? 900 : 600;  // seconds
  Newcomer newcomer(GetParam());
  newcomer.Play(minutes);

  Newcomer::Event before = {0, "the beginning"};
  for (const Newcomer::Event& first : newcomer.firsts()) {
    if (std::getenv("FIRST_EVENING")) std::puts(Tell(first).c_str());
    EXPECT_LE(first.second - before.second, longest_gap) << "after" << Tell(before);
    before = first;
  }
  // The stretch from the last first to the end is a gap as well.
  EXPECT_LE(minutes * 60 - before.second, longest_gap) << "after" << Tell(before);
  for (const Newcomer::Event& letdown : newcomer.letdowns()) ADD_FAILURE() << Tell(letdown);

  if (minutes < 25) return;
  const auto skill = std::ranges::find_if(newcomer.firsts(), [](const Newcomer::Event& first) {
    return first.what.starts_with("skill") && first.what.ends_with("2");
  });
  EXPECT_NE(skill, newcomer.firsts().end());
  EXPECT_GE(newcomer.GetWeaponLevel(), 4);
}

INSTANTIATE_TEST_SUITE_P(Jobs, FirstEvening, testing::Values(1, 2, 3));

}  // namespace
}  // namespace game
