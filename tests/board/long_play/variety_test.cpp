// The long play reaches only what the shipped maps hold, so they must hold everything.
#include <gmock/gmock.h>

#include <set>
#include <typeindex>

#include "Classes/game/processes/process_manager.h"
#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/stage/stage.h"
#include "tests/board/long_play/shipped_maps.h"

namespace {

// Loads each map in turn and shows its board to visit, which must not keep it past the restart.
// ASSERT_TRUE returns from here, so the function has to be void, and a map that fails to load ends
// the walk.
template <class Visit>
void forEachBoard(Visit visit) {
  engine::setLogLevel(engine::LogLevel::silent);
  for (const ShippedMap& map : shippedMaps()) {
    GameManage* board = map.createBoard();
    ASSERT_TRUE(board) << map.file;
    visit(*board);
    engine::Stage::restart();
  }
  engine::setLogLevel(engine::LogLevel::debug);
}

TEST(VarietyTest, ALevelUsesEachMap) {
  std::set<std::string> used;
  for (const ShippedMap& map : shippedMaps()) used.insert(map.file);
  // Maps name their files from the assets folder, while the listing gives bare names, so the
  // folder is put in front.
  for (const std::string folder : {"TileMap/", "activity/TileMap/"})
    for (const std::string& file : engine::listFolder("assets/" + folder))
      EXPECT_TRUE(!file.ends_with(".tmx") || used.contains(folder + file)) << folder << file;
}

TEST(VarietyTest, EachClassOfPieceAndEachProcessIsOnAMap) {
  std::set<std::type_index> pieces, processes;
  std::map<std::type_index, std::string> playable;  // with a type name of each
  forEachBoard([&](GameManage& board) {
    for (const char* layer : {"conveyor", "surface", "surfacecollect", "object", "top"})
      for (const GameTile* tile : *board.getGameTileList(layer)) pieces.insert(typeid(*tile));

    GProcessManager manager;
    addLevelProcesses(manager, &board);
    for (const GameProcess* process = manager.startProcess(); process; process = manager.nextProcess())
      processes.insert(typeid(*process));

    // Only the first board is also used to try out the types: a tile of each that can be inserted
    // is put on it. That comes after its own pieces were noted, so the inserted ones do not pass
    // as found.
    if (!playable.empty()) return;
    const auto file = engine::readMapFile(shippedMaps().front().file);
    for (const auto& [gid, properties] : file->tileProperties)
      if (const GameTile* tile = board.insertGameTile({0, 0}, board.getTypeByGid(gid)))
        playable.emplace(typeid(*tile), tile->getType());
  });

  EXPECT_EQ(processes.size(), 9u);
  // Without this an empty playable would let the loop below pass with nothing checked.
  EXPECT_GT(playable.size(), 40u);
  for (const auto& [pieceClass, type] : playable)
    EXPECT_TRUE(pieces.contains(pieceClass)) << "no map has " << type;
}

}  // namespace
