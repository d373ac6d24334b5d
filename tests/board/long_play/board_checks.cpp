/*
 * Examines a board from outside and throws BoardFault with a description at the first thing that
 * doesn't fit. checkBoardAtRest() wants tiles, map ids, sprites and paint nodes to agree in each
 * layer, and no empty cell that could be filled; it is meant for a board that has settled. Other
 * functions find actions that never end, count nodes that belong to no tile, and draw the board in
 * letters. LossWatch works across calls: look() compares each cell with what it held at the call
 * before.
 */
#include "tests/board/long_play/board_checks.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <set>

#include "Classes/game/pieces/coala.h"
#include "Classes/game/pieces/platters.h"
#include "Classes/splash/action_tags.h"
#include "engine/draw/clipping_node.h"
#include "tests/board/board_text.h"

namespace {

constexpr const char* kLayers[] = {"conveyor", "surface", "surfacecollect", "object", "top"};
constexpr float kPixelsOff = 0.5f;
constexpr float kPixelsOfAShake = 8;

std::string textOf(Cell cell) { return std::to_string(cell.x) + ',' + std::to_string(cell.y); }

void require(bool holds, const GameTile& tile, const char* otherwise) {
  if (!holds) throw BoardFault(tile.getType() + " at " + textOf(tile.getPos()) + ' ' + otherwise);
}

int cellsOf(const GameManage& board) { return board.getLayerSize().width * board.getLayerSize().height; }

void checkLooks(const GameManage& board, const GameTile& tile) {
  const engine::Sprite& sprite = *tile.getSprite();
  const engine::Node* paint = tile.paintNode();
  if (paint) {
    require(paint->isVisible(), tile, "has a hidden paint node");
    // Measured with the node's own anchor, so differently anchored nodes can be compared with
    // their cell. A running action may shift it by up to 8 pixels, otherwise half a pixel is the
    // limit.
    const float off = paint->position().distanceTo(board.spritePositionAt(tile.getPos(), paint->anchor()));
    require(off < (paint->runningActions() > 0 ? kPixelsOfAShake : kPixelsOff), tile,
            "has left its paint node behind");
  }
  // One action is allowed if the idle one runs, else none. With more, the sprite may still be
  // changing, so the checks below would fail without cause.
  if (sprite.runningActions() > (tile.runs(kIdleTag) ? 1 : 0)) return;  // a spin may outlast its move
  require(sprite.isVisible(), tile, "is hidden");
  require(sprite.opacity() == 255, tile, "is not opaque");

  require(std::abs(sprite.scaleX() - 1) < 0.01f && std::abs(sprite.scaleY() - 1) < 0.01f, tile, "is scaled");
  // The remainder is the distance to the nearest full turn: 720 gives 0 and 359.95 gives about
  // -0.05, and both pass.
  require(std::abs(std::remainder(sprite.rotation(), 360.f)) < 0.1f, tile, "is turned");
  const float off = sprite.position().distanceTo(board.spritePositionAt(tile.getPos(), sprite.anchor()));
  require(off < (tile.runs(kIdleTag) ? kPixelsOfAShake : kPixelsOff), tile, "shows beside its cell");
}

void checkTile(const GameManage& board, engine::TileLayer& layer, Cell cell, const GameTile& tile) {
  require(tile.getPos() == cell, tile, "is listed at another cell too");
  require(board.getConveyorOf(cell), tile, "stands on nothing");
  const std::string shown = board.getTypeByGid(board.getGidAt(&layer, cell));
  // A type ending in "_00" in the map may differ from the tile's own, provided a paint node is
  // there to show it.
  require(shown == tile.getType() || (shown.ends_with("_00") && tile.paintNode()), tile,
          "has another type in the map");
  const Cell inMap = board.iPos2TilePos(cell);
  require(tile.getSprite() == layer.spriteAt(inMap.x, inMap.y), tile, "has not the sprite of its cell");
  require(tile.crashMark == CrashMark::none, tile, "is still marked");
  // Idle and hint actions are not in this list, as they may run on a resting board.
  for (int tag : {kSwapTag, kFallTag, kGatherTag, kCrushTag}) require(!tile.runs(tag), tile, "is still busy");
  checkLooks(board, tile);
}

bool isNamedAfterATile(const engine::Node& node) {
  // The cast is needed because std::isdigit() is undefined for negative values, which a plain char
  // can have. Nodes named otherwise are taken for something else and left alone.
  return !node.name().empty() && std::isdigit(static_cast<unsigned char>(node.name().front()));
}

void checkLayer(const GameManage& board, const std::string& name) {
  engine::TileLayer* layer = board.getLayer(name);
  if (!layer) return;
  std::set<const engine::Node*> paintNodes;
  for (int tag = 0; tag < cellsOf(board); ++tag) {
    const Cell cell = board.tag2Pos(tag);
    if (const GameTile* tile = board.getGameTileOf(name, cell)) {
      checkTile(board, *layer, cell, *tile);
      // Collected for the pass below, which runs the other way, from paint nodes to tiles, and
      // needs the complete set. A null from a tile without paint does no harm.
      paintNodes.insert(tile->paintNode());
    } else if (board.getGidAt(layer, cell)) {
      throw BoardFault("a sprite without a tile at " + textOf(cell) + " in " + name);
    }
  }
  if (const engine::Node* paintLayer = board.getPaintLayer(name))
    for (const auto& node : paintLayer->children())
      if (isNamedAfterATile(*node) && !paintNodes.contains(node.get()))
        throw BoardFault("a paint node without a tile at " + textOf(board.postion2Pos(node->position())));
}

void checkNothingCanFall(GameManage& board) {
  for (int tag = 0; tag < cellsOf(board); ++tag) {
    const Cell cell = board.tag2Pos(tag);
    if (!board.isEmptyPos(cell)) continue;
    // Set to the invalid cell for each question, so that any other value afterwards means a source
    // was found, even if the call returns false.
    Cell source = GameChessLayer::INVALID_POS;
    if (board.isFreshPos(cell) || board.getObjectFilledInto(cell, source, true) ||
        source != GameChessLayer::INVALID_POS)
      throw BoardFault("the cell " + textOf(cell) + " could be filled");
  }
}

int countLooseBelow(const engine::Node& node, const std::set<const engine::Node*>& ofTiles) {
  int count = 0;
  // The search doesn't go below a tile's own nodes, so what hangs on them isn't counted. A loose
  // node with two children counts as 3.
  for (const auto& child : node.children())
    if (!ofTiles.contains(child.get())) count += 1 + countLooseBelow(*child, ofTiles);
  return count;
}

// Plain ground and what boards as text know anyway need no letter.
void addToLegend(Legend& legend, const GameTile& tile) {
  const std::string type = tile.getType();
  if (fruit::isPlain(tile.getTileType()) || type == kRainbow || type.starts_with("conveyor_01")) return;
  // R, G, B, Y, P, O and X are left out, as they have a fixed meaning in drawings.
  constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz0123456789ACDEFHIJKLMNQSTUVWZ";
  const auto isKnown = [&type](const auto& entry) { return entry.second == type; };
  // The legend only grows, so its size is the index of the next unused letter: the first type gets
  // 'a', the 27th '0'. When the letters run out, further types print as '!'.
  if (std::none_of(legend.begin(), legend.end(), isKnown) && legend.size() < kLetters.size())
    legend.emplace(kLetters[legend.size()], type);
}

// A pineapple that has run out explodes, a platter counts as its main part, and the koala takes its goal.
bool leavesUnreported(const GameTile& tile) {
  const auto* part = dynamic_cast<const PlatterPart*>(&tile);
  return tile.getType() == "obstacle_16_01" || (part && !part->isMain) ||
         dynamic_cast<const CoalaEnd*>(&tile);
}

}  // namespace

