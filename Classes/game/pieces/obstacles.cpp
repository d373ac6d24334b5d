/*
 * Answers the hits on the simpler obstacles. Some count hits by their variant, some turn into
 * another piece and some leave the board, and for several of them the kind of crash decides which.
 * The drop also has its own stretch and landing.
 */
#include "Classes/game/pieces/obstacles.h"

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/landing.h"
#include "Classes/game/pieces/stages.h"
#include "engine/stage/actions.h"

namespace {

constexpr float kWaterMarkHidden = 0.5f;  // seconds, while the drop splashes

void leaveWaterMark(GameManage& board, Cell cell) {
  audio_eliminate_ele("surfacecollect_01");
  const GameTile* mark = board.insertGameTile(cell, kWaterMark);
  if (!mark) return;  // the map has no layer for it
  mark->getSprite()->setVisible(false);
  mark->getSprite()->run(engine::sequence({engine::wait(kWaterMarkHidden), engine::show()}));
}

bool cracksShells(CrashKind kind) { return kind == CrashKind::effect || kind == CrashKind::fullScreen; }

}  // namespace

void Drip::onCrash(CrashKind, const std::string&) {
  // The cell is copied before the piece is removed, and the action holds just the board and that
  // cell, so the mark does not depend on the drop any more.
  const Cell cell = getPos();
  board->markTileRemoved(this);
  board->run(engine::call([owner = board, cell] { leaveWaterMark(*owner, cell); }));
}

void Drip::fallStart(engine::Node* node) { node->setScale(0.8f, 1.2f); }

void Drip::fallEnd(engine::Node* node) { playLanding(node, kDropLanding); }

void Luobokuang::onCrash(CrashKind, const std::string&) { takeHit(*this, getTileType().variantNumber()); }

void CountedObject::onCrash(CrashKind, const std::string&) { takeHit(*this, getTileType().variantNumber()); }

void Guodong::onCrash(CrashKind kind, const std::string& cause) {
  // Here the cause has to be the type of the matched tile. Its variant is replaced, so a special
  // fruit too leaves a plain one.
  if (kind == CrashKind::neighbour)
    board->insertGameTile(getPos(), TileType(cause).withVariant(fruit::kPlain).name());
  else
    board->markTileRemoved(this);
}

void Coconut::onCrash(CrashKind kind, const std::string&) {
  if (cracksShells(kind))
    board->_transformObject(this, kCoconutJuice, false);
  else
    board->markTileRemoved(this);
}

// An open one goes at any hit and blasts. A closed one goes without a blast when matched, opens at
// an effect or a full-screen crash, and stays as it is at a neighbour's match.
void DragonFruit::onCrash(CrashKind kind, const std::string&) {
  const bool closed = getTileType().variant() == "01";
  const bool open = getTileType().variant() == "02";
  if (open) {
    board->markTileRemoved(this);
    board->crashJiugongge(getPos());
  } else if (closed && kind == CrashKind::match) {
    board->markTileRemoved(this);
  } else if (closed && cracksShells(kind)) {
    board->_transformObject(this, kOpenDragonFruit, false);
  }
}
