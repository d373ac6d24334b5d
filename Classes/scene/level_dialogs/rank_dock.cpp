/*
 * Runs the two ranking tabs and the slide that lifts the national board together with parts of the
 * dialog. A tab press or the board's slideCallback leads to doDownAction(), whose timer changes
 * progress_, and place() then derives positions, frame height and mask from that one value. Since
 * place() computes from resting values and not from current ones, repeated calls don't drift.
 */
#include "Classes/scene/level_dialogs/rank_dock.h"

#include <cmath>

#include "Classes/scene/level_dialogs/level_rank_board.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr char kSlideTimer[] = "schedule_action";
constexpr int kBounceTicks = 5;  // each way
constexpr float kBounce = 6;
constexpr float kLoweredBoard = -340;

}  // namespace

// friends_ is made through makeBoard_, so makeBoard_ must stay declared before it in the class.
RankDock::RankDock(const Ui& dialog, Slide slide, MakeBoard makeBoard)
    : ui_(dialog),
      slide_(std::move(slide)),
      makeBoard_(std::move(makeBoard)),
      friends_(makeBoard_(LevelRankBoard::kFriends)),
      frameHeight_(ui_.find("di_shang")->size().height) {
  // Resting heights are taken here, before anything moves, because place() measures each rise from
  // them.
  for (const Part& part : slide_.parts)
    moving_.push_back({ui_.find(part.name), ui_.find(part.name)->y(), part.rise});
  friends_->setPosition(10, 15);
  ui_.find("di_xia")->addChild(friends_);
  ui_.onClick("btn_hyph", [this] { chooseTab(false); });
  ui_.onClick("btn_qgph", [this] { chooseTab(true); });
  ui_.widget("btn_hyph")->setEnabled(false);
  place(0);
}

void RankDock::stopFilling() {
  if (nation_) nation_->unscheduleAll();
}

void RankDock::chooseTab(bool national) {
  if (isBusy()) return;
  ui_.widget("btn_hyph")->setEnabled(national);
  ui_.widget("btn_qgph")->setEnabled(!national);
  if (national) {
    onNationalTab();
    // The board must be created before doDownAction() runs, or the first rise would leave it out
    // of moving_.
    if (!nation_) addCountryRank();
  }
  friends_->setVisible(!national);
  if (!nation_) return;
  nation_->setVisible(national);
  nation_->setCountryFlag(national);
  doDownAction(national ? Move::up : Move::downAtOnce);
}

void RankDock::addCountryRank() {
  nation_ = makeBoard_(LevelRankBoard::kNation);
  nation_->setPosition(0, kLoweredBoard);
  nation_->slideCallback = [this](int flag) { doDownAction(flag ? Move::up : Move::down); };
  moving_.push_back({nation_, kLoweredBoard, slide_.boardRise});

  DrawNode* window = DrawNode::create();
  // The window has the board's own size, so the part of the board that is still lowered is cut
  // off.
  window->rectangle({0, 0, nation_->size().width, nation_->size().height}, {});
  ClippingNode* clip = ClippingNode::create(window);
  clip->setPosition(10, 20);
  clip->addChild(nation_);
  ui_.find("di_xia")->addChild(clip, 100);
}

void RankDock::doDownAction(Move move) {
  const bool rises = move == Move::up;
  if (slide_.fades) {
    for (const Held<Node>& child : ui_.find(slide_.fades)->children()) {
      // A fade still running from the last slide would work against the new one.
      child->stopAllActions();
      if (move == Move::downAtOnce)
        child->setOpacity(255);
      else
        child->run(fadeTo(0.3f, rises ? 0 : 255));
    }
  }
  if (move == Move::downAtOnce) {
    ui_.root()->unschedule(kSlideTimer);
    progress_ = 0;
    return place(0);
  }

  const float bounce = rises || slide_.bouncesUpOnly ? kBounce : -kBounce;
  const auto ticks = static_cast<unsigned>(slide_.ticks + 2 * kBounceTicks);
  // The slide starts from the current progress_, so turning round half way causes no jump.
  ui_.root()->schedule(
      kSlideTimer, TimerPlan::times(ticks, 0.02f),
      [this, from = progress_, rises, bounce, tick = 0](float) mutable {
        // With 14 ticks for the way, progress_ reaches its end at tick 14 and min() holds it
        // there. The bounce then grows to its full 6 at tick 19, where past is 5, and is back to 0
        // at tick 24.
        const int past = ++tick - slide_.ticks;  // the end of the way
        progress_ =
            std::lerp(from, rises ? 1.0f : 0.0f, std::min(1.0f, static_cast<float>(tick) / slide_.ticks));
        place(past > 0 ? bounce * (kBounceTicks - std::abs(past - kBounceTicks)) / kBounceTicks : 0);
      });
}

void RankDock::place(float bounce) {
  for (const Moving& part : moving_) part.node->setY(part.restsAt + part.rise * progress_ + bounce);
  Node* frame = ui_.find("di_shang");
  frame->setSize({frame->size().width, frameHeight_ - slide_.frameShrinks * progress_});
  if (!slide_.stencil) return;
  // The stencil is drawn anew each time; without clearing, the larger masks of earlier steps would
  // remain when the board goes down.
  slide_.stencil->clear();
  if (slide_.baseMask) slide_.stencil->rectangle(*slide_.baseMask, {});
  Rect mask = slide_.mask;
  mask.height *= progress_;
  slide_.stencil->rectangle(mask, {});
}
