#include "tests/Classes/scene/monkey/monkey.h"

#include "Classes/scene_manager.h"
#include "engine/base/log.h"
#include "engine/input/text_input.h"
#include "engine/input/touch.h"
#include "host/level/autoplay.h"
#include "tests/host/server/test_server.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"

namespace {

using engine::Node;
using engine::Vec2;
using Buttons = std::vector<engine::Held<Node>>;

constexpr int kFinger = 0;  // the player's

void collectButtons(Node& node, Buttons& buttons) {
  if (!node.isVisible()) return;
  const auto* widget = dynamic_cast<engine::Widget*>(&node);
  const engine::Rect window{0, 0, windowSize().width, windowSize().height};
  if (widget && widget->isTouchEnabled() && widget->isEnabled() && window.contains(Player::middleOf(&node)))
    buttons.emplace_back(&node);
  if (node.childCount() == 0) return;
  for (const auto& child : node.children()) collectButtons(*child, buttons);
}

bool isAny(const Node&) { return true; }

bool leadsAway(const Node& button) {
  return std::ranges::any_of(std::array{"close", "guanbi", "back", "quit", "exit", "cancel"},
                             [&](const char* word) { return button.name().find(word) != std::string::npos; });
}

// STORY_LOG=1 shows the way to a failure.
void note(const std::string& what) { engine::log(engine::LogLevel::info, "monkey", what); }

}  // namespace

Monkey::Monkey(Player& player, unsigned seed) : player_(player), random_(seed) {}

void Monkey::gesture() {
  const int lot = below(1000);
  const BaseGameLayer* level = player_.showing<BaseGameLayer>();
  if (engine::TextInput::get().attached() && below(2) == 0) {
    typeAnything();
  } else if (level && level->waitsForMove() && below(4) > 0) {
    playLevel();
  } else if (lot < 600) {
    tapAnyButton(isAny);
  } else if (lot < 780) {
    player_.tapAt(anyPoint());
  } else if (lot < 880) {
    dragAnywhere();
  } else if (lot < 920) {
    note("back");
    if (!isMainScreenFree()) player_.pressBack();  // there it leaves the game
  } else if (lot < 965) {
    player_.wait(1.5f);
  } else if (lot < 975) {
    const int seconds = below(12) == 0 ? 4 * 3600 : below(90);
    note("away for " + std::to_string(seconds));
    player_.leaveFor(seconds);
  } else if (makesTrouble) {
    changeTrouble();
  }
  player_.frame(below(3) == 0 ? 0 : below(16));
}

Vec2 Monkey::anyPoint() {
  const int x = below(static_cast<int>(windowSize().width)), y = below(static_cast<int>(windowSize().height));
  return {static_cast<float>(x), static_cast<float>(y)};
}

// Leaves the finger down on a button that has taken it, and calls it off otherwise.
bool Monkey::reaches(Node& button) {
  engine::Input& input = engine::Input::get();
  player_.press(Player::middleOf(&button));
  const std::vector<Node*> takers = input.takers(kFinger);
  if (std::ranges::count(takers, &button) > 0) return true;
  input.touch(engine::TouchPhase::cancelled, kFinger, Player::middleOf(&button));
  return false;
}

// What is covered was drawn earlier, so each miss narrows the choice to the buttons after it.
bool Monkey::tapAnyButton(bool (*fits)(const Node&)) {
  Buttons buttons;
  if (player_.scene()) collectButtons(*player_.scene(), buttons);
  std::erase_if(buttons, [fits](const auto& button) { return !fits(*button); });
  for (int first = 0; first < std::ssize(buttons);) {
    const int chosen = first + below(static_cast<int>(buttons.size()) - first);
    Node& button = *buttons[static_cast<size_t>(chosen)];
    if (button.isOnStage() && reaches(button)) {
      note("tap " + button.name());
      player_.lift();
      return true;
    }
    first = chosen + 1;
  }
  return false;
}

void Monkey::dragAnywhere() {
  const Vec2 from = anyPoint(), to = anyPoint();
  note("drag");
  player_.drag(from, to, static_cast<float>(below(20)) / 100);
}

void Monkey::typeAnything() {
  constexpr const char* kTexts[] = {"a",       "13800138000", "果树", "%s%n%d", "#,;^~\"\\",
                                    "../../x", "\n",          " ",    "😀"};
  std::string text;
  for (int count = below(8) == 0 ? 60 : 1; count > 0; --count) text += kTexts[below(std::size(kTexts))];
  note("type " + text);
  player_.type(text);
}

// Chance alone would seldom see the end of a level.
void Monkey::playLevel() {
  BaseGameLayer& level = levels::current(player_);
  const int lot = below(20);
  note("level " + std::to_string(lot));
  if (lot == 0) return levels::win(player_, 1 + below(3), below(3));
  if (lot == 1) level.setCountedSteps(1);
  if (const auto hint = host::hintedSwap(level)) levels::swap(player_, hint->from, hint->to);
}

void Monkey::changeTrouble() {
  using Trouble = host::TestServer::Trouble;
  constexpr Trouble kTroubles[] = {Trouble::refused, Trouble::unreachable, Trouble::replyLost, Trouble::held};
  constexpr phone::Answer kAnswers[] = {phone::Answer::failure, phone::Answer::cancel, phone::Answer::none,
                                        phone::Answer::held};
  const int lot = below(10);
  note("trouble " + std::to_string(lot));
  if (lot < 2) {
    player_.server().cause(kTroubles[below(4)], host::TestServer::kEveryCommand, 1 + below(5));
  } else if (lot < 4) {
    for (const auto answer :
         {phone::answerPayments, phone::answerVideos, phone::answerShares, phone::answerLogins})
      answer(kAnswers[below(4)]);
  } else {
    endTrouble();
  }
}

void Monkey::endTrouble() {
  player_.server().mend();
  for (const auto answer :
       {phone::answerPayments, phone::answerVideos, phone::answerShares, phone::answerLogins})
    answer(phone::Answer::success);
  while (phone::releaseAnswer()) continue;
}

bool Monkey::isMainScreenFree() {
  if (SceneManager::getInstance()->getRunningSceneTag() != kSceneMain) return false;
  const std::vector<Node*> shops = player_.all(ButtonId::shop);
  if (shops.empty()) return false;
  const engine::Held<Node> shop = shops.back();
  if (!reaches(*shop)) return false;
  engine::Input::get().touch(engine::TouchPhase::cancelled, kFinger, Player::middleOf(shop.get()));
  player_.frame();
  return true;
}

void Monkey::findMainScreen() {
  constexpr int kMostTries = 400;
  endTrouble();
  for (int tries = 0; !isMainScreenFree(); ++tries) {
    if (tries == kMostTries) player_.fail("there is no way back to the main screen");
    if (below(3) == 0 || !tapAnyButton(leadsAway)) {
      // A tutorial, or a dialog that wants an answer
      const bool wasTroublesome = std::exchange(makesTrouble, false);
      below(2) == 0 ? player_.pressBack() : gesture();
      makesTrouble = wasTroublesome;
    }
    player_.wait(0.4f);
  }
}
