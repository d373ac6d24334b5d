/*
 * Carries a vine of roses from the binding of its pieces to its removal. A RoseVine holds the
 * pieces on its cells from its constructor to its destructor, while ordinary hits take each rose
 * along kStages by changing its type. Each such hit ends by asking the board to check the vine. A
 * crash with the cause kClear takes away a rose in bloom and leaves any other standing.
 */
#include "Classes/game/pieces/roses.h"

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/skeletons.h"

namespace {

constexpr char kRoseSkeleton[] = "spine/tsys/huaduo";
constexpr char kNoCoverPicture[] = "top_00_00";
constexpr int kFarewellZ = 16;

// A rose at rest loops the animation that has the name of its variant.
struct Stage {
  const char* variant;
  const char* next;       // the variant after a hit; null for a rose in bloom
  const char* animation;  // of opening to that, or of leaving with the vine
};
// A rose at "01" needs two hits to bloom: the first plays "a" and leaves it at "02", the second
// plays "b" and leaves it at "03", which has no next.
constexpr Stage kStages[] = {
    {"01", "02", "a"},
    {"02", "03", "b"},
    {"03", nullptr, "c_2"},
    {"04", nullptr, "d"},  // only maps place these
};

// Null for a variant outside the table. Such a rose loops no animation, keeps its type when hit
// and never counts as in bloom.
const Stage* stageOf(const GameTile& rose) {
  for (const Stage& stage : kStages)
    if (rose.getTileType().variant() == stage.variant) return &stage;
  return nullptr;
}

bool isInBloom(const GameTile* rose) {
  const Stage* stage = rose ? stageOf(*rose) : nullptr;
  return stage && !stage->next;
}

// Plays once at the tile's place, and outlives the tile.
void playEffectFunc(const GameTile& tile, const std::string& files, const std::string& animation) {
  engine::Skeleton* effect = createSkeleton(files, tile.getSprite()->position());
  engine::Node* layer = tile.board->getPaintLayer(tile.getTileType().layerName());
  if (!layer || !effect->hasAnimation(animation)) return;
  playOnce(effect, animation);
  layer->addChild(effect, kFarewellZ);
}

}  // namespace

engine::Node* Rose::createPaintNode() {
  engine::Skeleton* flower = createSkeleton(kRoseSkeleton, getSprite()->box().center());
  if (const Stage* stage = stageOf(*this)) flower->play(0, stage->variant, true);
  return flower;
}

void Rose::onEnter() { board->setSpriteOf(getPos(), kNoCoverPicture); }

void Rose::onCrash(CrashKind, const std::string& cause) {
  auto* flower = skeletonOf(*this);
  if (flower) flower->clearTracks();
  const Stage* stage = stageOf(*this);

  if (cause == kClear) {
    // Past this check the stage can't be null, since isInBloom has found it in the table.
    if (!isInBloom(this)) return;
    board->markTileRemoved(this);
    playEffectFunc(*this, kRoseSkeleton, stage->animation);
    return;
  }

  if (stage && stage->next) {
    if (flower) {
      flower->play(0, stage->animation, false);
      flower->queue(0, stage->next, true);
    }
    setType(getTileType().withVariant(stage->next).name());
  }
  // A hit on a rose already in bloom gets here too, with its type unchanged.
  board->checkRoseVine();
}

void Rose::bindObject(GameObject* object) { holdPiece(*object); }

void Rose::unbindObject(GameObject* object) { freePiece(*object, *object->board, object->getType()); }

RoseVine::RoseVine(GameManage* board, std::vector<Cell> cells) : board(board), cells(std::move(cells)) {
  // The parameter of the same name has been moved from, so the loop has to read the member.
  for (const Cell cell : this->cells) {
    if (GameObject* object = board->getObjectOf(cell)) {
      objects.emplace_back(object);
      Rose::bindObject(object);
    }
  }
}

// Frees the pieces that were bound at the start, not those on the cells now. The held references
// keep them alive until then.
RoseVine::~RoseVine() {
  for (const engine::Held<GameObject>& object : objects) Rose::unbindObject(object.get());
}

bool RoseVine::isCleared() const {
  // A cell without a top tile counts as not in bloom.
  return std::all_of(cells.begin(), cells.end(),
                     [this](Cell cell) { return isInBloom(board->getTopOf(cell)); });
}
