/*
 * Turns a tap on the leaves into a shake of the crown and, where fruit is asked for, keeps the
 * shake going until the answer has been played out. The three touch handlers arm, drop or deliver
 * a tap to onTap(), which a subclass fills in. The shake is a chain of animation tracks, in which
 * onShakePartEnded() picks the next from picking_, falling_ and holdsFruit(). A subclass calls
 * awaitServer() once its request is out; then startFall() or stopRotate() brings in the answer,
 * and update() lets the fruit drop.
 */
#include "Classes/scene/tree/crown.h"

#include <cmath>
#include <cstdlib>

#include "Classes/audio/audio.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/scroll_layer.h"
#include "Classes/scene/skins/skins.h"
#include "logic/logic.h"

namespace {

constexpr engine::Size kSize{2560, 1710};
constexpr engine::Rect kLeafyArea{0, 460, kSize.width, 1250};
// The house stands before the leaves. A tap neither begins in the first nor ends in the second.
constexpr engine::Rect kHouseAtBegin{kSize.width / 2 - 400, 460, 640, 410};
// Its x runs from 960 to 1600, that of kHouseAtBegin from 880 to 1520. At the height of the house
// a tap at x 1550 can thus begin, but not end there.
constexpr engine::Rect kHouseAtEnd{kSize.width / 2 - 320, 460, 640, 410};
constexpr float kTapSlop = 30;

// The three parts of a shake
constexpr int kStartTrack = 0;
constexpr int kLoopTrack = 1;
constexpr int kEndTrack = 2;

constexpr const char* kTimeOut = "time_out";
constexpr const char* kSoundEnds = "sound_ends";

bool holds(const engine::Rect& area, engine::Vec2 point) {  // its edges too
  return point.x >= area.x && point.x <= area.x + area.width && point.y >= area.y &&
         point.y <= area.y + area.height;
}

}  // namespace

Crown::~Crown() {
  if (shakeSound_ > 0) audio_stop(shakeSound_);
}

bool Crown::init() {
  setSize(kSize);
  tree_ = addSkeleton(10);
  tree_->setSkin(Skins::getInstance()->get_treeskin());
  tree_->setEndListener([this](int track) { onShakePartEnded(track); });
  leaves_ = addSkeleton(11);
  leaves_->setVisible(false);
  // The leaves play in a loop, so the end of a pass after the shake is the moment to hide them.
  // Hidden together with the shake, they would vanish in mid-air.
  leaves_->setCompleteListener([this](int, int) {
    if (shaking_) return;
    leaves_->clearTracks();
    leaves_->setVisible(false);
  });

  const auto listener = engine::Held<engine::TouchesListener>::adopt(new engine::TouchesListener);
  const auto firstTouchTo = [this](void (Crown::*handler)(engine::Vec2)) {
    return [this, handler](const std::vector<engine::Touch>& touches) {
      if (!touches.empty()) (this->*handler)(touches.front().pointIn(*this));
    };
  };
  listener->began = firstTouchTo(&Crown::onTouchBegan);
  listener->moved = firstTouchTo(&Crown::onTouchMoved);
  listener->ended = firstTouchTo(&Crown::onTouchEnded);
  engine::Input::get().add(listener.get(), this);
  scheduleUpdate();
  return true;
}

engine::Skeleton* Crown::addSkeleton(int z) {
  engine::Skeleton* skeleton = createSkeleton("skins/tree/tree", {});
  skeleton->setPosition(kSize.width / 2, -600);
  addChild(skeleton, z);
  return skeleton;
}

engine::Vec2 Crown::fruitPlaceIn(const engine::Node& space, int slot) const {
  return space.ownPoint(tree_->worldPoint(tree_->bonePosition(fruitBone(slot))));
}

// --- Taps ---

void Crown::onTouchBegan(engine::Vec2 point) {
  touchStart_ = point;
  tapArmed_ = takesTaps() && holds(kLeafyArea, point) && !holds(kHouseAtBegin, point);
  if (!tapArmed_) slowScrollLayer(false);
}

void Crown::onTouchMoved(engine::Vec2 point) {
  // A distance of exactly 30, such as 18 across and 24 up, is still a tap. Once beyond it, a
  // finger that comes back doesn't arm the tap again.
  if (std::hypot(point.x - touchStart_.x, point.y - touchStart_.y) > kTapSlop) tapArmed_ = false;
}

