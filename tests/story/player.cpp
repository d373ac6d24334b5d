/*
 * Plays the game as a person would: it runs frames, looks through the visible nodes and sends
 * touches and keys to the engine's input. Frames run through step(), which turns complaints in the
 * log into a failure, and fail() notes what is on the screen, saves a picture and throws RunEnds
 * to leave the story. Searches share forEachShown(), whose order makes the last match the topmost.
 * A gesture is made of press(), moveTo() and lift(), with finger_ keeping the last point so that
 * lift() ends where the finger is.
 */
#include "tests/story/player.h"

#include <cxxabi.h>

#include "Classes/scene/common/base_dialog.h"
#include "engine/input/text_input.h"
#include "engine/stage/stage.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/text_field.h"
#include "tests/story/story_run.h"

using engine::Node;
using engine::Vec2;

namespace {

constexpr float kFrame = 1 / 60.f;
constexpr int kFinger = 0;
constexpr float kPatience = 5;

// Everything that is not hidden, in the order of drawing.
template <class Visit>
void forEachShown(Node* node, Visit& visit) {
  // A hidden node hides all below it, so its children aren't visited even if they are visible
  // themselves. Parents come before their children.
  if (!node || !node->isVisible()) return;
  visit(*node);
  if (node->childCount() == 0) return;
  for (const engine::Held<Node>& child : node->children()) forEachShown(child.get(), visit);
}

bool isBelow(const Node* node, const Node* ancestor) {
  while (node && node != ancestor) node = node->parent();
  return node != nullptr;
}

// The last part must be the node's own name, and the rest must fit some node above, with gaps
// allowed. For "list/row/icon" the node is "icon", and a "row" anywhere above it must in turn have
// a "list" above. Without a slash npos + 1 is 0, so the whole path is compared.
bool hasPath(const Node& node, std::string_view path) {
  const size_t slash = path.rfind('/');
  if (node.name() != path.substr(slash + 1)) return false;
  if (slash == path.npos) return true;
  for (const Node* above = node.parent(); above; above = above->parent())
    if (hasPath(*above, path.substr(0, slash))) return true;
  return false;
}

const std::string* textOf(const Node& node) {
  if (const auto* widget = dynamic_cast<const engine::AnyText*>(&node)) return &widget->text();
  if (const auto* label = dynamic_cast<const engine::Label*>(&node)) return &label->text();
  if (const auto* field = dynamic_cast<const engine::TextField*>(&node)) return &field->text();
  return nullptr;
}

// Only the middle counts, as that is where a tap lands: each widget above must show its children
// at this point, and the window must contain it.
bool isInSight(const Node& node) {
  const Vec2 point = Player::middleOf(&node);
  for (const Node* above = node.parent(); above; above = above->parent()) {
    const auto* widget = dynamic_cast<const engine::Widget*>(above);
    if (widget && !widget->showsChildrenAt(point)) return false;
  }
  return engine::Rect{0, 0, windowSize().width, windowSize().height}.contains(point);
}

}  // namespace

std::string Player::nameOf(const std::type_info& type) {
  // __cxa_demangle allocates with malloc, hence std::free. On failure it gives null, and the
  // mangled name serves.
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  return name ? name.get() : type.name();
}

void Player::fail(const std::string& what) {
  std::string seen;
  auto describe = [&seen](const Node& node) {
    const auto* widget = dynamic_cast<const engine::Widget*>(&node);
    if (dynamic_cast<const EvtLayer*>(&node)) {
      seen += "\n  " + nameOf(typeid(node)) + ":";
    } else if (const std::string* words = textOf(node); words && !words->empty()) {
      seen += " " + node.name() + "=\"" + *words + '"';
    } else if (widget && widget->isTouchEnabled()) {
      seen += " [" + node.name() + "]";
    }
  };
  forEachShown(scene(), describe);
  constexpr size_t kEnough = 2500;
  // Keeps the end of the list, which was drawn last and so lies on top; min() keeps the start from
  // falling below zero when the text is shorter.
  ADD_FAILURE() << what << "\non the screen:" << seen.substr(seen.size() - std::min(seen.size(), kEnough));
  run_.savePicture("failed");
  throw RunEnds{};
}

void Player::kill() { throw RunEnds{}; }

// --- Time

void Player::step(float seconds) {
  run_.frame(seconds);
  std::string lines;
  for (const std::string& complaint : run_.takeComplaints()) lines += "\n  " + complaint;
  if (!lines.empty()) fail("in the log:" + lines);
}

void Player::frame(int count) {
  for (int i = 0; i < count; ++i) step(kFrame);
}

// The 0.01 absorbs rounding errors: 0.2 s is 12 frames, and a quotient a hair above 12 must not
// become 13.
void Player::wait(float seconds) { frame(static_cast<int>(std::ceil(seconds / kFrame - 0.01f))); }

