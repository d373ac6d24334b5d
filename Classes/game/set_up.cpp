// What a level's map says beyond its tiles: marks, platters, vines, the road, and the first colours.

#include <algorithm>
#include <iterator>

#include "Classes/ext/timeline_player.h"
#include "Classes/game/fruit_factory.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"
#include "Classes/game/pieces/coala.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/landing.h"
#include "Classes/game/pieces/roses.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/game/processes/process_manager.h"
#include "Classes/game/random_index.h"
#include "Classes/game/skeletons.h"
#include "Classes/splash/map_objects.h"
#include "engine/base/log.h"
#include "engine/draw/texture.h"

using engine::Held;
using engine::valueAt;
using engine::ValueMap;
using engine::Vec2;

namespace {

constexpr char kBasketMark[] = "mark_02_01";
constexpr char kPortalEntryMark[] = "mark_01_01";
constexpr char kPortalExitMark[] = "mark_01_02";
constexpr int kPortalZ = 10;

constexpr char kRoseBud[] = "top_06_01";
// A negative z puts the stems behind siblings whose z is 0.
constexpr int kBehindRoses = -1;

constexpr char kRoadStart[] = "01";
constexpr char kRoadEnd[] = "02";

// Two monster pictures are drawn without smoothing. One that fails to load is skipped.
void preloadPieceLooks() {
  for (const char* landing : {kUsualLanding, kDropLanding})
    TimelinePlayer::getInstance()->addTimeline(landing, true);
  for (const char* picture : {"spine/tsys/niguai2.png", "spine/tsys/niguai1_daiji.png"})
    if (engine::Texture* texture = engine::TextureCache::get().load(picture)) texture->setSmooth(false);
}

// --- Marks

void showPortal(GameManage& board, Cell cell, Cell side, const char* animation) {
  // Stands a third of a cell away from the middle, towards the given side, and its animation
  // loops.
  engine::Skeleton* portal =
      createSkeleton("spine/CSM/CSM", board.middleOf(cell) + board.getPositionAt(side) / 3);
  board.addChild(portal, kPortalZ);
  portal->play(0, animation, true);
}

// --- Platters

// The map draws a platter as a rectangle with a corner on each of its parts. The lower left one is the main
// part, and the rectangle counts as that cell's object. Null for every other cell.
template <class Whole, class Part>
Held<Whole> platterAt(GameManage& board, std::string_view layer, Cell cell) {
  const ValueMap& rectangle = board.getPropertiesOf(layer, cell);
  if (rectangle.empty()) return nullptr;
  const auto platter = Held<Whole>::adopt(new Whole(rectangle));
  platter->manager = &board;

  const Vec2 low = placeOf(rectangle);
  const Vec2 high = low + Vec2{valueAt(rectangle, "width").asFloat(), valueAt(rectangle, "height").asFloat()};
  // The lower left corner goes first, so its part heads the list. In a rectangle one cell wide two
  // corners meet the same part, which is then counted once.
  for (const Vec2 corner : {low, Vec2{high.x, low.y}, high, Vec2{low.x, high.y}}) {
    auto* part = dynamic_cast<Part*>(board.getGameTileOf(layer, board.postion2Pos(corner)));
    if (!part || std::count(platter->parts.begin(), platter->parts.end(), part) > 0) continue;
    platter->parts.emplace_back(part);
    if (corner == low) part->isMain = true;
  }
  return platter;
}

// --- Vines

// Teng: a vine. Null for a step that does not lead to a neighbour.
const char* stemPictureFor(Cell step) {
  // The sign of a step doesn't matter, as a stem looks the same from both ends: {1, 1} and {-1,
  // -1} both give teng3, {1, -1} and {-1, 1} give teng4.
  if (std::ranges::count(kEightNeighbours, step) == 0) return nullptr;
  if (step.y == 0) return "teng1";
  if (step.x == 0) return "teng2";
  return step.x == step.y ? "teng3" : "teng4";
}

void growStem(GameManage& board, Cell from, Cell to, std::string name) {
  // A stem from {2, 3} to {3, 4} unlinks {3, 3} from {2, 4}, the two cells on the other diagonal.
  // That is done before the paint layer is looked up, so the block holds even where no stem can be
  // drawn.
  const Cell step = to - from;
  const char* picture = stemPictureFor(step);
  if (!picture) return;
  // Nothing slides diagonally through a stem.
  if (step.x != 0 && step.y != 0) board.insertUnlink({to.x, from.y}, {from.x, to.y});

  engine::Node* paintLayer = board.getPaintLayer("top");
  if (!paintLayer) return;
  engine::Skeleton* stem = createSkeleton(std::string("spine/tsys/") + picture,
                                          board.middleOf(from) + board.getPositionAt(step) / 2);
  stem->play(0, "01", false);
  paintLayer->addChild(stem, kBehindRoses, std::move(name));
}

// --- The road

// Tells each road, from the start on, where the path goes next, unless the map has said so.
void linkRoads(const GameManage& board) {
  Road* road = nullptr;
  bool hasEnd = false;
  for (const Held<Road>& each : board.getGameTileList("surface")->all<Road>()) {
    if (each->getTileType().variant() == kRoadStart) road = each.get();
    if (each->getTileType().variant() == kRoadEnd) hasEnd = true;
  }
  // Without an end piece no road gets a direction here.
  if (!hasEnd) return;

  // Keeps the walk from turning back or circling, so it visits each cell once at most and must
  // end.
  std::set<Cell> passed;
  while (road) {
    // Leaves road null, which stops the loop unless a next piece is found below.
    Road* from = std::exchange(road, nullptr);
    passed.insert(from->getPos());
    for (const Cell step : from->directions) {
      auto* next = dynamic_cast<Road*>(board.getGameTileOf("surface", from->getPos() + step));
      if (!next || passed.contains(next->getPos()) || !next->joins(step)) continue;
      // A direction set by the map is kept, and the walk goes on to the found piece either way.
      if (from->nextDirection == kNoStep) from->nextDirection = step;
      road = next;
      break;
    }
  }
}

}  // namespace

