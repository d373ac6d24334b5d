/*
 * Lets full trees throw their product onto fruits chosen by chance. handle settles all the targets
 * first and starts a delayed action on the board for each drop, so the board's tiles change only
 * as the drops land. Until then the chosen cells are remembered in sets, which keep later trees
 * off them.
 */
#include "Classes/game/processes/tree_process.h"

#include <set>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/fruit_tree_object.h"
#include "Classes/game/processes/placing.h"
#include "Classes/game/processes/topmost.h"
#include "Classes/game/random_index.h"
#include "Classes/splash/board_timings.h"
#include "engine/stage/actions.h"

namespace {

constexpr int kDropsPerTree = 3;
constexpr float kRestAfterFlight = 0.1f;

bool takesDrop(const GameManage& board, const GameObject* piece, const std::string& product) {
  const TileType& type = piece->getTileType();
  // Water needs a fruit with nothing yet in the layer beneath it. Other products need a plain,
  // touchable fruit of another type that is not a custom one.
  if (product == kWaterMark) return type.isFruit() && !board.getGameTileOf("surfacecollect", piece->getPos());
  return GameManage::isBaseFruit(piece) && piece->canTouch() && type.name() != product &&
         !board.isCustomType(type);
}

std::vector<Cell> freeTargets(const GameManage& board, const std::string& product,
                              const std::set<Cell>& taken) {
  std::vector<Cell> cells;
  for (const GameObject* piece : board.getAllObjects())
    if (takesDrop(board, piece, product) && !taken.contains(piece->getPos()))
      cells.push_back(piece->getPos());
  return cells;
}

}  // namespace

bool TreeProcess::isEnable() const { return anyTopmost<FruitTreeObject>(*board); }

bool TreeProcess::handle() {
  // Kept apart because water does not take the fruit's place: one cell may get both water and a
  // piece in the same turn.
  std::set<Cell> watered, replaced;
  for (const engine::Held<FruitTreeObject>& tree : allTopmost<FruitTreeObject>(*board)) {
    if (tree->getStatus() != tree->getMax()) continue;
    const std::string& product = tree->getFruitType();
    std::set<Cell>& taken = product == kWaterMark ? watered : replaced;
    std::vector<Cell> targets = freeTargets(*board, product, taken);
    if (targets.empty()) continue;

    // With five targets three are used, with two only two. takeAny also removes its pick, so a
    // tree never aims twice at one cell.
    for (int drop = 0; drop < kDropsPerTree && !targets.empty(); ++drop) {
      const Cell target = takeAny(targets, targets.size());
      taken.insert(target);
      produceFruit(tree.get(), product, target, DURATION_TREE);
    }
    tree->resetStatus();
    tree->freshTree();
  }
  if (watered.empty() && replaced.empty()) return false;
  audio_tree_fruit();
  board->lockFor("produceFruits", DURATION_TREE + kRestAfterFlight);
  return true;
}

void TreeProcess::produceFruit(GameTile* tree, const std::string& type, Cell dest, float duration) {
  const auto fly = [this, from = tree->getPos(), type, dest, duration] {
    board->produceEffectFunc(from, type, dest, duration);
  };
  const auto land = [this, type, dest] { replaceTile(*board, dest, type); };
  // Runs on the board, not on the tree, and the lambdas hold copies of the type and cells, so the
  // landing does not depend on the tree.
  board->run(engine::sequence({engine::call(fly), engine::wait(duration), engine::call(land)}));
}