void Player::letPass(int seconds) {
  constexpr int kMostFrames = 120;
  // Rounded up, so that 120 long frames are enough: 3600 s pass in 120 frames of 30 s, 3601 s in
  // 116 of 31 s and one of 5 s.
  const int length = (seconds + kMostFrames - 1) / kMostFrames;
  for (int left = seconds; left > 0; left -= length) step(static_cast<float>(std::min(left, length)));
  frame(2);
}

void Player::waitUntil(const std::string& what, const std::function<bool()>& holds, float atMost) {
  // Asked before the first frame, so what already holds costs no time, and once more after the
  // last one. The time is counted in frames, not by a clock.
  for (float waited = 0; !holds(); waited += kFrame) {
    if (waited >= atMost) fail(engine::fillText("waited %.1f s in vain until %s", {atMost, what}));
    frame();
  }
}

void Player::leaveFor(int seconds) {
  run_.setBackground(true);
  for (int i = 0; i < seconds; ++i) run_.letTimePass(1000);
  run_.setBackground(false);
  frame(2);
}

// --- Screens and nodes

engine::Scene* Player::scene() { return engine::Stage::get().scenes.onStage(); }

Node* Player::topmost(bool (*matches)(const Node&)) {
  Node* found = nullptr;
  auto look = [&](Node& node) {
    if (matches(node)) found = &node;
  };
  forEachShown(scene(), look);
  return found;
}

void Player::add(Node* screen, int z) {
  if (!screen) fail("the screen was not made");
  const engine::Held<Node> alive = screen;
  EvtLayer::addToScene(screen, z, 0);
  waitUntilOpened(*screen);
  if (!screen->isOnStage()) fail("the screen went away at once");
}

void Player::waitUntilOpened(const Node& screen) {
  const auto* dialog = dynamic_cast<const BaseDialog*>(&screen);
  if (dialog) wait(dialog->getDelay() + 0.3f);
  frame();
}

std::vector<Node*> Player::all(const std::string& name) {
  std::vector<Node*> found;
  auto look = [&](Node& node) {
    if (hasPath(node, name)) found.push_back(&node);
  };
  forEachShown(scene(), look);
  return found;
}

Node* Player::node(const std::string& name) {
  waitUntil(
      '"' + name + "\" shows", [&] { return sees(name); }, kPatience);
  // The last one drawn is the topmost. The list can't be empty here, as sees() has just found the
  // name and no frame ran since.
  return all(name).back();
}

std::string Player::text(const std::string& name) {
  const std::string* words = textOf(*node(name));
  if (!words) fail('"' + name + "\" is no text");
  return *words;
}

bool Player::reads(const std::string& words) {
  // find() gives 0 for an empty string, so each shown text would match.
  if (words.empty()) fail("an empty text can be read anywhere");
  bool found = false;
  auto look = [&](const Node& node) {
    const std::string* shown = textOf(node);
    found = found || (shown && shown->find(words) != std::string::npos);
  };
  forEachShown(scene(), look);
  return found;
}

void Player::waitToRead(const std::string& words, float atMost) {
  waitUntil(
      '"' + words + "\" can be read", [&] { return reads(words); }, atMost);
}

void Player::waitForTip(const std::string& key) { waitToRead(EvtLayer::getzhstr(key)); }

// --- Fingers and keys

Vec2 Player::middleOf(const Node* node) {
  return node->worldPoint({node->size().width / 2, node->size().height / 2});
}

// What bobs or pulses for ever is tapped all the same, after a second.
void Player::waitUntilAtRest(const Node& target) {
  int framesInSight = 0;
  // This place lies outside the window, so a first look can't pass as still: a node in sight needs
  // two looks with a frame between them.
  Vec2 place{-1, -1}, scale;
  const auto rests = [&] {
    if (!target.isOnStage() || !target.isVisibleWithParents()) fail('"' + target.name() + "\" went away");
    const Vec2 newPlace = middleOf(&target);
    // The parent's scale is compared, so a node that pulses about its middle counts as still, but
    // one in a dialog that is popping in doesn't.
    const Vec2 newScale = target.parent() ? target.parent()->worldScale() : Vec2{1, 1};
    const bool isStill = newPlace.distanceTo(place) < 0.5f && newScale.distanceTo(scale) < 0.002f;
    place = newPlace;
    scale = newScale;
    if (!isInSight(target) || target.worldScale().x == 0) return false;
    // Only looks at a moving node in sight are counted, and the 61st of them lets the tap go
    // ahead.
    return isStill || ++framesInSight > 60;
  };
  waitUntil('"' + target.name() + "\" is in sight", rests, kPatience);
}

