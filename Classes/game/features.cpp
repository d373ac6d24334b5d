// Rules that only some levels need: vines of roses, the koala's walk, the ladybugs' way, paths of rafts.

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"
#include "Classes/game/pieces/coala.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/lady_bug.h"
#include "Classes/game/pieces/roses.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"

using engine::Action;
using engine::Held;

namespace {

constexpr float kSecondsPerRose = 0.1f;
constexpr float kStemWitherSeconds = 0.4f;
constexpr float kKoalaStepSeconds = 0.25f;

float times(size_t count, float seconds) { return static_cast<float>(count) * seconds; }

// --- Vines

Action* pickRose(GameManage& board, Held<GameTile> rose) {
  return engine::call([&board, rose] {
    if (!board.isOnBoard(rose.get())) return;  // a vine may pass a cell twice
    Action* crush = engine::call([&board, rose] {
      board.crashTileFunc(rose.get(), CrashKind::match, "", Rose::kClear);
      board.removeTileFunc(rose.get(), "");
    });
    rose->getSprite()->run(crush, kCrushTag);
  });
}

Action* witherStem(Held<engine::Skeleton> stem) {
  return engine::sequence({engine::call([stem] { stem->play(0, "02", false); }),
                           engine::wait(kStemWitherSeconds),
                           engine::call([stem] { stem->removeFromParent(); })});
}

// --- The koala

Road* roadAt(const GameManage& board, Cell cell) {
  return dynamic_cast<Road*>(board.getGameTileOf("surface", cell));
}

struct Walk {
  std::vector<Cell> steps;
  bool reachesExit = false;  // with its last step
};

// As far as the road is free. Pieces that players could move are not in the way.
Walk planWalk(const GameManage& board, const Road* road) {
  Walk walk;
  std::set<Cell> passed{road->getPos()};
  while (road->nextDirection != kNoStep && !walk.reachesExit) {
    const Cell step = road->nextDirection;
    const Cell cell = road->getPos() + step;
    road = roadAt(board, cell);
    if (!road || !road->joins(step) || board.getGameTileOf("surfacecollect", cell) || board.getTopOf(cell))
      break;
    if (!passed.insert(cell).second) {  // it would walk for ever, and the board never settle
      engine::logAssertion("GameManage", "GameManage::checkCoala", __LINE__, "the road is a ring");
      return {};
    }
    const GameObject* object = board.getObjectOf(cell);
    walk.reachesExit = dynamic_cast<const CoalaEnd*>(object) != nullptr;
    if (object && !object->canTouch() && !walk.reachesExit) break;
    walk.steps.push_back(step);
  }
  return walk;
}

Action* koalaStep(const GameManage& board, Cell step) {
  return engine::moveBy(kKoalaStepSeconds, board.getPositionAt(step));
}

// The piece steps back while the koala steps onto its cell.
void showGivingWay(const GameManage& board, const GameObject& piece, Cell step, size_t stepsBefore) {
  for (engine::Node* node : {static_cast<engine::Node*>(piece.getSprite()), piece.paintNode()})
    if (node)
      node->run(
          engine::sequence({engine::wait(times(stepsBefore, kKoalaStepSeconds)), koalaStep(board, -step)}));
}

void showWalk(const GameManage& board, Held<Coala> koala, const std::vector<Cell>& steps) {
  std::vector<Action*> ofSprite, ofPaintNode;
  for (const Cell step : steps) {
    ofSprite.push_back(koalaStep(board, step));
    ofPaintNode.push_back(engine::call([koala, step] { koala->walk(step); }));
    ofPaintNode.push_back(koalaStep(board, step));
  }
  ofPaintNode.push_back(engine::call([koala] { koala->standby(); }));
  koala->getSprite()->run(engine::sequence(ofSprite));
  if (engine::Node* paint = koala->paintNode()) paint->run(engine::sequence(ofPaintNode));
}

Action* enterExit(GameManage& board, Held<Coala> koala, Cell exit) {
  return engine::call([&board, koala, exit] {
    if (!board.isOnBoard(koala.get())) return;
    board.shiftObjectTo(koala.get(), exit);
    if (CrashDelegate* delegate = board.getCrashDelegate())
      delegate->onMessage(BoardMessage::coalaAtExit, 0, 0, koala.get());
  });
}

// --- Ladybugs

bool canCrawl(const GameManage& board, const GameObject& ladybug, Cell step) {
  const GameObject* other = board.getObjectOf(ladybug.getPos() + step);
  return other && !dynamic_cast<const LadyBug*>(other) && board.getPromper()->canSlideWith(&ladybug, other);
}

bool hasWayUp(const GameManage& board, Cell cell) {
  const GameObject* above = board.getObjectOf(cell + kUp);
  return above && above->canTouch() && board.isLinkable(cell + kUp, cell);
}

}  // namespace

