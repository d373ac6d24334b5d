#include "source/pelora/identity/real_name.h"

#include "source/pelora/core/encoding.h"
#include "tests/source/pelora/served_sdk.h"

namespace pelora::realname {
namespace {

TEST(RealName, TheAgeIsInsideTheEncodedBody) {
  const auto reply = [](const char* body) { return R"({"age":5,"body":")" + base64Encode(body) + "\"}"; };
  EXPECT_EQ(parseAge(reply(R"({"age":18})")), "18");
  EXPECT_EQ(parseAge(reply(R"({"age":"16"})")), "16");
  for (const std::string& none :
       {reply("{}"), reply(""), reply("age"), std::string(R"({"age":5})"), std::string("{"), std::string()}) {
    EXPECT_EQ(parseAge(none), "0") << none;
  }
}

TEST(RealName, ACertifiedAgeIsKnownFromThenOn) {
  ServedSdk server({.now = [] { return 1'700'000'000; }});  // 14 November 2023
  EXPECT_EQ(checkCardID(), "0");
  EXPECT_EQ(server.lastText("/realAuth/v2"), "prjid=&appid=&imei=&lsn=&mac=&handle=query");
  EXPECT_EQ(certification("Li", "12345"), "0");
  EXPECT_EQ(certification("Li", "00000020051115000X"), "17");
  EXPECT_EQ(server.lastText("/realAuth/v2"),
            "prjid=&appid=&imei=&lsn=&mac=&name=Li&cardid=00000020051115000X&handle=auth");
  EXPECT_EQ(checkCardID(), "17");
  server.fail("/realAuth/v2");
  EXPECT_EQ(checkCardID(), "0");
}

}  // namespace
}  // namespace pelora::realname
