// The play layer as the board's delegate: what it makes of the board's reports, and how it answers its
// questions.

#include "Classes/audio/audio.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/flowers.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/board_pieces.h"
#include "Classes/scene/play/butterflies.h"
#include "Classes/scene/play/crush_effects.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/juice_counter.h"
#include "Classes/scene/tutorial/ft_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/tutorial/ftui_manager.h"
#include "engine/files/file_source.h"
#include "engine/stage/actions.h"
#include "framework/names/items.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr char kHen[] = "obstacle_04_01";
constexpr char kMarshmallow[] = "obstacle_03_01";
constexpr char kLastOfJuice[] = "obstacle_17_01";
constexpr char kLastOfBasket[] = "obstacle_22_01";
constexpr char kButterfly[] = "obstacle_24_01";
// Only levels with a higher id count juice in onCollect.
constexpr int kLastMainLineId = 1999999;
constexpr int kHighestMatchSound = 8;

// What a tile is good for: some only give what a level may want.
TileType yieldOf(const GameTile& tile) {
  // The class decides here, not the type's name, so every stage of such a piece answers with what
  // it gives in the end.
  if (dynamic_cast<const Coconut*>(&tile)) return TileType(kCoconutJuice);
  if (dynamic_cast<const Drip*>(&tile)) return TileType(kWaterMark);
  if (dynamic_cast<const DragonFruit*>(&tile)) return TileType(kOpenDragonFruit);
  if (dynamic_cast<const Flowers*>(&tile)) return TileType(kMarshmallow);
  return tile.getTileType();
}

std::string iconFileOf(const std::string& type) {
  if (type == special_ele_typ) return "images/specialEffec.png";
  if (type == special_postions_typ) return special_postions_name;
  if (type == "obstacle_16_00") return special_pineApple_name;
  if (type == kHen) return "images/egg.png";
  // Any other type comes back unchanged. It is then no picture file as a rule, and getSpriteByType
  // turns to the board for a sprite.
  return type.starts_with("hide") ? "images/" + type + ".png" : type;
}

}  // namespace

// --- Crushes

void BaseGameLayer::onShapeCrash(Shape shape, int pieces) {
  // Counted before the sounds are chosen, so the pitch follows this crush too. From the eighth on,
  // the match sound stays at number 8.
  ++mComboCount;
  if (shape != Shape::plain && shape != Shape::square) audio_create_effect(static_cast<int>(shape));
  if (mComboCount > 0 || shape == Shape::plain) audio_eliminate(std::min(mComboCount, kHighestMatchSound));
  // A scale of 1 makes each piece worth 100 points, so three pieces add 300.
  const float each = getEffectScale(static_cast<int>(shape)) * 100;
  setScore(static_cast<int>(static_cast<float>(mScore) + static_cast<float>(pieces) * each));
}

void BaseGameLayer::onSwapEffectCrash(GameTile* first, GameTile* second) {
  // Only a swap of two fruits is a combination; a swap with anything else earns nothing here.
  if (!first || !second || !first->getTileType().isFruit() || !second->getTileType().isFruit()) return;
  const Combination combination(first->getTileType(), second->getTileType());
  setScore(mScore + combination.score);
  mEffects->showCombination(combination, *first, *second);
}

void BaseGameLayer::onCrash(CrashKind kind, GameTile* tile, const std::string&) {
  // Both clocks are reset even for a crush without a tile, since that too shows that the board is
  // busy.
  mRefusedTouchTime = logic().currentTime();
  mIdleTime = 0;
  if (!tile) return;
  const std::string type = tile->getNormalType();
  if (Logic::switchOfTask()) {
    const std::string name = getNameByFruitType(type);
    // Milk is left out because onCollect counts it; counting it here as well would double it.
    if (name != "milk" && name != "popsicles") logic().dailyTaskCout(1, 1, name);
  }
  // A hen can be hit many times, so the egg is handed to onCollect from here, before the hit
  // itself is scored.
  if (type == kHen) onCollect(tile, 1);  // each hit gives an egg

  const int points = getScoreByType(type);
  setScore(mScore + points);
  // The score always grows by the points; the floating number appears only in activity levels, and
  // not for a basket's last stage or for zero points.
  if (logic().getSceneJion() == SCENE_JION_ACTIVITY && type != kLastOfBasket && points > 0)
    mEffects->showPoints(convertTileToLayerPos(tile->getPos()), points);
  // A butterfly flies off instead of showing a crush effect.
  if (type == kButterfly) return mButterflies->release(*tile);
  mEffects->showCrush(kind, *tile);
}

void BaseGameLayer::onCollect(GameTile* tile, int) {
  if (!tile) return;
  const std::string type = tile->getNormalType();
  if (Logic::switchOfTask() && getNameByFruitType(type).find("milk") != std::string::npos)
    logic().dailyTaskCout(1, 1, "milk");
  // Only the last stage of the juice piece counts, so one piece adds one however many hits it
  // took.
  if (type == kLastOfJuice && mLevelInfo->getId() > kLastMainLineId) {
    ++mJuiceCounts;
    doCollectJuiceAction(*this, convertTileToLayerPos(tile->getPos()));
  }
  // Fruits and chestnuts share this counter, but only a chestnut gets its points here; other
  // pieces are scored in onCrash.
  if (tile->getTileType().isFruit() || type == kChestnut) ++mCreashCounts;
  if (type == kChestnut) setScore(mScore + getScoreByType(type));
}

