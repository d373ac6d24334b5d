/*
 * Makes one random gesture at a time on whatever the stage shows. A gesture may first change the
 * surroundings, then looks for a level and picks an action by lot; buttons are gathered from the
 * node tree and weighted by how seldom they were tapped. Every choice is drawn from luck_, so an
 * added, dropped or reordered draw changes the rest of the play for a given seed. findMainScreen
 * uses the same gestures to get back, after the troubles have ended.
 */
#include "tests/Classes/scene/monkey/monkey.h"

#include <cxxabi.h>

#include "Classes/scene/tree/sprite_btn.h"
#include "engine/base/log.h"
#include "engine/input/text_input.h"
#include "engine/input/touch.h"
#include "framework/names/child_tags.h"
#include "framework/scene_manager.h"
#include "host/level/autoplay.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"

namespace {

using engine::Node;
using engine::TouchPhase;
using engine::Vec2;

constexpr int kFinger = 0, kSecondFinger = 1;  // the first is the one that Player uses

struct Button {
  engine::Held<Node> node;
  std::string key;  // the same when its screen opens again
};

bool isInWindow(const Node& node) {
  return engine::Rect{0, 0, windowSize().width, windowSize().height}.contains(Player::middleOf(&node));
}

// Of the layers that show, each before those that it holds.
void forEachLayer(Node& node, const std::function<void(Node&)>& visit) {
  // A layer without children is passed over too, so it is neither recorded as a screen nor found
  // as the level.
  if (!node.isVisible() || node.childCount() == 0) return;
  if (dynamic_cast<engine::Layer*>(&node)) visit(node);
  for (const auto& child : node.children()) forEachLayer(*child, visit);
}

// A node is added before its children, which keeps the list in drawing order; tapAnyButton and
// toggleSecondFinger rely on that. The screen handed down is the type name of the nearest EvtLayer
// above that is no widget, so buttons of one name on one screen share a key and its count.
void collectButtons(Node& node, const char* screen, std::vector<Button>& buttons) {
  if (!node.isVisible()) return;
  const auto* widget = dynamic_cast<engine::Widget*>(&node);
  const auto* onMap = widget ? nullptr : dynamic_cast<SpriteBtn*>(&node);
  const bool listens = widget ? widget->isTouchEnabled() && widget->isEnabled() : onMap && onMap->isEnabled();
  if (listens && isInWindow(node)) buttons.push_back({&node, screen + node.name()});
  if (node.childCount() == 0) return;
  if (!widget && dynamic_cast<EvtLayer*>(&node)) screen = typeid(node).name();
  for (const auto& child : node.children()) collectButtons(*child, screen, buttons);
}

// In the order of drawing.
std::vector<Button> buttonsOf(Player& player) {
  std::vector<Button> buttons;
  if (player.scene()) collectButtons(*player.scene(), "", buttons);
  return buttons;
}

bool isAny(const Node&) { return true; }
bool staysInTheGame(const Node& button) { return button.name() == "but_jxyx"; }

bool leadsAway(const Node& button) {
  return std::ranges::any_of(std::array{"close", "guanbi", "back", "quit", "exit", "cancel", "colus"},
                             [&](const char* word) { return button.name().find(word) != std::string::npos; });
}

std::string nameOf(std::type_index type) {
  // The demangled name is allocated with malloc and must go back through free. On failure it is
  // null, and the raw name serves instead.
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  return name ? name.get() : type.name();
}

// STORY_LOG=1 shows the way to a failure.
void note(const std::string& what) { engine::log(engine::LogLevel::info, "monkey", what); }

}  // namespace

void Monkey::gesture() {
  // Of 1000 lots, 0 to 24 change the trouble, 25 to 44 let a rival act and 45 to 47 hand something
  // in. The finger moves in every case.
  const int lot = luck_.below(1000);
  if (lot < 25) {
    surroundings_.changeTrouble();
  } else if (lot < 45) {
    surroundings_.letARivalAct();
  } else if (lot < 48) {
    surroundings_.handSomethingIn();
  }
  useFinger();
  ++gestures_;
}

