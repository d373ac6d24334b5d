/*
 * Plays one board after another by touches and frames. A move goes from findSwap through perform,
 * which turns it into touches, to waitForTurn, which runs frames until the board takes touches
 * again or is over. The board's callbacks set over_ and needsReshuffle_, and the loops read them
 * between frames. The choices made here come from one generator, so one call more or less changes
 * the rest of the game that a seed gives.
 */
#include "tests/board/long_play/random_player.h"

#include "Classes/audio/audio.h"
#include "Classes/audio/audio_ext.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/stage/stage.h"

namespace {

constexpr float kFrame = 1.0f / 60;
constexpr int kFramesOfAPause = 8 * 60;
constexpr int kMostFramesOfAMove = 5 * 60 * 60;
constexpr int kMovesOnOneBoard = 100;  // by then its obstacles are gone
constexpr int kMostStartsForAMove = 10;

bool isComplaint(const engine::LogLine& line) { return line.tag == "assert" || line.tag == "tilemap"; }

}  // namespace

RandomPlayer::RandomPlayer(const ShippedMap& map, unsigned seed) : map_(map), choices_(seed) {
  // Three generators feed a game: choices_ for the player, and these two for the code that draws
  // from them. diagonalTurn is static and would carry over from the game before.
  std::srand(seed);
  engine::seedRandom(seed);
  GameChessLayer::diagonalTurn = 0;
  audio_sound_enable(false);
  engine::setLogLevel(engine::LogLevel::error);
  // The sink just keeps the text, and frame() throws it after the stage's step. It holds this, so
  // the destructor must replace it.
  engine::setLogSink([this](const engine::LogLine& line) {
    if (complaint_.empty() && isComplaint(line)) complaint_ = line.text;
  });

  engine::Stage& stage = engine::Stage::restart();
  stage.scenes.run(engine::Scene::create());
  stage.frame(kFrame);
  // The timer belongs to the scene, which stays while boards come and go, so it looks board_ up at
  // every tick.
  stage.scenes.top()->schedule("rules", engine::TimerPlan::every(0), [this](float seconds) {
    if (board_) board_->updateLogic(seconds);
  });
}

RandomPlayer::~RandomPlayer() {
  losses_ = {};
  board_ = nullptr;
  engine::Stage::restart();
  AudioExtManager::getInstance()->stopAllEffect();  // what it remembers goes by the wall clock
  audio_sound_enable(true);
  engine::setLogSink({});
  engine::setLogLevel(engine::LogLevel::debug);
}

void RandomPlayer::frame() {
  engine::Stage::get().frame(kFrame);
  if (!complaint_.empty()) throw BoardFault("the log says: " + complaint_);
  if (board_) losses_.look(*board_);
}

void RandomPlayer::makeMove() {
  // over_ starts as true, which keeps this from asking a board that does not exist yet.
  if (!over_ && board_->getMoveCount() >= kMovesOnOneBoard) quitBoard();
  for (int starts = 0; over_; ++starts) {
    if (starts == kMostStartsForAMove) throw BoardFault("the map is over before the first move");
    startBoard();
  }
  if (oneIn(50)) pause();

  // Taken before the refused swap, so that one which counted after all shows up too: from 7 the
  // count would reach 9, not 8.
  const int movesBefore = board_->getMoveCount();
  if (const std::optional<Swap> refused = oneIn(10) ? findSwap(false) : std::nullopt) {
    play(*refused);
    if (over_) return;
  }
  const std::optional<Swap> swap = findSwap(true);
  if (!swap) throw BoardFault("the board waits for a move, but has none");
  const bool meddled = play(*swap);
  if (!meddled && board_->getMoveCount() != movesBefore + 1)
    throw BoardFault("a legal swap did not count as one move");
}

bool RandomPlayer::play(Swap swap) {
  perform(swap);
  const bool meddles = oneIn(8);
  if (meddles) meddle(swap);
  waitForTurn();
  return meddles;
}

// Half of the time it is one of the two pieces, while they are on their way.
void RandomPlayer::meddle(Swap swap) {
  const bool early = oneIn(2);
  // Early means 0 to 7 frames after the swap, otherwise 0 to 89. These frames can end the game or
  // ask for a reshuffle, hence the two flags in the test below.
  for (auto frames = choices_() % (early ? 8 : 90); frames > 0; --frames) frame();
  const auto [width, height] = board_->getLayerSize();
  const Cell anywhere = board_->tag2Pos(static_cast<int>(choices_() % static_cast<unsigned>(width * height)));
  GameObject* piece = board_->getObjectOf(!early ? anywhere : oneIn(2) ? swap.from : swap.to);
  if (!piece || !piece->getTileType().isFruit() || over_ || needsReshuffle_) return;
  board_->touchChess();
  const bool isCovered = board_->getTopOf(piece->getPos()) != nullptr;
  if (oneIn(2)) {
    board_->crashFromTop(piece, DURATION_CRASH, CrashKind::effect, "", "");
    // The board waits for pieces, not for a cover that breaks alone: that it does end is checked afterwards.
    for (float left = DURATION_CRASH; isCovered && left > -2 * kFrame; left -= kFrame) frame();
  } else if (!isCovered) {
    board_->removeTile(piece, true);
  }
}

