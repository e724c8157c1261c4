#include <gtest/gtest.h>

#include <cstdlib>

namespace {

// The build reads only what the scripts have drawn, and doesn't notice when they no longer run.
TEST(Art, CanBeDrawnAgain) {
  EXPECT_EQ(std::system("/usr/bin/python3 -B tests/layout/redraw.py"), 0);
}

}  // namespace
