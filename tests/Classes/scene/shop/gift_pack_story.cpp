/*
 * Stories about packs bought with money and about the flight of what they bring. The pack stories
 * begin with 0 diamonds, so the balance afterwards is exactly what the pack gave. Time and payment
 * answers are arranged before the step that reads them, and the last story calls the flight
 * directly and listens for arrivals.
 */
#include "Classes/scene/shop/gift_pack_dialogs.h"
#include "Classes/scene/shop/recharge_succ_tip.h"
#include "engine/base/clock.h"
#include "framework/qm_user_default.h"
#include "tests/Classes/scene/shop/shopping.h"

namespace {

using namespace shopping;

TEST(GiftPacks, TheNovicePackIsSoldOnce) {
  play({.diamonds = 0}, [](Player& player) {
    ASSERT_TRUE(logic().isxinGiftEnable());
    player.open(NoviceGift::create());
    player.picture("novice_pack");
    EXPECT_THAT(player.text("txt_yuanjia"), testing::HasSubstr("15"));
    EXPECT_EQ(player.text("shuzi2"), "4");
    const int hammers = owned(Item::hammer);
    player.tap("btn_ff");
    player.waitUntilGone<NoviceGift>();
    EXPECT_EQ(diamonds(), 60);
    EXPECT_EQ(owned(Item::hammer), hammers + 2);
    EXPECT_EQ(owned(Item::noviceGiftMark), 1);
    EXPECT_FALSE(logic().isxinGiftEnable());
  });
}

// The answer is held until the dialog has closed, so the reward must not depend on the dialog
// being there.
TEST(GiftPacks, APaymentAfterTheDialogHasGoneStillBringsThePack) {
  play({.diamonds = 0}, [](Player& player) {
    player.open(PreferentialGiftLayer::create());
    player.picture("special_pack");
    phone::answerPayments(phone::Answer::held);
    player.tap("btn_ljgm");
    player.tap("close");
    player.waitUntilGone<PreferentialGiftLayer>();
    phone::releaseAnswer();
    player.waitUntil("the diamonds fly", [&] { return player.sees("flyer"); });
    EXPECT_EQ(diamonds(), 180);
  });
}

TEST(GiftPacks, TheLimitedPackCountsDownAndBeginsAnew) {
  play({.diamonds = 0}, [](Player& player) {
    constexpr int kPeriod = 3 * 86400;
    // Puts the start 3 seconds short of four whole periods ago. The fourth period therefore runs
    // out during the wait, and a new one begins at 2 days 23:59:59. It must be stored before the
    // dialog is created.
    const auto firstStart = static_cast<int>(engine::wallSeconds()) - 4 * kPeriod + 3;
    QMUserDefault::getInstance()->setIntegerForKey("register_times", firstStart);
    player.open(TimeLimitGiftLayer::create());
    // Joins days, hours, minutes and seconds into one string of eight digits.
    const auto shown = [&] {
      std::string text;
      for (const char* label : {"txt_1", "txt_2", "txt_3", "txt_4"})
        text += player.text(std::string("time/") + label);
      return text;
    };
    EXPECT_EQ(shown(), "00000002");
    player.wait(3);
    EXPECT_EQ(shown(), "02235959");
    player.picture("limited_pack");
    player.tap("btn_ljgm");
    player.waitUntilGone<TimeLimitGiftLayer>();
    EXPECT_EQ(diamonds(), 300);
  });
}

// The unknown 999 ends the list, so the shuffle behind it never arrives although it is a known
// item. Five diamonds report one arrival, not five.
TEST(RechargeSuccTip, FliesEachItemUpToTheFirstUnknownOne) {
  play([](Player& player) {
    std::vector<int> arrived;
    RechargeSuccTip* tip = player.open(RechargeSuccTip::create());
    tip->addEvtListener(Event::rewardArrived, 0, "", [&](int, int, int kind, const std::string&) {
      arrived.push_back(kind);
      return 0;
    });
    tip->get_anim({Item::diamond, Item::hammer, Item::energy, 999, Item::shuffle}, {5, 1, 1, 1, 1},
                  windowCentre(), RechargeSuccTip::kToBag, 0, 0, false, 0, {});
    player.wait(3);
    // The hammer after 1.05 s, the lives after 1.3 s; diamonds rest for a second and fly straight.
    EXPECT_THAT(arrived, testing::ElementsAre(Item::hammer, Item::energyFlight, Item::diamond));
    EXPECT_EQ(tip->childCount(), 0);

    const engine::Vec2 point{100, 200};
    // Arrival is bracketed by 0.1 s on both sides: mode 10 has not landed after 0.2 s but has
    // after 0.4 s.
    for (const auto& [mode, seconds] : {std::pair{10, 0.3f}, {13, 0.8f}, {14, 0.8f}}) {
      arrived.clear();
      tip->get_anim({Item::hammer}, {2}, windowCentre(), mode, 0, 0, false, 0, point);
      // Held keeps the flyer alive after its landing, so that its last position can still be read.
      const engine::Held<engine::Node> flyer = tip->childByName("flyer");
      EXPECT_EQ(flyer->childCount(), mode == 10 ? 0 : 1) << mode;  // its amount
      player.wait(seconds - 0.1f);
      EXPECT_TRUE(arrived.empty()) << mode;
      player.wait(0.2f);
      EXPECT_EQ(arrived.size(), 1u) << mode;
      EXPECT_EQ(flyer->position(), point) << mode;
    }
  });
}

}  // namespace