void Crown::onTouchEnded(engine::Vec2 point) {
  onTouchMoved(point);
  if (!std::exchange(tapArmed_, false) || holds(kHouseAtEnd, point)) return;
  const bool isInside = holds(kLeafyArea, point) || startDecides();
  slowScrollLayer(isInside);
  if (isInside) onTap();
}

// So that a finger that drums on the crown doesn't move the map.
void Crown::slowScrollLayer(bool slow) {
  for (Node* above = parent(); above; above = above->parent()) {
    if (auto* scroller = dynamic_cast<ScrollLayer*>(above)) {
      scroller->setSlowTouch(slow);
      return scroller->setSlowOffset(120);
    }
  }
}

void Crown::tellTimeLeft(int seconds) {
  const auto tell = [](const char* key, std::initializer_list<engine::FormatArgument> numbers) {
    EvtLayer::showtip2(engine::fillText(EvtLayer::getzhstr(key), numbers));
  };
  if (!Logic::getInstance()->getIsFruit()) return EvtLayer::showtip("net_busy");
  // 3725 seconds give 1 and 2, the full hours and the full minutes left over.
  if (seconds >= 3600) return tell("fruit_no_full1", {seconds / 3600, seconds % 3600 / 60});
  // The minute that has begun counts as a whole one: 125 seconds give 3.
  if (seconds >= 60) return tell("fruit_no_full2", {seconds / 60 + 1});
  tell("fruit_no_full3", {std::max(seconds, 0)});
}

// --- The shake ---

void Crown::showyezi() {
  leaves_->play(0, "fast_yezi", true);
  leaves_->setVisible(true);
}

void Crown::startRotate() {
  if (shaking_) return;
  shaking_ = true;
  tree_->play(kStartTrack, "slow_start", false);
  if (!leaves_->isVisible()) showyezi();
}

// The parts are played without looping, so each ends here and the next is chosen afresh. A plain
// tap runs start, loop, end; picking_ with fruit left repeats the loop.
void Crown::onShakePartEnded(int track) {
  if (track == kEndTrack) {
    // A yes that came during this last part has dropped nothing yet.
    if (falling_ && picking_ && holdsFruit()) return void(tree_->play(kLoopTrack, "fast_loop", false));
    // Cleared before the call, so that onShakeEnded() finds the crown at rest. It gets true if
    // picking_ is still set, which a no or the time-out undoes.
    shaking_ = falling_ = false;
    onShakeEnded(std::exchange(picking_, false));
  } else if (track == kStartTrack || (picking_ && holdsFruit())) {
    tree_->play(kLoopTrack, "fast_loop", false);
  } else {
    tree_->play(kEndTrack, "fast_end", false);
  }
}

void Crown::awaitServer(float atMost) {
  picking_ = true;
  // Another request while one is open doesn't put off the time-out.
  if (!isScheduled(kTimeOut)) {
    scheduleOnce(kTimeOut, atMost, [this] {
      picking_ = false;
      onTimedOut();
      EvtLayer::showtip("net_busy");
    });
  }
  startRotate();
  if (shakeSound_ == 0) shakeSound_ = audio_treeshake();
  scheduleOnce(kSoundEnds, 2.45f, [this] { stopShakeSound(); });
}

void Crown::stopShakeSound() {
  // Back to 0, which lets the next awaitServer() start a sound again.
  if (const int sound = std::exchange(shakeSound_, 0); sound > 0) audio_stop(sound);
}

// Cuts no track short: with picking_ off, the shake reaches its end part after at most one more
// loop.
void Crown::stopRotate() {
  picking_ = false;
  unschedule(kTimeOut);
}

void Crown::startFall() {
  // Does nothing while the crown still shakes. If the shake has run out before a late yes, this
  // begins a new one, whose end resets falling_.
  startRotate();
  picking_ = falling_ = true;  // also when it comes after the time-out
  unschedule(kTimeOut);
}

void Crown::update(float) {
  // Three of the 30 remainders pass, so about one frame in ten drops a fruit.
  if (falling_ && std::rand() % 30 <= 2) subFruit();
}
