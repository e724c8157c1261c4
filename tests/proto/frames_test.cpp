/*
 * Checks the framing of messages on a byte stream in both directions. BuildFrame writes a length
 * and a scrambled payload, and a FrameCutter fed with such bytes must give the payloads back until
 * it meets a bad length.
 */
#include "proto/frames.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace game {
namespace {

using namespace std::string_literals;

std::vector<std::string> TakeAll(FrameCutter& cutter) {
  std::vector<std::string> payloads;
  while (const auto payload = cutter.Next()) payloads.emplace_back(*payload);
  return payloads;
}

TEST(Frames, LengthThenScrambledPayload) {
  // The length is four bytes, lowest first. Bytes 0, 2, 4 and so on of the front half trade places
  // with their mirror: in "abcdef" a and f swap, c and d swap, b and e stay.
  EXPECT_EQ(BuildFrame("a"), "\1\0\0\0a"s);
  EXPECT_EQ(BuildFrame("abcdef"), "\6\0\0\0fbdcea"s);
  EXPECT_EQ(BuildFrame("abcdefg"), "\7\0\0\0gbedcfa"s);
  EXPECT_EQ(BuildFrame(std::string(0x10203, 'x')).substr(0, 5), "\3\2\1\0x"s);
}

TEST(FrameCutter, DoesNotCareWhereTheStreamIsCut) {
  // The third payload could itself be taken for the start of a frame.
  const std::vector<std::string> payloads = {"a", std::string(300, 'b'), "\0\1\0\0\0"s, "de"};
  std::string stream;
  for (const std::string& payload : payloads) stream += BuildFrame(payload);
  for (std::size_t size = 1; size <= stream.size(); ++size) {
    FrameCutter cutter;
    std::vector<std::string> taken;
    for (std::size_t i = 0; i < stream.size(); i += size) {
      cutter.Add(std::string_view(stream).substr(i, size));
      for (std::string& payload : TakeAll(cutter)) taken.push_back(std::move(payload));
    }
    EXPECT_EQ(taken, payloads) << "in pieces of " << size;
    EXPECT_FALSE(cutter.IsBroken());
  }
}

TEST(FrameCutter, BreaksAtALengthOutOfRange) {
  // The last length is 11, one above the cutter's limit of 10. Sixteen bytes follow, so it can't
  // pass for a frame that is still incomplete.
  for (const std::string& length :
       {"\0\0\0\0"s, "\xff\xff\xff\xff"s, "\0\0\0\x80"s, "\x0b\0\0\0"s}) {
    FrameCutter cutter(10);
    cutter.Add(BuildFrame("0123456789") + length + "0123456789abcdef");
    EXPECT_EQ(TakeAll(cutter), std::vector{"0123456789"s});
    EXPECT_TRUE(cutter.IsBroken());
  }
}

}  // namespace
}  // namespace game
