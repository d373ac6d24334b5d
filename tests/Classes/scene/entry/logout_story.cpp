// A logout uploads what the player has and wipes the device. His goods are there again with his next login,
// whatever goes wrong in between.
#include "framework/names/items.h"
#include "tests/Classes/scene/entry/roads.h"

namespace {

using namespace roads;
using Trouble = host::TestServer::Trouble;

// The orders below pass this as the first argument, and what the player receives comes from the
// callback instead.
constexpr int kSixYuan = 1;
constexpr const char* kAsGuest = "btn_ykdl";
constexpr const char* kWithAccount = "btn_wxdl";

Start atTitle() {
  return {.atTitle = true, .phone = [] { phone::setSocialAccount("account-of-robin"); }};
}

// The answer must be chosen before the order goes out. The callback ignores its argument and adds
// one hammer whenever it runs; with Answer::held that is after releaseAnswer, long after these
// five frames.
void orderHammer(Player& player, phone::Answer answer) {
  phone::answerPayments(answer);
  logic().orderPay(
      kSixYuan, [](int) { logic().addtool(Item::hammer, 1, true, 0); }, std::to_string(Item::hammer) + "_1",
      0);
  player.frame(5);
}

int hammers() { return logic().gettoolnum(Item::hammer); }

// Returns once the title shows, without waiting for the upload, so a caller can tap a login button
// while requests are still open.
void logOut(Player& player) {
  logic().logoutToFm();
  player.waitFor<FmScene>();
}

TEST(Logout, UploadsBeforeTheNextLoginHoweverSlowTheServerIs) {
  for (const char* way : {kAsGuest, kWithAccount})
    for (const int slow : {Command::mailList, Command::submitData}) {
      SCOPED_TRACE(way + std::to_string(slow));
      play(atTitle(), [=](Player& player) {
        player.tap(way);
        reachMainScreen(player);
        player.wait(3);
        const std::string id = logic().player.getId();
        // One request is held: the mail list asked for in the next line, or else the first upload
        // from here on.
        player.server().cause(Trouble::held, slow, 1);
        logic().nt_msglist();
        player.frame(5);
        orderHammer(player, phone::Answer::success);
        logOut(player);
        player.tap(way);
        player.wait(3);
        player.server().mend();
        // Only the id he had before the logout proves that his own record is back.
        player.waitUntil("he is back", [&id] { return logic().player.getId() == id; });
        reachMainScreen(player);
        EXPECT_EQ(hammers(), 1);
        EXPECT_EQ(logic().player.getGold(), 600);
      });
    }
}

// The login's reply is lost, so he plays on as a stranger, whom the next one replaces.
TEST(Logout, WhatIsPaidBeforeTheNextRecordHasComeIsInIt) {
  Story story;
  story.play({.passed = 7}, [](Player& player) {
    main_screen::enter(player);
    orderHammer(player, phone::Answer::held);
    logOut(player);
    player.server().cause(Trouble::replyLost, Command::login);
    player.tap(kAsGuest);
    reachMainScreen(player);
    // The payment from before the logout succeeds while the stranger plays. Mending the server
    // first could bring the record before the hammer.
    ASSERT_TRUE(phone::releaseAnswer());
    player.frame(5);
    player.server().mend();
    player.waitUntil(
        "he is back", [] { return logic().player.getToplv() == 7; }, 70);
    EXPECT_EQ(hammers(), 1);
    EXPECT_EQ(logic().player.getGold(), 600);
  });
}

}  // namespace
