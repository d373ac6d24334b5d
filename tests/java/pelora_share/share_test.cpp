/*
 * Sends shares and invitations to Java and checks which C++ callback hears of each result, and
 * with which code.
 */
#include "source/pelora/share/share_manager.h"
#include "tests/java/services.h"

using namespace pelora::share;
using Sharing = ServiceTest;

TEST_F(Sharing, EachResultReachesTheLastCallbackOfItsKind) {
  ShareManager::init();
  static std::string heard;  // the manager keeps the callbacks
  const auto note = [](const char* who) {
    return [who](auto code, std::string) { heard += who + std::to_string(static_cast<int>(code)) + " "; };
  };
  heard.clear();
  ShareInfo info;
  info.text("hello");
  // Both shares are answered in answerAll(), when the second callback has replaced this one, so
  // this result is heard as "share1" and not as "old1".
  ShareManager::share(info, note("old"));
  EXPECT_THAT(callsOf("Share"),
              testing::ElementsAre("share({platform=1, shareTo=1, shareType=0, text=hello})"));
  answer("answer.SHARE", "CANCEL");
  ShareManager::share(info, note("share"));
  answer("answer.SHARE", "FAILURE");
  ShareManager::invite(info, note("invite"));
  answerAll();
  EXPECT_EQ(heard, "share1 share2 invite0 ");

  EXPECT_TRUE(ShareManager::inviteEnable(info));
  // An exception in Java must come out as a plain false.
  makeThrow("Share.inviteEnable");
  EXPECT_FALSE(ShareManager::inviteEnable(info));
}