// --- Butterflies

void BaseGameLayer::onMessage(BoardMessage message, int, int, GameTile* sender) {
  if (message != BoardMessage::flowerFull) return;
  // Done for every full flower report, whether or not the sender turns out to be a Flowers piece.
  board().touchChess();
  if (const auto* flower = dynamic_cast<Flowers*>(sender)) mButterflies->releaseFrom(*flower);
}

// Answers true only if butterflies were waiting, and by then they have been set off. The call
// therefore changes the board's state and is no mere question.
bool BaseGameLayer::checkOtherCrush() {
  if (!mButterflies->areWaiting()) return false;
  mButterflies->doButterflyCrash();
  return true;
}

// A tile is a good target if the level wants what it yields, or if it lies on a wanted puddle. The
// puddle counts only under a piece whose crash rule is enabled. A coconut, for example, is judged
// by its juice and not by its own type.
bool BaseGameLayer::isBestCrashDest(GameTile* tile) {
  if (!tile) return false;
  if (const auto* piece = dynamic_cast<GameObject*>(tile); piece && piece->isCrashRuleEnable()) {
    const auto* puddle = dynamic_cast<WaterMark*>(board().getGameTileOf("surfacecollect", piece->getPos()));
    if (puddle && board().isCustomType(puddle->getTileType())) return true;
  }
  return isCustomType(yieldOf(*tile));
}

// --- No move is left

void BaseGameLayer::onNoMoves(bool deadEnd) {
  // The board is held first, and each way on gives it back: a reshuffle unlocks it at its end, and
  // goOnWithoutMoves does so at once. Only a failed level leaves it held.
  holdBoard();
  if (!deadEnd) {
    playEffect(effectLayer(), 20, "spine/cpwb_export/cpwb", "cpwb", windowCentre());
    // The reshuffle starts 0.8 s into the announcement and may change the fruits' colours as well
    // as their places.
    run(sequence({wait(0.8f), call([this] { resetChess(true); })}));
    return;
  }
  if (isWon(mGameState)) return goOnWithoutMoves();
  EvtLayer::showtip("cannotmove");
  // The game state is read again after the 1.5 s, because a goal reached meanwhile turns the
  // failure into a win.
  scheduleOnce("cannotmoves", 1.5f,
               [this] { isWon(mGameState) ? goOnWithoutMoves() : showGameFailedLayer(); });
}

void BaseGameLayer::goOnWithoutMoves() {
  // Must come before the unlock, or the board could report again that no moves are left.
  board().setNeedsMoves(false);
  board().unlock();
}

void BaseGameLayer::resetChess(bool recolour) {
  audio_use_tool(Item::shuffle);
  holdBoard();
  board().touchChess();
  showReshuffle(board(), recolour);
}

// --- The board's other questions

// A step of the tutorial may allow only some cells.
bool BaseGameLayer::isObjectBeHandled(GameObject* piece) {
  if (!FTUEManager::getInstance()->isDoingFTUE()) return true;
  const FTLayer* overlay = FTUIManager::getInstance()->getCurrentFTLayer();
  if (!overlay) return true;
  const Vec2 cell{static_cast<float>(piece->getPosX()), static_cast<float>(piece->getPosY())};
  const auto& listed = overlay->step().touchMap;
  for (const auto& [permission, place] : listed)
    if (place.distanceTo(cell) < 0.2f) return permission == 1;
  // A cell that is not listed may be touched only if the step lists no cells at all.
  return listed.empty();
}

std::string BaseGameLayer::onCreateObject() { return mRefill.next(); }

// Once the goal is reached the cells keep what they have, so that the bonus finds plain fruits.
std::string BaseGameLayer::onCreateObjectEx(const FallParam& cell) {
  CreateObjParam& queue = mRefill.queueAt(cell);
  // After the win the cell's own queue is not asked, and the empty name leads to the general
  // refill below.
  const std::string type = isWon(mGameState) ? "" : queue.getObjName(cell.fallNum);
  return type.empty() ? onCreateObject() : type;
}

// --- Places and pictures

Vec2 BaseGameLayer::convertTileToLayerPos(Cell cell) const { return convertTileToLayerPos(cell, board()); }

Vec2 BaseGameLayer::convertTileToLayerPos(Cell cell, const GameManage& board) {
  // A board at (100, 200) with scale 0.8 puts a cell whose middle is (45, 45) at (136, 236).
  return board.position() + board.middleOf(cell) * board.scale();
}

Sprite* BaseGameLayer::getSpriteByType(const std::string& type) const {
  // A picture file wins over the board's own sprite, so a type with an icon of its own shows that
  // instead of the piece.
  const std::string file = iconFileOf(type);
  return files().exists(file) ? Sprite::create(file) : board().createSpriteByType(type);
}
