/*
 * Plays a level over several boards, the pages, laid out side by side or one above the other and
 * moved together like a strip. The front of mPages is the page in play; the others wait, locked.
 * The preview pans from the last page back to the first, and then the koala enters. When it
 * reaches the exit, onMessage() marks a change as due, and onUpdate() carries it out: on to the
 * next page, or to the win on the last. mChange keeps a second change from starting while one is
 * under way.
 */
#include "Classes/scene/modes/path_level_layer.h"

#include <ranges>

#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/coala.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/game/processes/placing.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/customer_path.h"
#include "Classes/scene/play/board_border.h"
#include "Classes/scene/play/level_layout.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr char kKoala[] = "obstacle_20_01";
constexpr float kPageHeightShare = 720.f / 1136;  // of the window
constexpr float kPreviewSeconds = 1.5f;           // for each page
constexpr float kPanSeconds = 1.2f;

// Where the koala enters. Without such a tile coalaComein() brings in no new one.
std::optional<Cell> roadStartOf(const GameManage& page) {
  for (const Held<Road>& road : page.getGameTileList("surface")->all<Road>())
    if (road->getTileType().variant() == "01") return road->getPos();
  return std::nullopt;
}

Action* vanishing(float seconds) { return together({scaleTo(seconds, 0), fadeOut(seconds)}); }

}  // namespace

PathLevelLayer::PathLevelLayer() = default;
PathLevelLayer::~PathLevelLayer() = default;

std::vector<Skeleton*> PathLevelLayer::animals() const { return {mCustomer->getSkeleton()}; }

Coala* PathLevelLayer::koala() const { return dynamic_cast<Coala*>(board().getCoala()); }

int PathLevelLayer::getLeftValue() { return mCustomer->getPathCount(); }

// Favours a piece that can be matched where a rock still lies on the road.
bool PathLevelLayer::isBestCrashDest(GameTile* tile) {
  const auto* piece = dynamic_cast<GameObject*>(tile);
  return piece && piece->isCrashRuleEnable() &&
         dynamic_cast<Road*>(board().getGameTileOf("surface", piece->getPos())) &&
         dynamic_cast<RoadRock*>(board().getGameTileOf("surfacecollect", piece->getPos()));
}

// --- The pages

void PathLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  ModeLayer::initLevelMode(level);
  addLivingScenery("spine/gk_export/gk02", windowCentre());
  // It stays hidden during the preview; coalaComein() shows it.
  if (koala() && koala()->paintNode()) koala()->paintNode()->setVisible(false);

  mPages.push_back(mGameManage);
  // The first map is skipped, as its board is the one pushed above.
  for (const std::string& map : level->mapPathVec | std::views::drop(1)) {
    GameManage* page = createBoard(map);
    if (!page) {
      log(LogLevel::error, "PathLevelLayer", "the page " + map + " is left out");
      continue;
    }
    board().parent()->addChild(page, 1);
    mPages.emplace_back(page);
  }
  layOutPages();

  mCustomer = CustomerPath::create(level);
  // Counts the pages that were made, not the maps, since some may have been left out.
  mCustomer->setPathCount(static_cast<int>(mPages.size()));
  mCustomer->setPosition(455, fromTop(940));
  mCustomer->setExitFlag(false);
  mCustomer->startMove();
  addChild(mCustomer, Guest::kZ);
  setTargetValue(getLeftValue());
}

bool PathLevelLayer::getMapDiretion(const GameManage& page) {
  const auto exits = page.getGameTileList("object")->all<CoalaEnd>();
  const Cell exit = exits.empty() ? Cell{} : exits.front()->getPos();
  const int right = page.getLayerSize().width - 1;
  const int top = page.getLayerSize().height - 1;
  // Tells on which side of the diagonal from the top left to the bottom right the exit lies. On a
  // 9 by 9 board both edges are 8: an exit at (8, 4) gives 32 > 0, so the next page lies to the
  // right; one at (1, 2) gives 16 > 56, which is false, so it lies below.
  return exit.y * right > top * (right - exit.x);
}

// So that the last one shows.
void PathLevelLayer::layOutPages() {
  const Size window = windowSize();
  Vec2 offset;
  for (const Held<GameManage>& page : mPages | std::views::reverse) {
    if (page != mPages.back())
      offset = offset +
               (getMapDiretion(*page) ? Vec2{-window.width, 0} : Vec2{0, window.height * kPageHeightShare});
    page->setPosition(getChessPosition(*page));
    // The border is made while the page is at its playing place, before the offset is added.
    initBorder(*page);
    page->setPosition(page->position() + offset);
    page->lock();
  }
}

void PathLevelLayer::customerEnter() {
  mCustomer->showTargets();
  showMaps();
}

