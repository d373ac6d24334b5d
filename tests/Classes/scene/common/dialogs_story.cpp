/*
 * Opens every row of the shared dialog tables over the main screen and inside two levels, and
 * checks against the headers of the screens that no dialog class lacks a row. The two opening
 * stories fill the world first, then walk the rows through openEach, one dialog at a time. The
 * last test needs no player: it reads the source tree, relative to the working directory.
 */
#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "engine/files/file_source.h"
#include "logic/logic.h"
#include "tests/story/dialog_table.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/story.h"

namespace {

using dialog_table::Dialog;

void openEach(Player& player, const std::vector<Dialog>& dialogs) {
  constexpr int kUntilItHasFilledItself = 24;
  for (const Dialog& dialog : dialogs) {
    // Taken before the dialog opens, so that whatever this row adds can be told from the children
    // the scene had already.
    const std::vector<engine::Held<engine::Node>> before = player.scene()->children();
    dialog_table::show(player, dialog);
    player.frame(kUntilItHasFilledItself);
    dialog_table::closeAllBut(player, before);
  }
}

TEST(Dialogs, OpenOverTheMainScreen) {
  play(dialog_table::kStart, [](Player& player) {
    dialog_table::fillWorld(player);
    main_screen::enter(player);
    openEach(player, dialog_table::ofMainScreen());
  });
}

TEST(Dialogs, OpenInALevel) {
  play(dialog_table::kStart, [](Player& player) {
    dialog_table::fillWorld(player);
    openEach(player, dialog_table::ofMainLevel(&levels::enter(player, levels::mainLine(12))));
    openEach(player, dialog_table::ofSideLevel(&levels::enter(player, levels::sideLine(1, 1))));
  });
}

// The base of each class that a header of the screens declares.
std::map<std::string, std::string> basesOfScreens() {
  // The leading line break ties the match to the start of a line, so nested classes, which are
  // indented, and forward declarations, which have no base, are passed over.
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
  // Only the names are read here, so no level is needed. A name such as "A,b" counts for class A;
  // without a comma, find gives npos and substr keeps the whole name.
  for (const auto& table :
       {dialog_table::ofMainScreen(), dialog_table::ofMainLevel(nullptr), dialog_table::ofSideLevel(nullptr)})
    for (const Dialog& dialog : table) covered.insert(dialog.name.substr(0, dialog.name.find(',')));

  // The pair is copied because base climbs: with A below B and B below BaseDialog, A ends at
  // BaseDialog and needs a row. A class whose climb ends elsewhere is no dialog and passes.
  for (auto [name, base] : bases) {
    while (base != "BaseDialog" && bases.contains(base)) base = bases.at(base);
    EXPECT_TRUE(base != "BaseDialog" || covered.contains(name)) << name << " has no row in dialog_table.cpp";
  }
}

}  // namespace
