/*
 * Covers the JSON records and the form text exchanged over the web. Writing must keep field order
 * and large integers, reading must refuse what doesn't fit its type, and the base64 wrapping must
 * survive a round trip.
 */
#include "proto/web_records.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(WebRecords, WriteEveryFieldInOrder) {
  // 9007199254740993 is 2^53 + 1, which would change on its way through a double.
  EXPECT_EQ(ToJson(GooglePayment{"gems.10", "", "GPA \"1\"", 9'007'199'254'740'993, -1}),
            R"({"productId":"gems.10","token":"","orderID":"GPA \"1\"",)"
            R"("accountId":9007199254740993,"roleId":-1})");
  // A byte that isn't UTF-8 is written as the replacement character, while reading refuses it.
  EXPECT_EQ(ToJson(HttpRequestLoginData{2, "\xff", "魂"}),
            R"({"platform":2,"accessToken":"�","macKey":"魂"})");
}

TEST(WebRecords, ReadWhatFits) {
  // An unknown key is skipped and a missing one leaves its field at 0.
  const auto login = FromJson<LoginData>(R"({"new":[{}],"pass":9007199254740993})");
  ASSERT_TRUE(login);
  EXPECT_EQ(login->accountId, 0);
  EXPECT_EQ(login->pass, 9'007'199'254'740'993);

  for (const char* text : {
           "",
           "[]",
           "200",
           R"({"code":200)",
           R"({"code":"200"})",
           R"({"code":200.5})",
           R"({"code":2147483648})",
           R"({"code":-2147483649})",
           R"({"code":18446744073709551615})",
           R"({"code":200,"data":{}})",
           "{\"data\":\"\xff\"}",
       }) {
    EXPECT_FALSE(FromJson<ResponseData>(text)) << text;
  }
}

TEST(FormData, IsBase64BehindTwoOfItsCharacters) {
  EXPECT_EQ(EncodeFormData(R"({"a":1})"), "IoeyJhIjoxfQ==");
  // The two leading characters are dropped whatever they are.
  EXPECT_EQ(DecodeResponseText("??eyJhIjoxfQ=="), R"({"a":1})");
  // Two, three and four bytes give one, no and two padding signs.
  for (const char* text : {"{}", "{ }", "{  }", R"({"name":"魂石ÿ"})"}) {
    EXPECT_EQ(DecodeResponseText(EncodeFormData(text)), text);
  }
  for (const char* text :
       {"", "x", "xxe", "xxe30", "xx====", "xxe===", "xxe3=0", "xx e30", "xxe30=\n"}) {
    EXPECT_FALSE(DecodeResponseText(text)) << text;
  }
}

}  // namespace
}  // namespace game