void RandomPlayer::pause() {
  for (int i = 0; i < kFramesOfAPause; ++i) frame();
  checkBoardAtRest(*board_);
  checkNothingMoves(*board_);
  // The map's own decorations count as loose nodes too, so only a rise above the number at the
  // start is a fault.
  if (countLooseNodes(*board_) > looseNodesAtStart_) throw BoardFault("an effect stays for good");
}

void RandomPlayer::startBoard() {
  // Forget the old tiles first, or they would seem lost once the new board is looked at.
  losses_ = {};
  if (board_) board_->removeFromParent();
  board_ = map_.createBoard();
  if (!board_) throw BoardFault("the map can't be loaded");
  board_->setCrashDelegate(this);
  engine::Stage::get().scenes.top()->addChild(board_.get());
  looseNodesAtStart_ = countLooseNodes(*board_);
  over_ = needsReshuffle_ = false;
  losses_.look(*board_);
  waitForTurn();
}

// Players leave at any time, so this one does it in the middle of a move.
void RandomPlayer::quitBoard() {
  pause();
  if (const std::optional<Swap> swap = findSwap(true)) perform(*swap);
  for (auto frames = choices_() % 90; frames > 0; --frames) frame();
  over_ = true;
}

std::optional<RandomPlayer::Swap> RandomPlayer::findSwap(bool legal) {
  std::vector<Swap> swaps;
  for (GameObject* piece : board_->getAllObjects())
    for (Cell step : {kUp, kDown, kLeft, kRight})
      if (board_->canTouchSlideBy(piece, step)) swaps.push_back({piece->getPos(), piece->getPos() + step});
  for (; !swaps.empty(); swaps.pop_back()) {
    // The drawn swap goes to the back, where pop_back drops it if it does not fit, so none is
    // tried twice and the loop ends.
    std::swap(swaps[choices_() % swaps.size()], swaps.back());
    const Swap swap = swaps.back();
    if (board_->isSwapAble(board_->getObjectOf(swap.from), board_->getObjectOf(swap.to)) == legal)
      return swap;
  }
  return std::nullopt;
}

// A touch makes the rules look at the board once more, and only then does the finger count.
void RandomPlayer::touch(Cell cell) {
  if (!board_->touchBegan(middleOf(cell))) throw BoardFault("a touch was refused");
  for (int frames = 0; !board_->isTouchAble(); ++frames) {
    if (frames == 60) throw BoardFault("a touch has set something off");
    frame();
  }
}

void RandomPlayer::perform(Swap swap) {
  touch(swap.from);
  // One time in four it is two taps, with the finger lifted on the first cell; otherwise it is a
  // drag. The last touchEnd serves both.
  if (oneIn(4)) {
    board_->touchEnd(middleOf(swap.from));
    touch(swap.to);
  } else {
    board_->touchMove(middleOf(swap.to));
  }
  board_->touchEnd(middleOf(swap.to));
}

void RandomPlayer::waitForTurn() {
  for (int frames = 0; frames < kMostFramesOfAMove; ++frames) {
    frame();
    if (over_) return;
    if (needsReshuffle_) reshuffle();
    if (board_->isTouchAble()) return checkBoardAtRest(*board_);
  }
  throw BoardFault("the move does not end");
}

void RandomPlayer::reshuffle() {
  // Cleared first, so that a new report during the frames below is kept.
  needsReshuffle_ = false;
  board_->touchChess();
  board_->resortChess(true);
  for (GameObject* piece : board_->getAllObjects())
    if (GameManage::isBaseFruit(piece) && piece->canTouch())
      board_->moveSpriteTo(piece->getSprite(), piece->getPos(), 0.5f, nullptr);
  // One second, twice what the moves take, before the board is unlocked.
  for (int i = 0; i < 60; ++i) frame();
  board_->unlock();
}

void RandomPlayer::onMessage(BoardMessage message, int, int, GameTile* sender) {
  if (message == BoardMessage::coalaAtExit) over_ = true;
  if (message == BoardMessage::ladybugAtTop) losses_.heardCollected(sender);
}
