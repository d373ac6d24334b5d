/*
 * Freezes the pieces that lie under covers and answers hits on the covers themselves. A BindTop
 * binds the piece in its cell on entering and unbinds it on leaving; bindCoveredPiece does the
 * binding for a cell whose cover is already in place. Freeing does not restore remembered flags
 * but loads them anew from the properties of the piece's tile type.
 */
#include "Classes/game/pieces/covers.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/stages.h"
#include "Classes/game/skeletons.h"

namespace {

constexpr int kSplintersZ = 10;

}  // namespace

void holdPiece(GameObject& piece) {
  piece.setCanFall(false);
  piece.setCanTouch(false);
  piece.setCrashRule(false);
}

void freePiece(GameObject& piece, const GameChessLayer& board, const std::string& type) {
  // When the type has no properties, the flags stay as they are.
  if (const engine::ValueMap* flags = board.tileProperties(board.getGidByType(type)))
    piece.loadProperties(*flags);
}

void bindCoveredPiece(const GameChessLayer& board, Cell cell) {
  auto* cover = dynamic_cast<BindTop*>(board.getTopOf(cell));
  GameObject* piece = board.getObjectOf(cell);
  if (cover && piece) cover->bindObject(piece);
}

void BindFeature::bindObject(GameObject* object) { holdPiece(*object); }

void BindFeature::unbindObject(GameObject* object) {
  const bool hasFourthPart = object->getTileType().parts().size() > 3;
  freePiece(*object, *object->board, hasFourthPart ? object->getNormalType() : object->getType());
}

void BindTop::onEnter() {
  if (GameObject* object = board->getObjectOf(getPos())) bindObject(object);
}

void BindTop::onExit() {
  if (GameObject* object = board->getObjectOf(getPos())) unbindObject(object);
}

// The crash rule is left on, unlike under other covers, so a webbed piece can still take part in
// matches.
void Web::bindObject(GameObject* object) {
  object->setCanFall(false);
  object->setCanTouch(false);
}

void Web::onCrash(CrashKind, const std::string&) { hp = takeHit(*this, hp); }

void IceCube::onCrash(CrashKind, const std::string&) {
  const int stage = getTileType().variantNumber();
  if (stage < 1) return;
  // The stage was read before the hit, so the splinters suit the ice that was struck: a cube at
  // stage 1 plays "icef1".
  takeHit(*this, stage);
  engine::Skeleton* splinters =
      createSkeleton(stage == 1 ? "spine/tsys/icef1" : "spine/tsys/icef", getSprite()->box().center());
  board->addChild(splinters, kSplintersZ);
  playOnce(splinters, "icef" + std::to_string(stage));
}

void Cover::onCrash(CrashKind, const std::string&) { board->markTileRemoved(this); }

void Guojiang::onCrash(CrashKind, const std::string&) {
  board->markTileRemoved(this);
  board->setGuojCrashed(true);
}
