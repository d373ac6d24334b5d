#include <filesystem>
#include <regex>
#include <set>

#include "Classes/scene/common/evt_layer.h"
#include "bench/speed/dialog_table.h"
#include "bench/speed/meter.h"
#include "bench/speed/roads.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"

namespace speed {
namespace {

constexpr int kOpenings = 5;
constexpr int kFramesWatched = 24;  // some dialogs fill themselves only when the server has answered

// One for each frame; the first holds the making too. Whatever the dialog has put on the scene goes with it.
Times openAndClose(Player& player, const Dialog& dialog) {
  const std::vector<engine::Held<engine::Node>> before = player.scene()->children();
  const double making = timeOf([&] {
    engine::Node* node = dialog.make();
    if (!node) player.fail(dialog.name + " was not made");
    EvtLayer::addToScene(node, 1, 0);
  });
  Times frames = framesOf([&] { player.frame(kFramesWatched); });
  frames[0] += making;
  for (const engine::Held<engine::Node>& child : player.scene()->children()) {
    if (std::ranges::find(before, child) != before.end()) continue;
    child->setExitCallback(nullptr);
    child->removeFromParent();
  }
  player.frame();
  return frames;
}

// The figure is the dialog's longest frame, with the screen below it. The first round fills the caches. In
// each round all have their turn, so that none finds the processor warm from itself.
void measure(Player& player, const std::vector<Dialog>& dialogs) {
  std::vector<Times> longest(dialogs.size());
  for (int round = 0; round <= kOpenings; ++round)
    for (size_t i = 0; i < dialogs.size(); ++i)
      longest[i].push_back(std::ranges::max(openAndClose(player, dialogs[i])));
  for (size_t i = 0; i < dialogs.size(); ++i) {
    report(dialogs[i].name, median({longest[i].begin() + 1, longest[i].end()}), 8, "ms",
           engine::fillText("the first time %.0f", {longest[i].front()}));
  }
}

// Room is left for one friend more, or the dialog that adds one would not open. All are in every ranking,
// and ten have written. The bag is full.
void fillWorld(Player& player) {
  Logic& logic = *Logic::getInstance();
  for (int i = 1; i < logic.get_hy_limit(0); ++i) {
    host::Rival rival(player.server(), "Robin " + std::to_string(i), {.levels = 13, .score = 10000 + i});
    rival.befriend(logic.player.getId());
    rival.collectJuice(10 * i);
    rival.scoreInActivity(100 * i);
    rival.passSideLineMap(1, 1000 * i);
    if (i > 10) continue;
    rival.sendLife(logic.player.getId());
    rival.writeOnBoard(logic.player.getId(), "What a fine tree you have");
  }
  for (int item = Item::smallEnergyDrink; item <= Item::unlimitedEnergyCard; ++item)
    logic.addtool(item, 3, true, 0);
  logic.nt_friendlist();
  logic.nt_msglist();
  logic.nt_HdActivityConfig();
  logic.nt_getActivity();
  logic.nt_HdDataGet();
  logic.nt_FxDataGet();
  player.wait(0.5f);
  std::printf("  with %zu friends\n", logic.friends.playerMap.size());
}

const Start kStart = {.passed = kVeteran, .diamonds = 500, .fruit = 5000, .neighbours = true};

TEST(Dialogs, OverTheMainScreen) {
  playTimed(kStart, [](Player& player) {
    fillWorld(player);
    main_screen::enter(player);
    measure(player, dialogsOfMainScreen());
  });
}

TEST(Dialogs, OverALevel) {
  playTimed(kStart, [](Player& player) {
    fillWorld(player);
    Logic::getInstance()->nt_lvrank(12, 0);
    measure(player, dialogsOfMainLevel(&levels::enter(player, levels::mainLine(12))));
    measure(player, dialogsOfSideLevel(&levels::enter(player, levels::sideLine(1, 1))));
  });
}

// The base of each class that a header of the screens declares.
std::map<std::string, std::string> basesOfScreens() {
  const std::regex declaration(R"(\nclass (\w+)(?: final)? : public (\w+))");
  std::map<std::string, std::string> bases;
  for (const auto& file : std::filesystem::recursive_directory_iterator("Classes/scene")) {
    if (file.path().extension() != ".h") continue;
    const std::string text = engine::readFile(file.path()).value_or("");
    for (std::sregex_iterator at(text.begin(), text.end(), declaration), end; at != end; ++at)
      bases[at->str(1)] = at->str(2);
  }
  return bases;
}

TEST(Dialogs, AreAllInTheTable) {
  std::set<std::string> covered;
  const std::map<std::string, std::string> bases = basesOfScreens();
  for (const auto& [name, base] : bases) covered.insert(base);  // by the classes below them
  for (const auto& table : {dialogsOfMainScreen(), dialogsOfMainLevel(nullptr), dialogsOfSideLevel(nullptr)})
    for (const Dialog& dialog : table) covered.insert(dialog.name.substr(0, dialog.name.find(',')));

  for (auto [name, base] : bases) {
    while (base != "BaseDialog" && bases.contains(base)) base = bases.at(base);
    EXPECT_TRUE(base != "BaseDialog" || covered.contains(name)) << name << " has no row in dialog_table.cpp";
  }
}

}  // namespace
}  // namespace speed