void checkBoardAtRest(GameManage& board) {
  // Locks are checked first: while one is held, pieces may still be on their way, and the later
  // checks would blame them instead.
  if (board.isLock() || board.hasLockedCells()) throw BoardFault("a lock is left");
  if (!board.getGameObjectsList().empty()) throw BoardFault("pieces are still selected");
  if (!board.getShapeCrashObjects().empty()) throw BoardFault("a match was left standing");
  for (const char* layer : kLayers) checkLayer(board, layer);
  checkNothingCanFall(board);
}

void checkNothingMoves(const GameManage& board) {
  // The two runs() results add up as 0 or 1 each, so a tile that is idle and hinted must have
  // exactly 2 actions.
  for (const char* layer : kLayers)
    for (const GameTile* tile : *board.getGameTileList(layer))
      require(tile->getSprite()->runningActions() == tile->runs(kIdleTag) + tile->runs(kHintTag), *tile,
              "never rests");
}

int countLooseNodes(const GameManage& board) {
  std::set<const engine::Node*> ofTiles;
  for (const char* layer : kLayers)
    for (const GameTile* tile : *board.getGameTileList(layer))
      ofTiles.insert({tile->getSprite(), tile->paintNode()});
  return countLooseBelow(board, ofTiles);
}

std::string describe(const GameManage& board) {
  // One legend serves all layers, so a letter means the same type throughout the text.
  Legend legend;
  std::string text;
  for (const char* layer : kLayers) {
    if (board.getGameTileList(layer)->empty()) continue;
    for (const GameTile* tile : *board.getGameTileList(layer)) addToLegend(legend, *tile);
    text += std::string(layer) + ":\n";
    for (const std::string& row : rowsOf(board, layer, legend)) text += "  " + row + '\n';
  }
  // The parentheses make a string first. Without them the two characters would be added as
  // numbers.
  for (const auto& [letter, type] : legend) text += letter + (' ' + type) + '\n';
  return text;
}