// Builds the level in an order that matters: the map first, then what is laid over its tiles, and
// the random colours once platters and vines are in place. If the map can't be loaded it returns
// false with none of the later steps done.
bool GameManage::init(const std::string& mapFile, const std::vector<std::string>& elementTypes) {
  preloadPieceLooks();
  hideLayer = engine::Node::create();
  addChild(hideLayer);
  elements = elementTypes;  // some pieces ask for them as they are made
  if (!initWithTMXFile(mapFile, factory.get())) return false;

  if (findGroup("hide")) {
    hideLayer->setZ(findLayer("conveyor")->z());
    resetNodeParent(hideLayer, this);  // the later of two children with one z is in front
  }
  promper = std::make_unique<GamePromper>(this, [this](const TileType& type) { return isCustomType(type); });
  if (elements.size() < 2)
    engine::logAssertion("GameManage", "GameManage::init", __LINE__, "fewer than two elements");

  setUpMarks();
  setUpGiftPlatters();
  setUpFruitPlattersAndCoala();
  setUpRoseVines();
  linkRoads(*this);
  colourRandomPieces();  // only now is it known which of them can move, and where
  addLevelProcesses(*processManager, this);
  return true;
}

void GameManage::setUpMarks() {
  const engine::ObjectGroup* marks = findGroup("mark");
  if (!marks) return;
  for (const ValueMap& mark : marks->objects) {
    const int gid = valueAt(mark, "gid").asInt();
    // In a tile map gid 0 means no tile, so such an object carries no mark.
    if (gid == 0) continue;
    // An object's place is its corner. Half a cell is added to get a point well inside the cell
    // before it is turned into a cell.
    const Cell cell = postion2Pos(placeOf(mark) + getPositionAt({1, 1}) / 2);
    const std::string type = getTypeByGid(gid);
    if (type == kBasketMark) liziCollectCells.push_back(cell);
    if (type == kPortalEntryMark) showPortal(*this, cell, kDown, "csm2_xia");
    if (type == kPortalExitMark) showPortal(*this, cell, kUp, "csm1_shang");
  }
  // The callback is set only for levels with a basket, so in others a landed piece is not checked.
  if (!liziCollectCells.empty()) setMoveFunction([this](GameObject* landed) { checkLiziCollected(landed); });
}

