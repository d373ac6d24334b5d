/*
 * Puts an endless board on stage and stands in for the owner that a board needs. When a player
 * enters, it builds a refill and a board from its map, gives the board its piece generators and
 * itself as delegate, and then drives it from update(). Touches go to the board in the board's own
 * coordinates, and the board answers through the delegate calls, which play sounds and add
 * effects. When no move is left, the board is reshuffled or replaced after a pause.
 */
#include "host/board/board_scene.h"

#include <algorithm>
#include <memory>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "host/board/board_looks.h"
#include "host/board/refill.h"

namespace host {

namespace {

constexpr float kPauseWithoutMoves = 0.8f;  // for the player to see that there is none
constexpr float kShuffleSeconds = 0.6f;

constexpr int kHighestMatchSound = 8;
constexpr int kShuffleToolSound = 5;
constexpr int kRainbowSound = 5;
constexpr int kPairSound = 11;

}  // namespace

BoardPlayer* BoardPlayer::create(PlayableMap map, bool autoplay) {
  return engine::createWith<BoardPlayer>(std::move(map), autoplay);
}

bool BoardPlayer::init(PlayableMap map, bool autoplay) {
  if (!Layer::init()) return false;
  map_ = std::move(map);
  if (autoplay) autoplay_.emplace();
  addBackdrop(*this);
  setTouchEnabled(true);
  scheduleUpdate();
  return true;
}

// The base classes, and with them the children, go after this body, so the board may outlive this
// part of the object and must not call back into it.
BoardPlayer::~BoardPlayer() {
  if (board_) board_->setCrashDelegate(nullptr);
}

// Not in init(): a seed from the command line is in force only after the launch.
void BoardPlayer::onEnter() {
  Layer::onEnter();
  if (!board_) setUpBoard();
}

// Each board gets a Refill of its own, so the cells' lists start from the beginning. Both
// generators share it and keep it alive.
void BoardPlayer::setUpBoard() {
  if (board_) board_->removeFromParent();
  const auto refill = std::make_shared<Refill>(map_);
  board_ = GameManage::create(map_.file, refill->elements());
  // board_ is null from here on, which update() and the touch methods check. The next onEnter()
  // tries again.
  if (!board_) return engine::log(engine::LogLevel::error, "board", "cannot load " + map_.file);
  board_->setGenarateFunction([refill] { return refill->next(); });
  board_->setGenarateFunctionEx([refill](const FallParam& settings) { return refill->nextAt(settings); });
  board_->setCrashDelegate(this);
  fitInto(*board_, *this);
  addFrame(*board_);
  addChild(board_);
}

void BoardPlayer::update(float seconds) {
  if (!board_) return;
  board_->updateLogic(seconds);
  // After the board's own step, so that autoplay sees its newest state.
  if (autoplay_) autoplay_->step(*board_);
}

// --- Touches

engine::Vec2 BoardPlayer::onBoard(const engine::Touch& touch) const {
  return board_->convertToChessPos(touch.pointIn(*this));
}

bool BoardPlayer::onTouchBegan(const engine::Touch& touch) {
  if (!board_) return false;
  const engine::Vec2 position = onBoard(touch);
  // The board would round what lies just left of it or below it into its first cells.
  return position.x >= 0 && position.y >= 0 && board_->touchBegan(position);
}

void BoardPlayer::onTouchMoved(const engine::Touch& touch) {
  if (board_) board_->touchMove(onBoard(touch));
}

void BoardPlayer::onTouchEnded(const engine::Touch& touch) {
  if (board_) board_->touchEnd(onBoard(touch));
}

// --- What the board reports

void BoardPlayer::onShapeCrash(Shape shape, int) {
  if (shape != Shape::plain && shape != Shape::square) audio_create_effect(static_cast<int>(shape));
  // The first group of a move has sound 0, the second 1; from the ninth on it stays at 8, until
  // onMoveStep() sets the count back.
  audio_eliminate(std::min(groupsInMove_++, kHighestMatchSound));
}

void BoardPlayer::onCrash(CrashKind kind, GameTile* tile, const std::string&) {
  const TileType& type = tile->getTileType();
  if (!type.isFruit()) {
    audio_eliminate_ele(tile->getNormalType());
  } else if (type.variant() != fruit::kPlain) {
    audio_eliminate_effect(type.variantNumber() - 1);
  }
  if (type.layerName() != "object" && type.layerName() != "top") return;  // what lies there has shown the hit
  // Hits by a match or from a neighbour get the burst alone; other kinds get a flash as well.
  if (kind != CrashKind::match && kind != CrashKind::neighbour) addFlash(*board_, tile->getPos());
  addBurst(*board_, tile->getPos());
}

void BoardPlayer::onSwapEffectCrash(GameTile* first, GameTile* second) {
  const auto isRainbow = [](const GameTile* tile) { return tile && fruit::isRainbow(tile->getTileType()); };
  audio_eliminate_effect(isRainbow(first) || isRainbow(second) ? kRainbowSound : kPairSound);
}

void BoardPlayer::onNoMoves(bool deadEnd) {
  // The delay also takes the work out of the board's own call: setUpBoard() removes the very board
  // that is reporting.
  scheduleOnce("noMoves", kPauseWithoutMoves, [this, deadEnd] { deadEnd ? setUpBoard() : reshuffle(); });
}

void BoardPlayer::reshuffle() {
  audio_use_tool(kShuffleToolSound);
  board_->touchChess();
  board_->resortChess(true);
  for (GameObject* piece : board_->getAllObjects()) {
    if (!GameManage::isBaseFruit(piece) || !piece->canTouch()) continue;
    // Read after resortChess(), so each sprite slides to the cell that its piece has now.
    const engine::Vec2 home = board_->middleOf(piece->getPos());
    piece->getSprite()->run(engine::ease::sineInOut(engine::moveTo(kShuffleSeconds, home)));
  }
  // The board stays locked for as long as the sprites slide.
  scheduleOnce("shuffled", kShuffleSeconds, [this] { board_->unlock(); });
}

engine::Scene* createBoardScene(const BoardOptions& options) {
  const std::map<std::string, PlayableMap> maps = playableMaps();
  const auto found = maps.find(options.map);
  if (found == maps.end()) {
    std::string message = "there is no map \"" + options.map + "\". The levels have these:";
    for (const auto& [name, map] : maps) message += ' ' + name;
    engine::log(engine::LogLevel::error, "board", message);
    return nullptr;
  }
  engine::Scene* scene = engine::Scene::create();
  scene->addChild(BoardPlayer::create(found->second, options.autoplay));
  return scene;
}

}  // namespace host