// Hits turn some pieces into others, and trees and mud monsters put something in the place of a fruit.
bool LossWatch::mayBeGone(const GameManage& board, const GameTile& tile) const {
  // The user data is compared only as an address: those of collected_ and hit_ serve as marks and
  // are not read through.
  if (tile.getUserData() == &collected_ || leavesUnreported(tile)) return true;
  const bool isShell = tile.getType() == "obstacle_06_01" || tile.getType() == "obstacle_19_01";
  if (isShell && tile.getUserData() == &hit_) return true;  // what comes out of it may have fallen already
  // Otherwise the piece now on that cell has to explain the loss. A falling one doesn't count,
  // since it may just be passing through, and a piece that was not hit is excused only if it was a
  // fruit.
  const GameObject* successor = board.getObjectOf(tile.getPos());
  return dynamic_cast<const GameObject*>(&tile) && successor && !board.isFalling(successor) &&
         (tile.getUserData() == &hit_ || tile.getTileType().isFruit());
}

void LossWatch::look(const GameManage& board) {
  for (size_t layer = 0; layer < lastSeen_.size(); ++layer) {
    const TileRegistry& registry = *board.getGameTileList(kLayers[layer]);
    // At the first call this fills the list with nulls, so that call only takes notes and reports
    // no loss.
    lastSeen_[layer].resize(static_cast<size_t>(cellsOf(board)));
    int tag = 0;
    for (engine::Held<GameTile>& seen : lastSeen_[layer]) {
      GameTile* now = registry.at(tag++);
      if (seen == now) continue;
      // A piece that has merely moved is still on the board and passes. One that has left can
      // still be questioned, because the list holds on to it until the next line replaces it.
      if (seen && !board.isOnBoard(seen.get()))
        require(mayBeGone(board, *seen), *seen, "is gone without a report");
      seen = now;
    }
  }
}
