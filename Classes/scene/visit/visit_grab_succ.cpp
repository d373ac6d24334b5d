/*
 * Plays the celebration as a chain of skeleton animations, in which the track number that ends
 * tells onAnimationEnded() what comes next. start() begins with the catch; the end of the shake
 * then leads to onShakeEnded(), which either lets a plain grab leave or starts the multipliers.
 * multiply() takes one number off steps_ per round until the last, after which the banner, its
 * text and the buttons follow. Meanwhile update() keeps the amount on its bone.
 */
#include "Classes/scene/visit/visit_grab_succ.h"

#include "Classes/game/skeletons.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/visit/action_tween_numb.h"
#include "engine/draw/color_layer.h"
#include "framework/names/share_kinds.h"
#include "logic/logic.h"

namespace {

// Must stay in descending order: steps_ is used up from its back, so that the numbers climb.
constexpr int kMultipliers[] = {100, 50, 25, 15, 10, 5, 3, 2};
constexpr const char* kAmountBone = "tougs_gssl";

// The end of each leads to the next. Shou ji is to collect, yi chu to overflow.
enum Track : int {
  // The koala, the banner and its text share one listener, so a number must not mean two things
  // among them. Tracks without a case in onAnimationEnded() lead nowhere.
  kCatching = 1,
  kLastStep = 4,
  kResting = 5,
  kBannerComes = 6,
  kBannerStays = 7,
  kTextComes = 8,
  kTextStays = 9,
  kLeaving = 10,
  kStep = 300,
  kRestingForEver = 999,
};

}  // namespace

bool VisitGrabSucc::init() {
  if (!EvtLayer::init()) return false;
  setTouchDefault(true);
  grabbed_ = logic().fruitGrab.numb;
  times_ = logic().fruitGrab.times;
  if (times_ > 1) steps_ = {times_};
  // For 10 times, steps_ becomes 10, 5, 3, 2 and is shown as 2, 3, 5, 10. A number missing from
  // the table, such as 7, still comes last, after 2, 3 and 5. For 1 it stays empty, which marks a
  // plain grab.
  std::ranges::copy_if(kMultipliers, std::back_inserter(steps_), [this](int step) { return step < times_; });

  mask_ = engine::ColorLayer::create({0, 0, 0, static_cast<uint8_t>(getMaskAlpha())});
  mask_->setVisible(false);
  addChild(mask_);
  ui_ = Ui::load("ui/fx_4");
  addChild(ui_.root(), 101);
  for (const char* later : {"btn_guanbi", "btn_xyyx", "smlb"}) ui_.hide(later);
  ui_.onClick("btn_guanbi", [this] { close(); });
  ui_.onClick("btn_xyyx", [this] {
    logic().nt_wxshare("", ShareKind::grabbedFruit, whileOpen([this] { close(); }), false);
  });
  // A plain grab never gets to showbtn(). Should it still be here after 8 seconds, this gives the
  // player a way to close it.
  if (steps_.empty()) scheduleOnce("way_out", 8, [this] { ui_.show("btn_guanbi"); });

  start();
  // VisitImageLayer answers this by adding the grab to its lists, reading the same
  // Logic::fruitGrab.
  logic().dispatchEventDelay(Event::grabRecorded, 0);
  return true;
}

void VisitGrabSucc::initEvt() {
  onEvent(Event::grabShakeEnded, [this](int) { scheduleOnce("go_on", 1.5f, [this] { onShakeEnded(); }); });
}

engine::Skeleton* VisitGrabSucc::addSkeleton(const char* path, engine::Vec2 place) {
  engine::Skeleton* skeleton = createSkeleton(path, centringOffset() + place);
  addChild(skeleton, 100);
  return skeleton;
}

