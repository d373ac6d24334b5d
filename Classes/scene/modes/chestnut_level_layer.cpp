/*
 * Runs a level in which a squirrel collects chestnuts, and decides what each refilled cell gets.
 * Both creation hooks end in refill(), which counts mCreashCounts down and either forces a
 * chestnut or draws until the result fits the limits. Collecting a chestnut while more are wanted
 * sets mChestnutIndex, the point of that countdown at which the next one may be forced. Where the
 * refill has queues, a numbered chestnut for which serve() returns false goes back to a queue of
 * its number.
 */
#include "Classes/scene/modes/chestnut_level_layer.h"

#include <algorithm>
#include <set>

#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/random_index.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/play/board_pieces.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr int kMostDraws = 100;

// The level of this mode is always of that class.
const SnackLevelInfo& chestnutsOf(const BaseLevelInfo& level) {
  return static_cast<const SnackLevelInfo&>(level);
}

}  // namespace

// The task's own count comes first, then the front of its list, then the level's figure. A task
// count below 1 is passed over.
int ChestnutLevelLayer::countOrder() const {
  const TaskTarget* task = getTaskTarget();
  if (task && task->counts >= 1) return task->counts;
  if (task && !task->targetCounts.empty()) return task->targetCounts.front();
  return chestnutsOf(*mLevelInfo).getTargetCounts();
}

void ChestnutLevelLayer::customerEnter() {
  addCustomer(windowSize().width / 2, 0.8f);
  run(sequence({wait(1), call([this] { doEnterAction(board(), TileType(kChestnut)); })}));
}

bool ChestnutLevelLayer::isCustomType(const TileType& type) { return type.name() == kChestnut; }

void ChestnutLevelLayer::onCollect(GameTile* tile, int amount) {
  const auto* chestnut = dynamic_cast<ChestnutObject*>(tile);
  for (int piece = 0; piece < amount; ++piece) {
    BaseGameLayer::onCollect(tile, amount);
    if (!chestnut || getLeftValue() < 1) continue;
    // refill() takes one off before it compares, so an index below the present count is still
    // ahead in the countdown. The max() keeps the range from being empty at 0.
    mChestnutIndex = static_cast<int>(randomIndexByShare(static_cast<size_t>(std::max(mCreashCounts, 1))));
    log(fillText("onCollect  ----   mChestnutIndex = %d     mCreashCounts = %d",
                 {mChestnutIndex, mCreashCounts}));
    if ((customer && serve(*tile)) || mRefill.queues().empty()) continue;
    if (chestnut->getNo() == 0) return;
    bringBack(chestnut->getNo());
  }
}

// At one of the cells that have its number.
void ChestnutLevelLayer::bringBack(int chestnutNo) {
  std::vector<CreateObjParam*> homes;
  for (auto& [cell, queue] : mRefill.queues())
    if (queue.chestnutNo == chestnutNo) homes.push_back(&queue);
  if (!homes.empty()) ++homes[randomIndexByShare(homes.size())]->chestnutsToDrop;
}

// --- The refill

std::string ChestnutLevelLayer::onCreateObject() {
  // Without queues any new piece may be a forced chestnut; the variant below decides that by the
  // cell.
  return refill(mRefill.queues().empty(), [this] { return BaseGameLayer::onCreateObject(); });
}

std::string ChestnutLevelLayer::onCreateObjectEx(const FallParam& cell) {
  return refill(cell.chestnutArray == 0, [this, &cell] { return BaseGameLayer::onCreateObjectEx(cell); });
}

std::string ChestnutLevelLayer::refill(bool mayForce, const std::function<std::string()>& draw) {
  mCreashCounts = std::max(mCreashCounts - 1, 0);
  const int onBoard = static_cast<int>(board().getObjectsOfType(TileType(kChestnut)).size());
  const int wanted = getLeftValue();
  // With mCreashCounts at 8 and an index of 5, the countdown gives 7, 6, 5, so the third piece is
  // due. Index 0 makes every piece due, and so does a countdown that has run out.
  const bool isDue = mCreashCounts == 0 || mChestnutIndex == 0 || mCreashCounts == mChestnutIndex;
  if (onBoard == 0 && wanted > 0 && mayForce && isDue) return kChestnut;

  const bool hasRoom = onBoard < std::min(chestnutsOf(*mLevelInfo).getFlushMax(), wanted);
  // With 2 wanted, a maximum of 3 and 2 on the board there is no room, so chestnuts are drawn
  // again. The limit on draws ends the loop if nothing else comes up.
  for (int draws = 0; draws < kMostDraws; ++draws) {
    const std::string type = draw();
    if (hasRoom || type != kChestnut) return type;
  }
  for (const std::string& type : mRefill.fallTypes())
    if (fruit::isPlain(TileType(type))) return type;
  return "";  // the board takes any fruit
}

bool ChestnutLevelLayer::isBestCrashDest(GameTile* tile) {
  if (!tile) return false;
  std::set<Cell> seen;  // portals may form a loop
  // Climbs the way pieces fall, past whatever can fall itself, to the first chestnut. A gap, a
  // fixed piece or a broken link ends the search, since nothing above it would come down.
  for (Cell cell = tile->getPos(); seen.insert(cell).second;) {
    const Cell above = board().getFrontPos(cell);
    if (!board().checkPosEft(above) || !board().isLinkable(cell, above)) return false;
    const auto* piece = dynamic_cast<GameObject*>(board().getElemFromTop(above));
    if (dynamic_cast<const ChestnutObject*>(piece)) return true;
    if (!piece || !piece->canFall()) return false;
    cell = above;
  }
  return false;
}