void GameManage::setUpGiftPlatters() {
  for (const Held<GiftBox>& box : getGameTileList("top")->all<GiftBox>()) {
    // Each box is tried, but only the one on a rectangle's main cell yields a platter, so a
    // platter is made once however many boxes it has.
    if (const auto platter = platterAt<GiftPlatter, GiftBox>(*this, "top", box->getPos())) {
      giftPlatters.push_back(platter);
      platter->freshPlatter();
    }
  }
}

// One scan over all cells serves both searches. Should there be several Coala pieces, the last one
// met is kept.
void GameManage::setUpFruitPlattersAndCoala() {
  for (int x = 0; x < getLayerSize().width; ++x) {
    for (int y = 0; y < getLayerSize().height; ++y) {
      GameObject* object = getObjectOf({x, y});
      if (dynamic_cast<Coala*>(object)) coala = object;
      if (!dynamic_cast<Pinpan*>(object)) continue;
      if (const auto platter = platterAt<FruitPlatter, Pinpan>(*this, "object", {x, y})) {
        fruitPlatters.push_back(platter);
        platter->freshPlatter();
      }
    }
  }
}

void GameManage::setUpRoseVines() {
  const engine::ObjectGroup* group = findGroup("top");
  if (!group) return;
  for (const ValueMap& line : group->objects) {
    // Objects without a line of points are not vines.
    if (!line.contains("polylinePoints")) continue;
    std::vector<Cell> cells = cellsAlong(*this, line);
    // Stems need the bud's picture in the level's tile sets. Without it the vine is still made,
    // only with no stems.
    if (getGidByType(kRoseBud) > 0) {
      Cell from = postion2Pos(placeOf(line));
      // For a start S and the cells A and B this draws S to A, then A to B. Each stem is named
      // after the cell it leads to.
      for (const Cell to : cells) growStem(*this, std::exchange(from, to), to, vineStemName(to));
    }
    // The cells are moved away here, so nothing may use them after this line.
    roseVines.push_back(Held<RoseVine>::adopt(new RoseVine(this, std::move(cells))));
  }
}

// They stay the objects that they are, so what covers and vines have done to their flags stays too.
void GameManage::colourRandomPieces() {
  // Gathered once before any colouring, because a coloured piece no longer has the random category
  // and a later pass could not find it again.
  Objects pieces;
  for (GameObject* object : getAllObjects())
    if (object->getTileType().category() == "random") pieces.emplace_back(object);
  // A set drops repeated colours, so each colour has one place in the draw however often the level
  // lists it.
  const std::set<std::string> colours = convertSimplesToSet(elements);
  // An empty set must not get further, since the draw takes a remainder by its size.
  if (pieces.empty() || colours.empty()) return;

  // The colours are drawn afresh until isCrashAble accepts the board. After the last pass the
  // board keeps what it has.
  for (int pass = 0; pass < kMostPasses; ++pass) {
    for (const Held<GameObject>& piece : pieces) {
      const auto drawn = static_cast<std::ptrdiff_t>(randomIndexByRemainder(colours.size()));
      const std::string& colour = *std::next(colours.begin(), drawn);
      piece->setType(colour);
      setSpriteOf(piece->getPos(), colour);
    }
    // Waits until all pieces are coloured, so that each is compared with neighbours that have left
    // their random type.
    for (const Held<GameObject>& piece : pieces) avoidMatchAt(piece.get(), colours);
    if (isCrashAble()) return;
  }
}