// A board that moves takes no touches.
void PathLevelLayer::showMaps() {
  // With one page there is nothing to preview.
  if (mPages.size() < 2) return coalaComein();
  std::vector<Vec2> legs;
  Vec2 travelled;
  for (const Held<GameManage>& page : mPages | std::views::reverse | std::views::drop(1)) {
    // All pages move together, so what was travelled before is taken off. With offsets of -640 and
    // -1280 both legs come to 640.
    legs.push_back(getChessPosition(*page) - page->position() - travelled);
    travelled = travelled + legs.back();
  }
  for (const Held<GameManage>& page : mPages) {
    std::vector<Action*> pan;
    for (const Vec2 leg : legs) pan.push_back(moveBy(kPreviewSeconds, leg));
    // Just the first page ends with this, so the koala enters once, when that page is in place.
    if (page == mPages.front()) pan.push_back(call([this] { coalaComein(); }));
    page->run(sequence(pan));
  }
}

// --- The koala

void PathLevelLayer::coalaComein() {
  if (Coala* present = koala()) {
    if (present->paintNode()) present->paintNode()->setVisible(true);
    return present->comein();
  }
  const std::optional<Cell> start = roadStartOf(board());
  if (!start) return;

  const auto enter = [this, cell = *start] {
    replaceTile(board(), cell, kKoala);
    auto* entered = dynamic_cast<Coala*>(board().getObjectOf(cell));
    // No koala came of it, so the board is unlocked here, as nobody's entry will follow.
    if (!entered) return board().unlock();
    board().setCoala(entered);
    entered->comein();
  };
  const GameObject* inTheWay = board().getObjectOf(*start);
  // What lies on the start gets 0.18 seconds to vanish before its tile is replaced.
  const float seconds = inTheWay ? 0.18f : 0;
  if (inTheWay) inTheWay->getSprite()->run(vanishing(seconds));
  board().run(
      sequence({wait(seconds), call(enter)}));  // as the board's own action, so that nothing moves meanwhile
}

void PathLevelLayer::updateStep() {
  if (mWon) return;
  mCustomer->updateStep(getSteps());
  // Remembers the last step, so standby() comes just when moves are back after none were left:
  // from 0 to 5 it is called, from 5 to 4 it is not.
  const bool wasLost = std::exchange(mLost, getSteps() <= 0);
  if (!koala()) return;
  if (mLost) return koala()->lose();
  if (wasLost) koala()->standby();
}

void PathLevelLayer::onMessage(BoardMessage message, int first, int second, GameTile* sender) {
  ModeLayer::onMessage(message, first, second, sender);
  if (message != BoardMessage::coalaAtExit) return;
  // Pages are popped as they are finished, so one left means that this is the last.
  if (mPages.size() == 1) {
    if (!setWillWin()) return;
    mWon = true;
    if (sender) showGoalUnder(*sender);
  }
  // Merely noted here; the page is left when onUpdate() next runs.
  mChange = Change::due;
}

// The koala has taken the place of the tile that showed it.
void PathLevelLayer::showGoalUnder(const GameTile& arrived) {
  const Node* body = arrived.paintNode();
  if (!body) return;
  Skeleton* goal = createSkeleton("spine/ljzd_Export/ljzd", body->position() + Vec2{0, -45});
  goal->setAnchor({0.5f, 0});
  goal->play(0, "loop02", true);
  board().getPaintLayer("object")->addChild(goal, body->z() - 1);
}

// --- From page to page

void PathLevelLayer::onUpdate() {
  updateEliminate();
  if (mChange == Change::none) return ModeLayer::onUpdate();
  // While a change is under way neither branch applies, and the base update waits too.
  if (mChange == Change::due) leavePage();
}

void PathLevelLayer::leavePage() {
  mChange = Change::underWay;
  if (!mWon) holdBoard();  // a move on this page would be thrown away
  if (koala() && koala()->paintNode()) koala()->paintNode()->run(sequence({wait(0.2f), vanishing(0.3f)}));
  // The koala's wait of 0.2 and its vanishing of 0.3 are over by then.
  run(sequence({wait(0.5f), call([this] {
                  if (!mWon) return changeNextMap();
                  // Lets the base update run again, now that the level is won.
                  mChange = Change::none;
                  mCustomer->setWinFlag(true);
                  mCustomer->playWin();
                  showPassAnimation();
                })}));
}

void PathLevelLayer::changeNextMap() {
  // The page being left is still in the list, hence one less.
  mCustomer->setPathCount(static_cast<int>(mPages.size()) - 1);
  // The way that brings the next page to its playing place. All pages take it, so those further on
  // keep their distance.
  const Vec2 way = getChessPosition(*mPages[1]) - mPages[1]->position();
  for (const Held<GameManage>& page : mPages)
    page->run(sequence(
        {moveBy(kPanSeconds, way), page == mPages.front() ? call([this] { playNextPage(); }) : nullptr}));
}

void PathLevelLayer::playNextPage() {
  // The old page is detached while it is still in mPages. Only then does playOn() make the new
  // front the board, which coalaComein() and holdBoardFor() work on.
  board().setCrashDelegate(nullptr);
  board().removeFromParent();
  mPages.pop_front();
  playOn(mPages.front().get());
  coalaComein();
  holdBoardFor(0.5f);
  // Cleared last, so that onUpdate() resumes with the new page already in play.
  mChange = Change::none;
}
