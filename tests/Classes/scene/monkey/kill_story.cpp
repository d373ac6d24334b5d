// The game is killed in the middle of a monkey's play, again and again on one save.
// By hand, for longer and with other luck: MONKEY_KILLS=100 MONKEY_SEED=7 build/test/stories monkey

#include <deque>

#include "Classes/scene/entry/load_data_scene.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "engine/base/clock.h"
#include "engine/stage/stage.h"
#include "logic/logic.h"
#include "tests/Classes/scene/monkey/monkey.h"
#include "tests/Classes/scene/monkey/setting.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/story.h"

namespace {

// Some grants leave the saving to the logic's tick, which does it within five seconds.
constexpr int64_t kUnsavedMillis = 6000;

std::string stars() {
  std::string text;
  for (const auto& [level, result] : Logic::getInstance()->passList.records)
    text += engine::fillText("%d:%d ", {level, result->getStar()});
  return text;
}

// With what he has been shown and the main screen has yet to count.
std::string goods() {
  const Logic& logic = *Logic::getInstance();
  const PlayerInfo& player = logic.player;
  std::map<int, int> items;
  for (const auto& tool : player.toolList.list)
    if (tool->num > 0 && !Tools::isTimed(tool->id)) items[tool->id] += tool->num;
  std::string text = engine::fillText(
      "[diamonds:%d fruit:%d",
      {player.getDiamond() + logic.getTmpDiamondAdd(), player.getFruit() + logic.getStageFruit()});
  for (const auto& [id, count] : items) text += engine::fillText(" %d:%d", {id, count});
  return text + "]";
}

// The monkey may have bound an account, and then the title needs no tap.
void logIn(Player& player) {
  const auto isIn = [&player] { return player.showing<MainScene>() != nullptr; };
  player.waitUntil(
      "the title is ready", [&] { return isIn() || player.sees("btn_ykdl"); }, 30);
  player.wait(1);
  if (!isIn() && !player.showing<LoadDataScene>() && player.sees("btn_ykdl")) player.tap("btn_ykdl");
  player.waitUntil("the main screen shows", isIn, 30);
}

// What the player has owned in each frame of the last seconds.
class RecentGoods {
 public:
  RecentGoods() {
    note();
    engine::Stage::get().timers.set(this, "note", engine::TimerPlan::every(0), [this](float) { note(); });
  }
  ~RecentGoods() { engine::Stage::get().timers.cancelAll(this); }

  std::string all() {
    note();
    std::string text;
    for (const State& state : states_) text += state.goods + '\n';
    return text;
  }

 private:
  struct State {
    std::string goods;
    int64_t until;
  };

  void note() {
    const int64_t now = engine::uptimeMillis();
    if (states_.empty() || states_.back().goods != goods()) states_.push_back({goods(), now});
    states_.back().until = now;
    while (states_.front().until < now - kUnsavedMillis) states_.pop_front();
  }

  std::deque<State> states_;
};

// Most moments are harmless, so every other kill comes right after something was won, bought or used.
void playUntilTheKill(Player& player, unsigned seed) {
  constexpr int kMostGestures = 200;
  Monkey monkey(player, seed);
  for (int left = 20 + Luck(seed).below(kMostGestures); left > 0; --left) monkey.gesture();
  if (seed % 2 == 0) return;
  const std::string before = stars() + goods();
  for (int left = kMostGestures; left > 0 && stars() + goods() == before; --left) monkey.gesture();
}

TEST(Kill, LosesNoStarAndNoGoodsButThoseOfTheLastSeconds) {
  Story story;
  story.play({.passed = 20, .diamonds = 500, .fruit = 20000, .neighbours = true}, [&](Player&) {
    story.remember("stars", stars());
    story.remember("goods", goods());
  });
  const unsigned kills = setting("MONKEY_KILLS", 3);
  for (unsigned life = 0; life <= kills; ++life) {
    SCOPED_TRACE("after " + std::to_string(life) + " kills");
    const unsigned seed = 1000 * setting("MONKEY_SEED", 1) + life;
    story.play({.atTitle = true, .neighbours = true, .seed = seed}, [&](Player& player) {
      player.waitUntil("the save is read", [] { return Logic::getInstance()->timeLoaded; });
      EXPECT_EQ(stars(), story.recall("stars"));
      EXPECT_THAT(story.recall("goods"), testing::HasSubstr(goods()));
      logIn(player);
      if (life == kills) return;

      RecentGoods recent;
      playUntilTheKill(player, seed);
      story.remember("stars", stars());
      story.remember("goods", recent.all());
      player.kill();
    });
  }
}

TEST(Kill, AtTheWinDialogKeepsTheFruitThatItShows) {
  Story story;
  story.play({.passed = 3, .fruit = 0}, [&](Player& player) {
    levels::enter(player, levels::mainLine(4));
    levels::win(player);
    player.waitFor<GameStateLayer>(levels::kUntilDialog);
    EXPECT_GT(Logic::getInstance()->getStageFruit(), 0);
    story.remember("all", stars() + goods());
    player.kill();
  });
  story.play([&](Player& player) {
    main_screen::enter(player);
    EXPECT_EQ(stars() + goods(), story.recall("all"));
  });
}

}  // namespace
