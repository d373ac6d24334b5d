/*
 * Builds and runs the overlay of one tutorial step. init() sets up the stencil first, because
 * widgets and level cells cut their holes into it, then adds a teaching page or the widgets, and
 * last starts the fade and the typing. Holes that may be touched are gathered in holes_, which
 * decides both where a finger points by itself and what onTouchBegan() does with a touch. The
 * layer never removes itself: it reports the end of the step to FTUEManager.
 */
#include "Classes/scene/tutorial/ft_layer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/tutorial/ft_base_node.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/tutorial/tutorial_hooks.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/color_layer.h"
#include "engine/draw/draw_node.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "source/pelora/core/utf8.h"

using engine::Vec2;

// In the names of files: xszy and xsyd (xin shou zhi yin, yin dao) are the guide for new players, shouzhi is
// the finger. It can tap (dian), press (ya) and move (yi) right, left, up and down (you, zuo, shang, xia).
namespace {

constexpr int kDialogTag = 1234;
constexpr float kFrameRadius = 22;  // of the corners of ui/xszy/frame.png
constexpr char kTyping[] = "scheduleMess";

void finishStep(bool skipRest = false) { FTUEManager::getInstance()->finishFTUE(skipRest); }

engine::Skeleton* createSkeleton(const std::string& name) {
  return SkeletonAnimationEx::getInstance()->create(name + ".json", name + ".atlas", 1);
}

// A circle where the radius is half of both sides.
std::vector<Vec2> roundedOutline(const engine::Rect& area, float radius) {
  constexpr int kCorners = 180;
  // The distance from the middle to the centres of the four corner arcs. For 100 by 60 and a
  // radius of 22 it is 28 and 8, so the outline reaches 28 + 22 = 50 sideways, just half the
  // width. A side shorter than twice the radius gives 0, and the outline then reaches beyond the
  // area.
  const Vec2 inner{std::max(area.width / 2 - radius, 0.f), std::max(area.height / 2 - radius, 0.f)};
  std::vector<Vec2> corners;
  for (int i = 0; i < kCorners; ++i) {
    // The half step keeps every point off the axes: the angles are 1, 3, 5 degrees and so on,
    // never 0 or 90. So each point clearly belongs to one corner, and copysign() never has to go
    // by the sign of a zero.
    const float angle = 2 * std::numbers::pi_v<float> * (static_cast<float>(i) + 0.5f) / kCorners;
    const Vec2 way{std::cos(angle), std::sin(angle)};
    corners.push_back(area.center() + Vec2{std::copysign(inner.x, way.x), std::copysign(inner.y, way.y)} +
                      way * radius);
  }
  return corners;
}

// Null when the finger has nowhere to go.
const char* swipeBetween(Vec2 from, Vec2 to) {
  // A difference in x decides first; up and down count only if both points have the same x.
  if (to.x != from.x) return to.x > from.x ? "yi_you" : "yi_zuo";
  if (to.y != from.y) return to.y > from.y ? "yi_shang" : "yi_xia";
  return nullptr;
}

}  // namespace

bool FTLayer::Hole::contains(Vec2 point) const {
  // A rectangle counts in full, even where its rounded corners are still covered by the mask.
  return isRound ? point.distanceTo(area.center()) <= area.width / 2 : area.contains(point);
}

bool FTLayer::init(const FTUIData& step) {
  if (!Layer::init()) return false;
  step_ = step;

  stencil_ = engine::DrawNode::create();
  engine::ClippingNode* cutOut = engine::ClippingNode::create(stencil_);
  // Inverted, so the mask is drawn everywhere except where the stencil has a shape.
  cutOut->setInverted(true);
  addChild(cutOut);
  engine::ColorLayer* mask = engine::ColorLayer::create();
  cutOut->addChild(mask);

  if (step_.widgets.size() == 1 && step_.widgets.front().ftname == "Layer") {
    addTeachingPage(step_.widgets.front());
  } else {
    addWidgets();
  }
  addSkipButton();
  setZ(kZ);
  appear(mask);
  // Only a text that was put into a dialog sets speechLabel_; other texts are there in full from
  // the start.
  if (speechLabel_) startTyping();
  // Matters if delay2 is shorter than delay: touches then count although the overlay can't be seen
  // yet.
  if (step_.delay2 > 0) scheduleOnce("delay2_OperaEnable", step_.delay2, [this] { isOperable_ = true; });
  return true;
}

void FTLayer::addTeachingPage(const FTWidgetData& page) {
  Node* root = EvtLayer::loadCsbFile("ui/xszy_1.csb");
  if (!root) return;
  const Ui ui(root);
  if (Node* screen = ui.tryFind("shipin")) {  // where the film plays
    screen->setVisible(false);
    scheduleOnce(page.actionName, step_.delay, [root, screen, film = page.actionName] {
      engine::Skeleton* skeleton = createSkeleton("spine/xsyd/xsyd");
      // The films are spread over two skeletons; the second is taken when the first has no
      // animation of this name.
      if (!skeleton->hasAnimation(film)) skeleton = createSkeleton("spine/xsyd2/xsyd");
      skeleton->setPosition(screen->position() + Vec2{-3, -90} + centringOffset());
      skeleton->play(0, film, true);
      root->addChild(skeleton, 0, "film");
    });
  }
  ui.setText("txt_ts", page.text);
  ui.onClick("btn_zdl", [] { finishStep(); });
  addChild(root);
}

