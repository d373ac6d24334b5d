/*
 * Checks that scrolling a list of a thousand people costs about as much per frame as one of ten.
 * For each entry of kLists the test calls scrollingFrame() with both sizes in turn; that fills the
 * logic with makePeople(), opens the dialog, finds its list with shownList() and drags it. The
 * people must be in place before the dialog opens. The result is a ratio, so the speed of the
 * machine largely cancels out.
 */
#include "Classes/scene/friends/hy_del_scene.h"
#include "Classes/scene/friends/hy_rank.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/tree/treeyq.h"
#include "bench/speed/meter.h"
#include "bench/speed/roads.h"
#include "engine/base/text_format.h"
#include "engine/widgets/scroll_view.h"
#include "logic/logic.h"
#include "tests/host/server/test_server.h"
#include "tests/story/main_screen.h"

namespace speed {
namespace {

constexpr int kLevel = 12;

// More than any server would send: they are put in by hand, as friends and into the level's rankings.
void makePeople(int count) {
  Logic& logic = *Logic::getInstance();
  LvRankRsp ranking;
  ranking.lv = kLevel;
  ranking.time = logic.getAutotime();
  ranking.rank.id = logic.player.getId();
  // Below all the entries, the lowest of which has 80010 among a thousand.
  ranking.rank.score = 1;
  // Cleared first, as a round of ten follows one of a thousand.
  logic.friends.playerMap.clear();
  for (int i = 0; i < count; ++i) {
    const auto person = engine::Held<PlayerInfo>::adopt(new PlayerInfo);
    person->setId(std::to_string(700000 + i));
    person->setName("Robin " + std::to_string(i));
    person->setStar(1 + i % 140);
    person->setToplv(1 + i % 48);
    logic.friends.playerMap[person->getId()] = person;
    LvRank& entry = ranking.entries.emplace_back();
    entry.id = person->getId();
    entry.name = person->getName();
    // Falls with i, from 90000 for the first, so the entries are in order of rank without sorting.
    entry.score = 90000 - 10 * i;
  }
  logic.friends.sort();
  logic.lvRanks[kLevel] = logic.lvRanksGlobe[kLevel] = ranking;
}

// The opener returns the dialog itself, which scrollingFrame() searches for the list and removes
// at the end.
struct List {
  const char* name;
  engine::Node* (*open)(Player& player, int people);
};

// The number of people goes unused here; it is there to fit List::open.
template <class Dialog>
engine::Node* open(Player& player, int) {
  return player.open(Dialog::create());
}

engine::Node* openFriendsOfLevel(Player& player, int) {
  return player.open(GameReadyLayer::create(kLevel, 0, 0));
}

engine::Node* openNationOfLevel(Player& player, int people) {
  engine::Node* dialog = openFriendsOfLevel(player, people);
  player.tap("btn_qgph");
  // 1.5 seconds for ten people, 51 for a thousand.
  player.wait(1 + 0.05f * static_cast<float>(people));  // its rows come one by one
  return dialog;
}

engine::Node* openTreeInvitations(Player& player, int) {
  engine::Node* dialog = player.open(Treeyq::create());
  // The test has the server refuse this command, so the event is sent by hand once the dialog is
  // there.
  Logic::getInstance()->dispatchEvent(Command::friendList, 0);
  return dialog;
}

// The other rankings are RankTables, as that of the stars is.
constexpr List kLists[] = {
    {"friends", open<HyScene>},
    {"friends to delete", open<HyDelScene>},
    {"friends to ask", open<EnegyHelp>},
    {"friends to invite", openTreeInvitations},
    {"ranks by stars", open<HyRank>},
    {"a level's ranks among friends", openFriendsOfLevel},
    {"a level's ranks in the nation", openNationOfLevel},
};

// Depth first, a node before its children. A hidden node rules out all below it, so a list on a
// closed tab is passed over. Null if none shows.
engine::ScrollView* shownList(engine::Node& node) {
  if (!node.isVisible()) return nullptr;
  if (auto* view = dynamic_cast<engine::ScrollView*>(&node)) return view;
  for (const engine::Held<engine::Node>& child : node.children())
    if (engine::ScrollView* view = shownList(*child)) return view;
  return nullptr;
}

// A finger drags the list forth and back. The mean counts, since only some of the frames bring a new row.
double scrollingFrame(Player& player, const List& list, int people) {
  makePeople(people);
  engine::Node* dialog = list.open(player, people);
  player.frame();
  engine::ScrollView* view = shownList(*dialog);
  if (!view) player.fail("there is no list");
  const bool isSideways = view->direction() == engine::ScrollView::Direction::horizontal;
  const engine::Vec2 start = Player::middleOf(view),
                     step = isSideways ? engine::Vec2{-10, 0} : engine::Vec2{0, 10};

  constexpr int kStrokes = 5, kSteps = 30;
  Times means;
  player.press(start);
  for (int stroke = 0; stroke < kStrokes; ++stroke) {
    const Times frames = framesOf([&] {
      // The factor climbs from 1 to 30 and falls back to 0, so the finger goes 300 units out and
      // ends each stroke where it began. Thus all strokes pass over the same stretch.
      for (int i = 1; i <= 2 * kSteps; ++i)
        player.moveTo(start + step * static_cast<float>(kSteps - std::abs(i - kSteps)));
    });
    means.push_back(sum(frames) / static_cast<double>(frames.size()));
  }
  // Ten rows may fit without scrolling, so only longer lists must move. This guards against a good
  // figure from a list that stood still.
  if (people > 10) {
    const engine::Vec2 before = view->inner()->position();
    player.moveTo(start + step * kSteps);
    if (view->inner()->position() == before) player.fail("the list does not follow the finger");
  }
  player.lift();
  dialog->removeFromParent();
  return median(means);
}

TEST(List, OfAThousandScrollsAsOneOfTen) {
  playTimed({.passed = kVeteran}, [](Player& player) {
    // Set before the main screen is entered, so that no answer replaces the people put in by hand.
    for (const int command : {Command::friendList, Command::levelRank})
      player.server().cause(host::TestServer::Trouble::refused, command);
    main_screen::enter(player);
    for (const List& list : kLists) {
      Times few, many;
      // The sizes take turns, so that a slow spell of the machine hits both, and the median of
      // three drops a single outlier.
      for (int turn = 0; turn < 3; ++turn) {
        few.push_back(scrollingFrame(player, list, 10));
        many.push_back(scrollingFrame(player, list, 1000));
      }
      report(list.name, median(many) / median(few), 2, "x",
             engine::fillText("%.3f ms, against %.3f ms", {median(many), median(few)}));
    }
  });
}

}  // namespace
}  // namespace speed
