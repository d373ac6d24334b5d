/*
 * Checks the sheet on which the player answers what the phone's services ask: payments, videos,
 * logins, shares and full-screen ads. Each story first calls letPlayerAnswer(), then lets the game
 * ask, and waits for the sheet before it taps or closes anything. Results come back through the
 * services' own callbacks, so the stories compare what these receive with the button that was
 * pressed. Questions asked at the same time share one sheet's place and are answered in the order
 * of asking.
 */
#include "engine/stage/stage.h"
#include "framework/names/ad_positions.h"
#include "host/sheet/question_sheet.h"
#include "source/pelora/ad/ad_manager.h"
#include "source/pelora/pay/pay_manager.h"
#include "source/pelora/share/share_manager.h"
#include "source/pelora/social/social_manager.h"
#include "tests/Classes/scene/connected/connected.h"
#include "tests/story/main_screen.h"

namespace {

using host::QuestionSheet;
using pelora::ad::ADCache;
using pelora::ad::ADManager;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The extra frames give the sheet time to go and the result time to reach its callback before
// anything is checked.
void answer(Player& player, const std::string& button) {
  player.tap(button);
  player.frame(3);
}

TEST(QuestionSheet, EachKindGoesOnOrIsCancelled) {
  play([](Player& player) {
    using namespace pelora;
    host::letPlayerAnswer();
    std::vector<int> codes;
    // The code is taken as auto because each service has its own result type; as plain integers
    // they fit into one list.
    const auto note = [&codes](auto code, const std::string&) { codes.push_back(static_cast<int>(code)); };
    // A payment's result is noted here, for every finished order, since the callback given to
    // orderPay() below does nothing.
    pay::PayManager::addOnPayFinishCallback(
        [&](const pay::PayParams& order) { note(order.getPayResult(), ""); });
    share::ShareInfo shared;
    shared.text(
        player.isEnglish()
            ? "I have passed level 12 with three stars. Come and play with me, and see whether you can do "
              "better!"
            : "我三星通过了第12关，快来和我一起玩吧！看看你能不能超过我，果园里还有好多水果等着你来摘呢！");

    // The last two numbers are the codes expected for going on and for cancelling. They differ by
    // service: a login gives 1 or 2, a video 0 or 1.
    const struct {
      const char* picture;
      std::function<void()> ask;
      int goneOn, cancelled;
    } kinds[] = {
        {"sheet_payment",
         [] {
           logic().orderPay(
               2, [](int) {}, "", 0);
         },
         0, 2},
        {"sheet_video",
         [&] { ADManager::openAd("shop_mfzs", [&](ADCache*, int result) { note(result, ""); }); }, 0, 1},
        {"sheet_login", [&] { social::SocialManager::login(note); }, 1, 2},
        {"sheet_share", [&] { share::ShareManager::share(shared, note); }, 1, 2},
    };
    for (const auto& kind : kinds) {
      SCOPED_TRACE(kind.picture);
      for (const std::string button : {"btn_go_on", "btn_cancel"}) {
        player.wait(4);  // the last tip has gone
        // Codes from the previous round are dropped, so that the list holds just the answer to
        // this question.
        codes.clear();
        kind.ask();
        player.waitFor<QuestionSheet>();
        if (button == "btn_go_on") player.picture(kind.picture);
        // The service must wait for the player: a code that came before the tap would show up
        // here.
        EXPECT_THAT(codes, IsEmpty());
        answer(player, button);
        EXPECT_FALSE(player.showing<QuestionSheet>());
        EXPECT_THAT(codes, ElementsAre(button == "btn_go_on" ? kind.goneOn : kind.cancelled));
      }
    }
  });
}

TEST(QuestionSheet, QuestionsWaitTheirTurnAndOutlastTheScene) {
  play([](Player& player) {
    host::letPlayerAnswer();
    std::vector<int> paid;
    for (const int pricePoint : {1, 2}) {
      logic().orderPay(
          pricePoint, [&paid, pricePoint](int) { paid.push_back(pricePoint); }, "", 0);
      player.frame(5);
    }
    // Both orders are placed by now, yet the first one's price is still shown; the second must not
    // cover or replace it.
    EXPECT_THAT(player.text("txt_asked"),
                HasSubstr(player.isEnglish() ? "60 diamonds\nPrice: 6.00" : "60钻石\n价格：6.00"));

    // A scene pushed on top must not swallow the open question. It is answered from the new scene,
    // and the next one, for 12.00, appears there.
    engine::Stage::get().scenes.push(engine::Scene::create());
    player.frame(3);
    answer(player, "btn_go_on");
    EXPECT_THAT(player.text("txt_asked"), HasSubstr("12.00"));

    engine::Stage::get().scenes.pop();
    player.frame(3);
    // Coming back to the old scene must not leave a second copy of the sheet behind.
    EXPECT_EQ(player.all("txt_asked").size(), 1u);
    answer(player, "btn_go_on");
    EXPECT_THAT(paid, ElementsAre(1, 2));
  });
}

TEST(QuestionSheet, TheBackKeyCancelsAndDoesNothingElse) {
  play([](Player& player) {
    main_screen::enter(player);
    host::letPlayerAnswer();
    // This callback is expected to run only for a payment that went through, so a cancelled one
    // must not reach it.
    logic().orderPay(
        1, [](int) { ADD_FAILURE() << "it was paid"; }, "", 0);
    player.waitFor<QuestionSheet>();
    player.pressBack();
    player.waitUntilGone<QuestionSheet>();
    // The key press is used up by the sheet. The main screen beneath must not act on it too.
    EXPECT_FALSE(player.sees("btn_tcyx"));
  });
}

TEST(QuestionSheet, AFullScreenAdThatTheGameClosesTakesItsSheetAlong) {
  play([](Player& player) {
    host::letPlayerAnswer();
    ADManager::openAd(AdPosition::pause);
    player.waitFor<QuestionSheet>();
    player.picture("sheet_ad");
    EXPECT_TRUE(ADManager::isAdOpened());
    // The game closes the ad here without a tap on the sheet, so the sheet and the opened state
    // have to end together.
    ADManager::closeAd(AdPosition::pause);
    player.waitUntilGone<QuestionSheet>();
    EXPECT_FALSE(ADManager::isAdOpened());
  });
}

}  // namespace