void Monkey::useFinger() {
  const int lot = luck_.below(1000);
  // The order of the branches matters: the exit dialog comes first, and a tap there is tried
  // within the condition, so that a failed one falls through to the other actions. The shares
  // below depend on the second finger: while it is up, lots 30 to 659 tap a button; while it is
  // down, a coin decides on lifting it, and otherwise 0 to 659 do.
  BaseGameLayer* level = lookAround();
  if (player_.scene() && player_.scene()->childByTag(ChildTag::exitDialog) && tapAnyButton(staysInTheGame)) {
    // The other answer would end the run.
  } else if (engine::TextInput::get().attached() && luck_.oneIn(2)) {
    typeAnything();
  } else if (level && level->waitsForMove() && !luck_.oneIn(3)) {
    playLevel(*level);
  } else if (secondFinger_ ? luck_.oneIn(2) : lot < 30) {
    toggleSecondFinger();
  } else if (lot < 660) {
    tapAnyButton(isAny);
  } else if (lot < 810) {
    tapAnywhere();
  } else if (lot < 900) {
    dragAnywhere();
  } else if (lot < 935) {
    note("back");
    player_.pressBack();
  } else {
    letTimePass();
  }
  // Up to 15 frames pass, but none in three of eight cases (1/3 + 2/3 * 1/16), so that the next
  // gesture can follow at once.
  player_.frame(luck_.oneIn(3) ? 0 : luck_.below(16));
}

BaseGameLayer* Monkey::lookAround() {
  BaseGameLayer* level = nullptr;
  if (!player_.scene()) return level;
  // A later level replaces an earlier one, so the one visited last is given, or null when none
  // shows.
  forEachLayer(*player_.scene(), [&](Node& layer) {
    screens_.insert(typeid(layer));
    if (auto* found = dynamic_cast<BaseGameLayer*>(&layer)) level = found;
  });
  return level;
}

std::string Monkey::report() const {
  // Names are sorted as text, since the order of type_index values is not specified.
  std::set<std::string> names;
  for (const std::type_index screen : screens_) names.insert(nameOf(screen));
  std::string text = std::to_string(gestures_) + " gestures on";
  for (const std::string& name : names) text += ' ' + name;
  return text;
}

Vec2 Monkey::anyPoint() {
  const int x = luck_.below(static_cast<int>(windowSize().width));
  const int y = luck_.below(static_cast<int>(windowSize().height));
  return {static_cast<float>(x), static_cast<float>(y)};
}

// Leaves the finger down on a button that has taken it, and calls it off otherwise.
bool Monkey::reaches(Node& button) {
  engine::Input& input = engine::Input::get();
  player_.press(Player::middleOf(&button));
  const std::vector<Node*> takers = input.takers(kFinger);
  if (std::ranges::count(takers, &button) > 0) return true;
  // Cancelled instead of ended, so that whatever covers the button does not take this for a tap.
  input.touch(TouchPhase::cancelled, kFinger, Player::middleOf(&button));
  return false;
}

// What is covered was drawn earlier, so each miss narrows the choice to the buttons after it.
bool Monkey::tapAnyButton(bool (*fits)(const Node&)) {
  constexpr int kWeightWhenNew = 1000;
  std::vector<Button> buttons = buttonsOf(player_);
  std::erase_if(buttons, [fits](const Button& button) { return !fits(*button.node); });
  // Running sums with one entry more than there are buttons: entry i is the weight of all buttons
  // before i. A button never tapped weighs 1 + 1000 / 1 = 1001, one tapped once 501, and one
  // tapped a thousand times still 1, so each can be chosen and the range of the lot is never
  // empty.
  std::vector<int> weightBefore{0};
  for (const Button& button : buttons)
    weightBefore.push_back(weightBefore.back() + 1 + kWeightWhenNew / (1 + taps_[button.key]));

  for (size_t first = 0; first < buttons.size();) {
    // With weights 1001, 501 and 1 the sums are 0, 1001, 1502 and 1503. A lot of 1200 finds 1502
    // as the first larger sum, at index 2, and so chooses button 1. If that is missed, first
    // becomes 2 and the next lot can only be 1502, which chooses button 2.
    const int lot = weightBefore[first] + luck_.below(weightBefore.back() - weightBefore[first]);
    const auto chosen =
        static_cast<size_t>(std::ranges::upper_bound(weightBefore, lot) - weightBefore.begin() - 1);
    const Button& button = buttons[chosen];
    // An earlier miss has already pressed something, so a button from the list may have left the
    // stage since.
    if (button.node->isOnStage() && reaches(*button.node)) {
      note("tap " + button.node->name());
      ++taps_[button.key];
      player_.lift();
      return true;
    }
    first = chosen + 1;
  }
  return false;
}

// The seats of the tree house are no buttons, and too small to be hit by chance.
void Monkey::tapAnywhere() {
  note("tap anywhere");
  const std::vector<Node*> seats = player_.all("seat" + std::to_string(1 + luck_.below(4)));
  // A seat is taken only if its middle is in the window, and then for half of the taps; otherwise
  // any point will do.
  const bool takesSeat = !seats.empty() && isInWindow(*seats.back()) && luck_.oneIn(2);
  player_.tapAt(takesSeat ? Player::middleOf(seats.back()) : anyPoint());
}

