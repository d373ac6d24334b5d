/*
 * Taps the video button of ten dialogs and checks that each video pays its reward exactly once,
 * whether its dialog is still open, has a twin or has gone. A table names the ad position, the
 * button, how the dialog opens and how to read what was earned. The world is first prepared so
 * that each offer has something to give; then the phone holds every video until the test decides
 * how it ends. What an offer pays is the difference between two readings of its counter.
 */
#include "Classes/scene/activity/activity_get_life.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/juice_event/action_get_life.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/lives/enegy_tip.h"
#include "Classes/scene/lottery/turn_table_layer.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/side_line/fu_xian_energy_tip.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "Classes/scene/tree/tree_grade_succ_layer.h"
#include "framework/names/ad_positions.h"
#include "tests/Classes/scene/connected/connected.h"
#include "tests/story/dialog_table.h"

namespace {

using phone::Answer;

int owned(int item) { return logic().gettoolnum(item); }

// The button may be a path through the dialog's nodes. earned reads a running total, and reward is
// what a single watched video adds to it.
struct Offer {
  const char* position;
  const char* button;
  std::function<engine::Node*()> open;
  std::function<int()> earned;
  int reward = 1;
};

const Offer kOffers[] = {
    {AdPosition::startBoosterVideo, "tool1", [] { return GameReadyLayer::create(12, 0, 0); },
     [] { return owned(Item::startMoves); }},
    {AdPosition::addFruitVideo, "btn_mfzs", TreeGradeSuccLayer::create,
     [] { return owned(Item::fruitCart); }},
    {AdPosition::addFruitVideo, "btn_shiping", [] { return AddFruit::create(0); },
     [] { return owned(Item::fruitBasket); }},
    {AdPosition::shopVideo, "free_diamonds/btn_jg", [] { return ShopLayer::create(ShopLayer::kDiamondPage); },
     [] { return logic().player.getDiamond(); }, 10},
    {AdPosition::juiceLifeVideo, "tool4/btn_go", ActionGetLife::create,
     [] { return logic().actionInfo.getLife(); }},
    {AdPosition::activityLifeVideo, "tool4/btn_go", ActivityGetLife::create,
     [] { return logic().actionData.getLife(); }},
    {AdPosition::turntableVideo, "btn_cpcj", TurnTableLayer::create, [] { return owned(Item::magicWand); }},
    {AdPosition::signInVideo, "btn_bq_0", [] { return LoginAwardMonthLayer::create(false); },
     [] { return logic().signInfo.videocount; }},
    {AdPosition::addEnergyVideo, "btn_shiping", EnegyTip::create, [] { return logic().getenegy(); }, 5},
    {AdPosition::sideLineLifeVideo, "btn_video", FuXianEnergyTip::create,
     [] { return logic().fxBase.getLife(); }}};

// All ten have something to offer. Today is signed, with two weeks to make up for.
void prepare(Player& player) {
  dialog_table::fillWorld(player);
  // Each change to the calendar is followed by a fetch, so that the next step starts from what the
  // server has stored.
  const auto fetchCalendar = [&player] {
    logic().nt_getSignInfo(false);
    awaitReplies(player);
  };
  fetchCalendar();
  constexpr int kDay = 86400;
  const int begun = logic().serverClock - 15 * kDay;
  logic().nt_newsign_data(false, 1, 0, begun, 0, begun, -1);
  fetchCalendar();
  logic().nt_newsign(0, false);
  fetchCalendar();

  // One life leaves room for the five that the video brings.
  logic().player.setEnegy(1);
  logic().actionData.lifeGet = {1, 1, 1, 9};
  logic().actionInfo.setVideoTime(9);
  logic().fxBase.setVideoLife(9);
  logic().nt_FxDataSubmit(false);
  // The wheel is left with one possible prize, so its row in the table can count on exactly one
  // wand.
  for (DzpItem& prize : logic().turntable.entries) prize.prob_free = prize.item == Item::magicWand ? 100 : 0;
}

TEST(Videos, PayOnceForTheirOwnTapWhateverHasBecomeOfTheDialog) {
  play(dialog_table::kStart, [](Player& player) {
    prepare(player);
    phone::answerVideos(Answer::held);
    // What the scene held before any dialog; everything opened later is closed against this list
    // after each offer.
    const auto meadow = player.scene()->children();
    for (const Offer& offer : kOffers) {
      int before = 0;
      const auto tapVideo = [&] {
        logic().addtool(Item::startMoves, -owned(Item::startMoves), true, 0);  // who has one needs no video
        player.waitUntil(
            "a video is ready", [&] { return logic().isVedioAdReady(offer.position); }, 120);
        const engine::Held<engine::Node> dialog = player.open(offer.open());
        player.letPass(60);  // the least time between two ads, and the wheel opens with one
        // Read only after the minute has passed, so that nothing which came in during it is taken
        // for the video's reward.
        before = offer.earned();
        player.tap(offer.button);
        player.wait(0.5f);
        return dialog;
      };
      const auto gained = [&](Answer end) {
        // A false result means that no video was waiting for its end, so the tap did not start
        // one. That has to fail here, or the cancelled case would pass with a gain of 0.
        if (!phone::releaseAnswer(end)) player.fail("no video was shown");
        player.wait(1);
        // The reward's layer would lie over the next dialog and catch its taps.
        player.waitUntilGone<CommonRewardLayer>();
        return offer.earned() - before;
      };
      tapVideo();
      EXPECT_EQ(gained(Answer::cancel), 0) << offer.position << ": it was not watched";
      tapVideo();
      EXPECT_EQ(gained(Answer::success), offer.reward) << offer.position << ": two dialogs are open";
      // The dialog is held by a temporary that ends with this statement, so the test itself does
      // not keep it alive until the video ends. The reward must come without it.
      tapVideo()->removeFromParent();
      EXPECT_EQ(gained(Answer::success), offer.reward) << offer.position << ": its dialog has gone";
      dialog_table::closeAllBut(player, meadow);
    }
  });
}

}  // namespace