void VisitGrabSucc::start() {
  koala_ = addSkeleton("skins/tougs_export/tougs", {0, 0});
  digits_ = addSkeleton("skins/shuzi_exprot/shuzi", {384, 469});
  banner_ = addSkeleton("skins/tougs_export/tgznpc", {52, 797});
  bannerText_ = addSkeleton("skins/tougs_export/tgzwz", {52, 797});
  banner_->setVisible(false);
  bannerText_->setVisible(false);
  // digits_ is left out, as its tracks 0 to 2 aren't part of the chain.
  for (engine::Skeleton* each : {koala_, banner_, bannerText_})
    each->setEndListener([this](int track) { onAnimationEnded(track); });
  koala_->setSkin(Skins::getInstance()->get_treeskin());
  koala_->play(kCatching, "shouji_start", false);

  amount_ = engine::DigitText::create("0", {"ui/home/home_sz2.png", {21, 35}, '/'});
  koala_->addChild(amount_, 0, "amount");
  amount_->run(engine::sequence({engine::wait(0.8f), ActionTweenNumb::create(2.8f, 0, grabbed_)}));
  scheduleUpdate();
  // Puts the amount on its bone at once instead of at the next frame.
  update(0);
}

void VisitGrabSucc::update(float) {
  amount_->setPosition(koala_->bonePosition(kAmountBone));
  if (const float* alpha = koala_->slotAlpha(kAmountBone))
    amount_->setOpacity(static_cast<int>(*alpha * 255));
}

void VisitGrabSucc::onShakeEnded() {
  // A lucky grab stays open here and sends grabOverlayClosed from close() instead.
  if (!steps_.empty()) return void(koala_->play(kStep, "shouji_start2", false));
  logic().dispatchEventDelay(Event::grabOverlayClosed, 0);
  koala_->play(kLeaving, "shouji_end", false);
}

void VisitGrabSucc::onAnimationEnded(int track) {
  switch (track) {
    case kStep:
      mask_->setVisible(true);
      return multiply();
    case kLastStep:
      koala_->play(kResting, "yichu2stand", false);
      banner_->setVisible(true);
      banner_->play(kBannerComes, "start", false);
      return;
    case kResting:
      // The first pass ran on a track of its own so that its end could hide the digits. The loop
      // goes on a track without a case.
      koala_->play(kRestingForEver, "yichu2stand", true);
      return digits_->setVisible(false);
    case kBannerComes:
      banner_->play(kBannerStays, "loop", true);
      bannerText_->setVisible(true);
      return playBanner(kTextComes, "start", false);
    case kTextComes:
      playBanner(kTextStays, "loop", true);
      return showbtn();
    case kLeaving:
      return removeFromParent();
  }
}

// steps_ is never empty here: onShakeEnded() checks it before the first kStep, and the last round
// plays kLastStep, which doesn't lead back.
void VisitGrabSucc::multiply() {
  const int64_t factor = steps_.back();
  steps_.pop_back();
  const bool isLast = steps_.empty();
  koala_->play(isLast ? kLastStep : kStep, isLast ? "yichu2" : "yichu1", false);
  amount_->stopAllActions();
  // With 30 fruit and factor 5 it counts from 120 to 150. The count before must be stopped first,
  // or both would write to the same text. The 64-bit factor keeps the product from overflowing.
  amount_->run(ActionTweenNumb::create(0.8f, (factor - 1) * grabbed_, factor * grabbed_));

  const std::string number = std::to_string(factor);
  // Without a picture for the number the koala and the amount go on alone.
  if (!digits_->hasAnimation("shuz_start" + number)) return;
  digits_->clearTracks();
  digits_->play(0, "shuz_start" + number, false);
  digits_->queue(1, "shuz_stand" + number, false, isLast ? 1.2f : 0.2f);
  digits_->queue(2, "shuz_end" + number, false, isLast ? 1.4f : 0.2f);
}

// With the multiplier, if it has a picture of that.
void VisitGrabSucc::playBanner(int track, const std::string& animation, bool loop) {
  // For 10 times this is "start10" if the skeleton has it, otherwise "start".
  const std::string numbered = animation + std::to_string(times_);
  bannerText_->play(track, bannerText_->hasAnimation(numbered) ? numbered : animation, loop);
}

void VisitGrabSucc::showbtn() {
  ui_.show("btn_guanbi");
  ui_.show("btn_xyyx", logic().is_share());
  ui_.show("smlb", logic().is_share() && logic().getShareControlFlag(ShareKind::grabbedFruit));
}

void VisitGrabSucc::close() {
  logic().dispatchEventDelay(Event::grabOverlayClosed, 0);
  removeFromParent();
}