void Monkey::dragAnywhere() {
  const Vec2 from = anyPoint(), to = anyPoint();
  note("drag");
  if (luck_.oneIn(20)) return player_.drag(from, from, 2.5f);  // a long press, which the cloud waits for
  player_.drag(from, to, static_cast<float>(luck_.below(20)) / 100);
}

// It rests on one of the topmost buttons while the first finger goes on, and may click it much later.
void Monkey::toggleSecondFinger() {
  constexpr size_t kTopmost = 8;
  note(secondFinger_ ? "second finger up" : "second finger down");
  if (secondFinger_) {
    // The finger is lifted where it went down, and the exchange marks it as up in the same step.
    engine::Input::get().touch(TouchPhase::ended, kSecondFinger, *std::exchange(secondFinger_, std::nullopt));
  } else {
    const std::vector<Button> buttons = buttonsOf(player_);
    // The list is in drawing order, so its end holds the topmost buttons. The minimum keeps the
    // span within a list of fewer than eight.
    const std::span topmost = std::span(buttons).last(std::min(kTopmost, buttons.size()));
    secondFinger_ = topmost.empty() ? anyPoint() : Player::middleOf(luck_.anyOf(topmost).node.get());
    engine::Input::get().touch(TouchPhase::began, kSecondFinger, *secondFinger_);
  }
  player_.frame();
}

void Monkey::typeAnything() {
  constexpr const char* kTexts[] = {"a",  "13800138000", "果树", "%s%n%d",   "#,;^~\"\\", "../../x",
                                    "\n", " ",           "😀",    "BOOSTERS", "100002"};
  if (luck_.oneIn(4)) {
    note("erase");
    for (int count = luck_.oneIn(2) ? 1 : 60; count > 0; --count) engine::TextInput::get().deleteBackward();
    return player_.frame();
  }
  std::string text;
  // One text in eight is made of 60 pieces, the others of a single one.
  for (int count = luck_.oneIn(8) ? 60 : 1; count > 0; --count) text += luck_.anyOf(kTexts);
  note("type " + text);
  player_.type(text);
}

// Chance alone would seldom see the end of a level.
void Monkey::playLevel(BaseGameLayer& level) {
  const int lot = luck_.below(8);
  note("level " + std::to_string(lot));
  if (lot == 0) {
    // Drawn in a statement of its own, because the order in which a call's arguments are evaluated
    // is left to the compiler and would change the play of a seed.
    const int stars = 1 + luck_.below(3);
    return levels::win(player_, stars, luck_.below(3));
  }
  // This lot goes on to the swap below, which then spends the last step. Without a hint no swap is
  // made.
  if (lot == 1) level.setCountedSteps(1);
  if (const auto hint = host::hintedSwap(level)) levels::swap(player_, hint->from, hint->to);
}

// After some hours in the background the game begins anew at the title; after many, it is another day.
void Monkey::letTimePass() {
  constexpr int kHour = 3600;
  // Lots 83 to 97 leave the app for less than 90 seconds, 98 and 99 for 4 to 23 hours.
  const int lot = luck_.below(100);
  note("time " + std::to_string(lot));
  if (lot < 30) return player_.wait(1.5f);
  if (lot < 80) return player_.letPass(2);  // as a phone that stutters
  if (lot < 83) return player_.letPass(1 + luck_.below(400));
  player_.leaveFor(lot < 98 ? luck_.below(90) : (4 + luck_.below(20)) * kHour);
}

bool Monkey::isMainScreenFree() {
  // The scene's tag alone is not enough, since a dialog may lie over the main screen; the shop
  // button has to take a press as well.
  if (SceneManager::getInstance()->getRunningSceneTag() != kSceneMain) return false;
  const std::vector<Node*> shops = player_.all(ButtonId::shop);
  if (shops.empty()) return false;
  const engine::Held<Node> shop = shops.back();
  if (!reaches(*shop)) return false;
  // reaches has left the finger down on the shop. Cancelling it keeps the shop from opening.
  engine::Input::get().touch(TouchPhase::cancelled, kFinger, Player::middleOf(shop.get()));
  player_.frame();
  return true;
}

void Monkey::findMainScreen() {
  constexpr int kMostTries = 400;
  // Comes first, since a screen may be waiting for an answer that is held back.
  surroundings_.endTrouble();
  // One try in three passes over the buttons that lead away, as does a try that finds none; it
  // then presses back once in four times and makes a random gesture otherwise.
  for (int tries = 0; !isMainScreenFree(); ++tries) {
    if (tries == kMostTries) player_.fail("there is no way back to the main screen");
    // A tutorial, or a dialog that wants an answer, has no button that leads away.
    if (luck_.oneIn(3) || !tapAnyButton(leadsAway)) luck_.oneIn(4) ? player_.pressBack() : useFinger();
    player_.wait(0.4f);
  }
}