void FTLayer::addWidgets() {
  for (const FTWidgetData& widget : step_.widgets) {
    addWidget(widget);
    cutHole(widget);
  }
  const Node* dialog = childByTag(kDialogTag);
  // The hint appears only if no widget has left a touchable hole, as a tap anywhere then ends the
  // step.
  if (dialog && holes_.empty() && step_.touchFlag == FTUIData::kTapEnds) {
    engine::Image* tapToGoOn = engine::Image::create("ui/xszy/XSZY_wz.png");
    tapToGoOn->setPosition(dialog->position() + Vec2{120, -100});
    addChild(tapToGoOn, 0, "tap_to_go_on");
  }

  // Adds the movable cells to holes_ too, so the count below covers widgets and cells together.
  std::vector<Vec2> movable = cutCells();
  if (holes_.size() == 1 && SceneManager::getInstance()->getRunningSceneTag() != kSceneLevel)
    pointAt("delay_dian", holes_.front().area.center(), holes_.front().isHeld);
  if (!movable.empty()) pointAtCells(std::move(movable));
}

void FTLayer::addWidget(const FTWidgetData& widget) {
  FTBaseNode* node = FTBaseNode::create(widget);
  if (!node) return;
  if (widget.ftname == "Dialog") node->setTag(kDialogTag);
  Node* dialog = childByTag(kDialogTag);
  if (widget.text.empty()) return addChild(node, 1);
  // A "Text" goes into the dialog only if the dialog stands before it in the step. Otherwise it
  // becomes a node of its own, at its own place, and isn't typed out.
  if (!dialog || widget.ftname != "Text") return addChild(node, 10);

  // Relative to the dialog now; it replaces the place from the widget's data.
  node->setPosition(100, 0);
  dialog->addChild(node, 10);
  speechLabel_ = node->label();
  speech_ = widget.text;
  // Empties the label until the typing starts. It writes to speechLabel_, so that has to be set
  // first.
  showTyped(0);
}

void FTLayer::cutHole(const FTWidgetData& widget) {
  const Vec2 middle{widget.x, widget.y};
  const auto around = [middle](float width, float height) {
    return engine::Rect{middle.x - width / 2, middle.y - height / 2, width, height};
  };
  Hole hole;
  // A radius wins over width and height. The square around the circle has sides of 2 * r, so
  // roundedOutline() finds no straight part and gives a true circle.
  if (widget.r > 0) {
    hole = {.area = around(2 * widget.r, 2 * widget.r), .isRound = true, .isHeld = true};
    stencil_->polygon(roundedOutline(hole.area, widget.r), {});
  } else if (widget.ftname == "TouchArea" && (widget.w > 0 || widget.h > 0)) {
    hole = {.area = around(widget.w, widget.h), .isHeld = widget.longClicked == 1};
    stencil_->polygon(roundedOutline(hole.area, kFrameRadius), {});
  } else {
    return;
  }
  if (widget.touchEnable == FTWidgetData::kTouchable) holes_.push_back(hole);
  // The key holds the middle of the hole, so that fingers at different places in one step are
  // scheduled apart.
  if (widget.touchEnable == (hole.isRound ? FTWidgetData::kFingerOnCircle : FTWidgetData::kFingerOnRectangle))
    pointAt(engine::fillText("dian_%f_%f", {middle.x, middle.y}), middle, widget.longClicked == 1);
}

std::vector<Vec2> FTLayer::cutCells() {
  const engine::Scene* level = SceneManager::getInstance()->getSceneByTag(kSceneLevel);
  Node* playLayer = level ? level->childByTag(ChildTag::playLayer) : nullptr;
  // Without a level scene and its play layer there are no cells to cut.
  if (!playLayer) return {};

  std::vector<Vec2> movable;
  for (const FTUIData::Cell& entry : step_.touchMap) {
    const std::optional<engine::Rect> square = tutorialHooks().cellSquare(*playLayer, entry.cell);
    if (!square) continue;
    stencil_->rectangle(*square, {});
    // Such a cell is only looked through: it gets neither a finger nor a place in holes_.
    if (entry.touchEnable == 0) continue;
    movable.push_back(square->center());
    holes_.push_back({.area = *square});
  }
  return movable;
}

void FTLayer::addSkipButton() {
  engine::Button* skip = engine::Button::create("ui/xszy/XSZY_an_tgyd.png");
  skip->setPosition(75, 120);
  skip->setClickHandler([](engine::Widget*) { finishStep(true); });
  addChild(skip, 0, "btn_skip");
}

