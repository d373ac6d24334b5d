/*
 * Builds and tears down the board and answers a few plain queries; constructor and destructor
 * stand here because the header only declares some of the classes that the board owns, and
 * destroying those needs their full definitions.
 */
#include "Classes/game/game_manage.h"

#include "Classes/game/fruit_factory.h"
#include "Classes/game/game_promper.h"
#include "Classes/game/pieces/platters.h"
#include "Classes/game/pieces/roses.h"
#include "Classes/game/processes/process_manager.h"
#include "Classes/splash/board_timings.h"

GameManage* GameManage::create(const std::string& mapFile, const std::vector<std::string>& elements) {
  return engine::createWith<GameManage>(mapFile, elements);
}

GameManage::GameManage()
    : factory(std::make_unique<FruitFactory>(this)),
      gameRecord(std::make_unique<GameRecord>()),
      processManager(std::make_unique<GProcessManager>()) {
  readBoardTimings();
}

GameManage::~GameManage() {
  // These may still ask the board as they go, so they go while all of it is there.
  processManager->clearProcess();
  roseVines.clear();
}

// Without a delegate no type counts as custom.
bool GameManage::isCustomType(const TileType& type) const {
  return crashDelegate && crashDelegate->isCustomType(type);
}

std::set<std::string> GameManage::convertSimplesToSet(const std::vector<std::string>& types) {
  std::set<std::string> plain;
  for (const std::string& type : types)
    if (fruit::isPlain(TileType(type))) plain.insert(type);
  return plain;
}

// Hands out a copy of the list, so a caller can keep iterating while the board changes its own.
std::vector<engine::Held<FruitPlatter>> GameManage::getFruitPlatters() const { return fruitPlatters; }