std::string GameManage::vineStemName(Cell to) {
  return "RoseVine:x=" + std::to_string(to.x) + ",y=" + std::to_string(to.y);
}

void GameManage::checkRoseVine() {
  const auto cleared = std::ranges::find_if(roseVines, [](const auto& vine) { return vine->isCleared(); });
  if (cleared == roseVines.end()) return;
  crashRoseVine(cleared->get());
  roseVines.erase(cleared);  // which frees its pieces
}

float GameManage::crashRoseVine(RoseVine* vine) {
  const std::vector<Cell>& cells = vine->getCells();
  engine::Node* layer = getLayer("top");
  const engine::Node* paintLayer = getPaintLayer("top");
  for (size_t i = 0; layer && i < cells.size(); ++i) {
    const auto inItsTurn = [&](Action* action) {
      layer->run(engine::sequence({engine::wait(times(i, kSecondsPerRose)), action}));
    };
    if (GameTile* rose = getTopOf(cells[i])) inItsTurn(pickRose(*this, rose));
    engine::Node* stem = paintLayer ? paintLayer->childByName(vineStemName(cells[i])) : nullptr;
    if (auto* skeleton = dynamic_cast<engine::Skeleton*>(stem)) inItsTurn(witherStem(skeleton));
  }
  // The pieces are free at once. Keep the board busy, or they would match and fall under their roses.
  const float untilRosesAreGone = times(cells.size(), kSecondsPerRose);
  run(engine::wait(untilRosesAreGone));
  return untilRosesAreGone + kStemWitherSeconds;
}

bool GameManage::checkCoala() {
  if (!coala) return false;
  auto* koala = dynamic_cast<Coala*>(coala.get());
  const Road* road = koala && isOnBoard(koala) ? roadAt(*this, koala->getPos()) : nullptr;
  if (!road) {
    engine::logAssertion("GameManage", "GameManage::checkCoala", __LINE__, "no koala on the road");
    return false;
  }
  const Walk walk = planWalk(*this, road);
  if (walk.steps.empty()) return false;

  // The model has it there at once, but for the step into the exit.
  size_t walkers = 1;
  for (size_t i = 0; i < walk.steps.size() - (walk.reachesExit ? 1 : 0); ++i) {
    const Cell next = koala->getPos() + walk.steps[i];
    if (GameObject* piece = getObjectOf(next)) {
      swapObject(koala, piece);
      bindCoveredPiece(*this, piece->getPos());  // the koala walks out from under honey
      showGivingWay(*this, *piece, walk.steps[i], i);
      ++walkers;
    } else {
      shiftObjectTo(koala, next);
    }
  }
  showWalk(*this, koala, walk.steps);

  // The time of a step for each one that moves. Over empty cells the koala is still walking when it is up.
  const float seconds = times(walkers, kKoalaStepSeconds);
  if (walk.reachesExit)
    run(engine::sequence(
        {engine::wait(seconds), enterExit(*this, koala, koala->getPos() + walk.steps.back())}));
  lockFor("checkCoala", seconds);
  return true;
}

// Up when it can. Else towards the nearest column in which it could, the left one of two.
Cell GameManage::getLadyBugOffset(GameObject* ladybug) const {
  if (!ladybug || !ladybug->canTouch()) return kNoStep;
  if (canCrawl(*this, *ladybug, kUp)) return kUp;
  for (int distance = 1; distance < getLayerSize().width - 1; ++distance)
    for (const Cell side : {kLeft, kRight})
      if (canCrawl(*this, *ladybug, side) && hasWayUp(*this, ladybug->getPos() + side * distance))
        return side;
  return kNoStep;
}

Action* GameManage::getPathConveyAction(const std::vector<Cell>& steps) const {
  std::vector<Action*> moves;
  for (const Cell step : steps) moves.push_back(engine::moveBy(DURATION_UNIT_MOVE, getPositionAt(step)));
  return engine::sequence(std::move(moves));
}

engine::ClippingNode* GameManage::createConveyClip(Cell a, Cell b) {
  engine::DrawNode* stencil = engine::DrawNode::create();
  for (const Cell cell : {a, b})
    if (const engine::Sprite* ground = getSpriteOf("conveyor", cell))
      stencil->rectangle(ground->box(), {0, 0, 0});
  return engine::ClippingNode::create(stencil);
}
