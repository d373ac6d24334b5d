/*
 * Shows a closed gift box and turns one touch into a prize. The touch plays the opening on a track
 * of its own; when that completes, the box fades, and a prize drawn from the wheel's entries in
 * Logic is shown, granted and reported. Until a touch comes, the box stays in its loop.
 */
#include "Classes/scene/level_dialogs/box_gift_reward.h"

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "engine/base/log.h"
#include "engine/draw/color_layer.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/names/items.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kOpeningTrack = 1;

void grantPrize() {
  Logic& logic = *Logic::getInstance();
  const auto [item, count] =
      BoxGiftReward::prizeFor(logic.turntable.entries, static_cast<float>(100 * randShare()));
  CommonRewardLayer::create(item, count);
  logic.addtool(item, count, false, 0);
  logic.up_bonus_tool(item, count, 1, "");
}

}  // namespace

CountedItem BoxGiftReward::prizeFor(const std::vector<DzpItem>& prizes, float lot) {
  if (prizes.size() >= 2) {
    // With chances of 30 and 50, a lot of 30 wins the first prize and 30.5 the second, while 80.5
    // passes both and falls through to the diamonds.
    float sum = 0;
    for (const DzpItem& prize : prizes) {
      sum += static_cast<float>(prize.prob_free);
      if (lot <= sum) return {prize.item, prize.num};
    }
  }
  return {Item::diamond, 3};
}

bool BoxGiftReward::init() {
  if (!TouchSwallowLayer::init()) return false;
  dark_ = ColorLayer::create({0, 0, 0, 200}, {2 * size().width, 2 * size().height});
  addChild(dark_);
  glow_ = addSkeleton(*this, "spine/box_gift_guang/lbgq", windowCentre());
  glow_->play(0, "action", false);
  glow_->queue(0, "loop", true);
  box_ = addSkeleton(*this, "spine/box_gift/lbdh", windowCentre());
  box_->play(0, "action01", false);
  box_->queue(0, "loop01", true);
  // The idle animations on track 0 complete as well, so the track number has to tell the opening
  // from them.
  box_->setCompleteListener([this](int track, int passes) {
    log(fillText("trackIndex =  %d   loopCount = %d ", {track, passes}));
    if (track == kOpeningTrack) vanish();
  });
  return true;
}

bool BoxGiftReward::onTouchBegan(const Touch&) {
  // Only the first touch opens the box: another would restart the opening while it runs.
  if (!std::exchange(opened_, true)) {
    box_->clearTracks();
    box_->play(kOpeningTrack, "action02", false);
  }
  return true;
}

void BoxGiftReward::vanish() {
  dark_->run(fadeTo(0.3f, 0));
  for (Node* part : {glow_, box_}) part->run(together({fadeTo(0.25f, 0), scaleTo(0.5f, 0)}));
  // The prize comes after 0.2 seconds, while the fades still run; the layer goes after 0.6, when
  // the longest of them, 0.3, is over.
  run(sequence({wait(0.2f), call(&grantPrize), wait(0.4f), removeSelf()}));
}