void FTLayer::appear(Node* mask) {
  setCascadesOpacity(true);
  setOpacity(0);
  const auto fadeIn = [this, mask] {
    setVisible(true);
    // The mask fades to its own darkness, step_.alph, while the layer with all its children fades
    // to full.
    mask->run(engine::ease::in(engine::fadeTo(0.25f, step_.alph), 1.2f));
    run(engine::ease::in(engine::fadeTo(0.28f, 255), 1.2f));
  };
  if (step_.delay <= 0) return fadeIn();
  // While it is hidden, onTouchBegan() swallows every touch, unless delay2 has run out.
  setVisible(false);
  scheduleOnce("ftui_delay", step_.delay, fadeIn);
}

// --- The finger

engine::Skeleton* FTLayer::addFinger(Vec2 point, int z) {
  engine::Skeleton* finger = createSkeleton("spine/shouzhi/shouzhi");
  finger->setPosition(point);
  addChild(finger, z, "finger");
  return finger;
}

void FTLayer::pointAt(const std::string& key, Vec2 point, bool holds) {
  scheduleOnce(key, step_.delay, [this, point, holds] {
    engine::Skeleton* finger = addFinger(point, 10);
    constexpr float kRoomForHand = 100;
    // Close to the right edge the hand is mirrored, as it would not fit on the screen.
    if (point.x > windowSize().width - kRoomForHand) finger->setScaleX(-1);  // it comes from the left
    finger->play(0, holds ? "ya_start" : "dian", !holds);
    if (!holds) return;
    // A hold presses once and then loops on track 1. The check for track 0 keeps the end of each
    // loop from starting it again.
    finger->setCompleteListener([finger](int track, int) {
      if (track == 0) finger->play(1, "ya_Loop", true);
    });
  });
}

void FTLayer::pointAtCells(std::vector<Vec2> middles) {
  scheduleOnce("delay_shouzhi", step_.delay, [this, middles = std::move(middles)] {
    // There is at least one cell here, since addWidgets() asks first. With two or more, the finger
    // swipes from the first towards the second; if their middles coincide it appears without a
    // movement.
    engine::Skeleton* finger = addFinger(middles.front(), 0);
    if (const char* move = middles.size() == 1 ? "dian" : swipeBetween(middles[0], middles[1]))
      finger->play(0, move, true);
  });
}

// --- The speech

int FTLayer::speechLength() const { return pelora::utf8StrLen(speech_.c_str()); }

// Counted like speechLength(), in characters and not in bytes, so that a character of several
// bytes is never shown in part.
void FTLayer::showTyped(int characters) {
  typed_ = characters;
  speechLabel_->setBeginning(speech_, static_cast<size_t>(characters));
}

void FTLayer::startTyping() {
  // Typing begins shortly after the fade does. At 0.06 a speech of 50 characters takes 3 seconds;
  // the timer is normally stopped by the length of the speech, long before its 1001 runs are over.
  const engine::TimerPlan plan{
      .interval = Logic::isEn() ? 0.03f : 0.06f, .runs = 1001, .delay = step_.delay + 0.15f};
  schedule(kTyping, plan, [this](float) {
    showTyped(typed_ + 1);
    if (typed_ >= speechLength()) unschedule(kTyping);
  });
}

// --- Touches

void FTLayer::onEnter() {
  Layer::onEnter();
  addListener(this, true);
}

void FTLayer::onExit() {
  removeListener();
  Layer::onExit();
}

// True keeps the touch here, false lets it through to the screen below.
bool FTLayer::onTouchBegan(const engine::Touch& touch) {
  finishesOnLift_ = false;
  if (!isVisible() && !isOperable_) return true;
  // The first touch during the typing shows the whole speech. Without holes that is all it does,
  // so a step can't be ended before its text was there in full; with holes the same touch is
  // judged further.
  if (speechLabel_ && typed_ < speechLength()) {
    unschedule(kTyping);
    showTyped(speechLength());
    if (holes_.empty()) return true;
  }
  engine::log(engine::fillText("  FTLayer::onTouchBegan ----    pos    x = %f     y = %f",
                               {touch.point.x, touch.point.y}));

  if (step_.touchFlag == FTUIData::kAnyTouchPasses) {
    finishStep();  // takes this overlay away
    return false;
  }
  const bool inHole =
      std::ranges::any_of(holes_, [&](const Hole& hole) { return hole.contains(touch.point); });
  // For the remaining flags the overlay only filters: a touch in a hole goes through to the screen
  // below, any other stops here, and neither ends the step.
  if (step_.touchFlag != FTUIData::kTapEnds) return !inHole;
  // With holes the tap has to begin in one of them. Where the finger is lifted doesn't matter.
  finishesOnLift_ = inHole || holes_.empty();
  return true;
}

void FTLayer::onTouchEnded(const engine::Touch&) {
  if (finishesOnLift_) finishStep();
}