void Player::tap(Node* target) {
  if (!target) fail("there is nothing to tap");
  const engine::Held<Node> alive = target;
  const std::string name = '"' + target->name() + '"';
  waitUntilAtRest(*target);
  const auto* widget = dynamic_cast<engine::Widget*>(target);
  if (widget && !widget->isEnabled()) fail(name + " is disabled");

  // A node without a listener of its own is tapped through one above or below it.
  const bool listens = widget && widget->isTouchEnabled();
  bool isReached = false;
  std::string taker = "nobody";
  engine::Input& input = engine::Input::get();
  input.touch(engine::TouchPhase::began, kFinger, finger_ = middleOf(target));
  input.inOrder([&] {
    for (const Node* node : input.takers(kFinger)) {
      // For a target that listens only the target itself will do, so a touch that its child or a
      // cover takes is a miss.
      isReached |= node == target || (!listens && (isBelow(node, target) || isBelow(target, node)));
      taker = nameOf(typeid(*node)) + " \"" + node->name() + '"';
    }
  });
  frame();
  if (!isReached && target->isOnStage()) fail("the tap on " + name + " went to " + taker);
  lift();
}

void Player::tapAt(Vec2 point) {
  press(point);
  lift();
}

void Player::press(Vec2 point) {
  engine::Input::get().touch(engine::TouchPhase::began, kFinger, finger_ = point);
  frame();
}

void Player::moveTo(Vec2 point) {
  engine::Input::get().touch(engine::TouchPhase::moved, kFinger, finger_ = point);
  frame();
}

void Player::lift() {
  engine::Input::get().touch(engine::TouchPhase::ended, kFinger, finger_);
  frame(2);  // the second one brings what the first has posted
}

void Player::drag(Vec2 from, Vec2 to, float seconds) {
  press(from);
  // At least one step, so that even a drag of 0 s reaches its end before the finger lifts.
  const int steps = std::max(1, static_cast<int>(seconds / kFrame));
  for (int i = 1; i <= steps; ++i) moveTo(from + (to - from) * (static_cast<float>(i) / steps));
  lift();
}

void Player::scrollTo(Node* row) {
  engine::ScrollView* view = nullptr;
  for (Node* above = row->parent(); above && !view; above = above->parent())
    view = dynamic_cast<engine::ScrollView*>(above);
  if (!view) fail('"' + row->name() + "\" lies in no list");

  const engine::Held<Node> alive = row;
  constexpr int kMostDrags = 40;
  constexpr float kStroke = 150;
  for (int drags = 0; !isInSight(*row); ++drags) {
    if (drags == kMostDrags) fail('"' + row->name() + "\" can't be scrolled into sight");
    // The finger goes the way the row has to go: with the view's middle at y 400 and the row's at
    // 100, way.y is 300 and the stroke +150. copysign() takes only the sign, so each stroke has
    // its full length.
    const Vec2 from = middleOf(view), way = from - middleOf(row);
    const bool isSideways = view->direction() == engine::ScrollView::Direction::horizontal;
    const Vec2 stroke =
        isSideways ? Vec2{std::copysign(kStroke, way.x), 0} : Vec2{0, std::copysign(kStroke, way.y)};
    press(from);
    for (const float share : {0.2f, 0.6f, 1.f}) moveTo(from + stroke * share);
    wait(0.2f);  // a finger that rests throws nothing
    lift();
  }
}

void Player::type(const std::string& text) {
  if (!engine::TextInput::get().attached()) fail("no field has the keyboard");
  engine::TextInput::get().insertText(text);
  frame();
}

void Player::pressBack() {
  engine::Input::get().key(engine::kKeyBack, true);
  engine::Input::get().key(engine::kKeyBack, false);
  frame(2);
}

// --- Pictures and the world around

void Player::picture(const std::string& name) {
  frame();
  std::string unfilled;
  auto look = [&](const Node& node) {
    const std::string* words = textOf(node);
    // Texts out of sight are passed over. The names are gathered first, so that one failure tells
    // them all.
    if (words && (words->find("%d") != words->npos || words->find("%s") != words->npos) && isInSight(node))
      unfilled += " " + node.name();
  };
  forEachShown(scene(), look);
  if (!unfilled.empty()) fail("patterns that nobody filled:" + unfilled);
  run_.savePicture(name);
}

host::TestServer& Player::server() {
  // A run may have no server; the story then fails here, before the null pointer is dereferenced.
  if (!run_.server()) fail("this run has no server");
  return *run_.server();
}

host::SdkServer& Player::sdkServer() {
  if (!run_.sdkServer()) fail("this run has no server");
  return *run_.sdkServer();
}

bool Player::isEnglish() const { return run_.isEnglish(); }
void Player::expectLog(const std::string& part) { run_.expectLog(part); }
bool Player::hasLogged(const std::string& part) { return run_.hasLogged(part); }
