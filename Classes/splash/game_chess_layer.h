#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/splash/base_factory.h"
#include "Classes/splash/fall_param.h"
#include "Classes/splash/tile_registry.h"
#include "engine/tilemap/tile_map.h"

namespace engine {
class ClippingNode;
}

// The board: a tiled map whose tiles have become GameTiles, and on which pieces fall and come in. It knows
// nothing of matches; those are the business of its subclass GameManage.
//
// The layers with tiles are "conveyor", "surface", "surfacecollect", "object" and "top". Each has a registry
// (the model), a map layer (the pictures) and, but for the first, a paint layer. Any cell may be asked for:
// outside the board there is nothing. Positions are the board's own pixels, from its lower left corner.
class GameChessLayer : public engine::TileMap {
 public:
  static constexpr Cell INVALID_POS{-1, -1};
  static constexpr engine::Vec2 kMiddle{0.5f, 0.5f};

  // --- Loading (game_chess_layer.cpp). Without a factory, tiles are of the plain classes.
  static GameChessLayer* createWithTMXFile(const std::string& file, BaseFactory* factory);
  GameChessLayer();
  ~GameChessLayer() override;
  // False when the file can't be read or has no layer "conveyor" or "object".
  bool initWithTMXFile(const std::string& file, BaseFactory* factory);

  // While the board is locked, or its own node runs an action, nothing falls. A flag, not a counter.
  virtual void lock() {
    locked_ = true;
    rises_.clear();
  }
  virtual void unlock() { locked_ = false; }
  virtual bool isLock() const { return locked_ || falling_ || runningActions() > 0; }

  // --- Cells and positions
  struct LayerSize {
    int width = 0;
    int height = 0;
  };
  LayerSize getLayerSize() const { return layerSize_; }
  engine::Size getTileSize() const { return tileSize(); }
  bool checkPosEft(Cell cell) const {  // within the board's rectangle
    return cell.x >= 0 && cell.x < layerSize_.width && cell.y >= 0 && cell.y < layerSize_.height;
  }
  int pos2Tag(Cell cell) const { return cell.x + cell.y * layerSize_.width; }
  Cell tag2Pos(int tag) const { return {tag % layerSize_.width, tag / layerSize_.width}; }
  // To column and row of the map, which counts from the top, and back.
  Cell iPos2TilePos(Cell cell) const { return {cell.x, layerSize_.height - 1 - cell.y}; }
  Cell tilePos2iPos(Cell tile) const { return iPos2TilePos(tile); }
  Cell postion2Pos(engine::Vec2 position) const;  // rounds towards 0
  engine::Vec2 getPositionAt(Cell cell) const;    // its lower left corner; of a step, its length in pixels
  engine::Vec2 spritePositionAt(Cell cell, engine::Vec2 anchor) const;
  engine::Vec2 middleOf(Cell cell) const { return spritePositionAt(cell, kMiddle); }

  // --- Registries
  const TileRegistry* getGameTileList(std::string_view layer) const;  // null for other names than the five
  TileRegistry::As<GameObject> getAllObjects() const { return {objects_}; }
  GameTile* getGameTileOf(std::string_view layer, Cell cell) const;
  GameObject* getObjectOf(Cell cell) const { return tileAt<GameObject>(objects_, cell); }
  GameTop* getTopOf(Cell cell) const { return tileAt<GameTop>(tops_, cell); }
  GameConveyor* getConveyorOf(Cell cell) const { return tileAt<GameConveyor>(conveyors_, cell); }
  bool isOnBoard(const GameTile* tile) const;  // it is what its layer has at its cell

  // --- Walls (board_walls.cpp)
  bool isLinkable(Cell a, Cell b) const;           // no wall stands between them, straight or diagonally
  bool isBlockPlaced(Cell cell, Cell step) const;  // a wall of the map, a hole or the edge lies that way
  void insertUnlink(Cell a, Cell b);               // until the next reload
  void initUnlinkMap();
  void reload() { initUnlinkMap(); }  // after the ground has moved

  // --- Layers, pictures and properties (board_layers.cpp)
  engine::TileLayer* getLayer(std::string_view name) const;  // the first visible one
  std::vector<engine::Held<engine::TileLayer>> getLayersByName(std::string_view name) const;  // hidden too
  std::vector<engine::Held<engine::TileLayer>> getAllLayers() const;
  engine::Node* getPaintLayer(std::string_view name) const;
  engine::ClippingNode* getClippingNode() const { return clippingNode_; }  // shows only what is on the ground
  engine::Node* getBackLayer() const { return backLayer_; }                // just behind the pieces

  // Of the object that the map has on a cell, in the group of that name; empty without one.
  const engine::ValueMap& getPropertiesOf(std::string_view group, Cell cell) const;
  std::string getTypeByGid(int gid) const;
  int getGidByType(const std::string& type) const;  // 0 when the map has no picture for it
  int getGidAt(const engine::TileLayer* layer, Cell cell) const;

  // These change only the picture of a cell.
  void setSpriteOf(Cell cell, const std::string& type);
  void setSpriteOf(std::string_view layer, Cell cell, int gid);
  void setTileGid(engine::TileLayer* layer, Cell cell, int gid);
  // Puts the sprite back into the middle of its cell: not for pieces that move.
  engine::Sprite* getSpriteOf(std::string_view layer, Cell cell);
  engine::Sprite* createSpriteByType(const std::string& type) const;  // a free one; null without a picture
  GameTile* createGameTile(std::string_view layer, Cell cell);  // for the picture there; not yet registered

  // Maps may hold several layers or groups of one name, which a level plays one after the other.
  engine::TileLayer* getLayerByPriority(std::string_view name, int priority) const;
  const engine::ObjectGroup* getObjectGroupByPriority(std::string_view name, int priority);
  void uninstallLayer(std::string_view name);
  void installLayer(engine::TileLayer* layer);

  // Darkens the board, lights some cells in the darkness, takes the darkness away.
  void litTurnOff();
  void litOf(const std::vector<Cell>& cells);
  void litTurnOn();

  // --- Queries (board_queries.cpp)
  bool isEmptyPos(Cell cell) const {  // it exists and has neither piece nor cover
    return getConveyorOf(cell) && !getObjectOf(cell) && !getTopOf(cell);
  }
  bool isTopPos(Cell cell) const;             // no cell exists above it
  GameTile* getElemFromTop(Cell cell) const;  // the cover, else the piece
  GameObject* getObjectByPosition(engine::Vec2 position) const;
  Objects getObjectOfLine(int y) const;
  Objects getObjectsOfType(const TileType& type) const;  // all that find it similar

  // Portals: what leaves a source downwards enters its destination from above.
  Cell getFrontPos(Cell cell) const;  // from where pieces fall into it
  Cell getNextPos(Cell cell) const;   // where they fall on to
  bool isConveyPos(Cell cell) const;
  bool isConveyDest(Cell cell) const;
  Cell getConveyDest(Cell source) const;  // (0, 0) when it is none
  bool getStartPosConveyTo(Cell destination, Cell& source) const;

  // What an effect hits: the cover, else the piece, when that is open to effects.
  GameTile* getCrashElemOfPos(Cell cell) const;
  Tiles getElemOfLine(int y) const;  // a "line" is horizontal
  Tiles getElemOfRow(int x) const;   // a "row" is vertical
  Tiles getElemOfCross(Cell cell) const;
  Tiles getElemOfDiagonal(Cell cell) const;
  Tiles getElemOfDiagonal(Cell cell, int reach) const;

  // --- Edits (board_edits.cpp). They change the model at once. A tile that was shifted or swapped still
  // shows where it was: the caller moves its sprite. A new tile takes the place of the one there, which gets
  // no onExit. Null, and no change, for a type without a picture.
  GameTile* insertGameTile(Cell cell, const std::string& type);
  GameObject* insertObject(Cell cell, const std::string& type);
  GameObject* insertObject(Cell cell, int gid);
  void insertObject(Cell cell, GameObject* object);  // the registry only
  void copyObjectTo(GameObject* object, Cell cell);

  void removeGameTileOf(std::string_view layer, Cell cell);
  void removeGameTile(GameTile* tile);
  void removeObjectOf(Cell cell) { removeGameTileOf("object", cell); }
  void removeObject(GameObject* object);

  void shiftObjectTo(GameObject* object, Cell cell);
  void swapGameTile(GameTile* a, GameTile* b);
  void swapObject(GameObject* a, GameObject* b) { swapGameTile(a, b); }
  void changeGameTilePos(GameTile* tile, Cell cell);  // the entry of its old cell stays, and all pictures
  // The tile's cell gets that picture, and the tile the cell's sprite. Its type stays.
  void changeGameTile(GameTile* tile, const std::string& type);
  void changeGameTile(GameTile* tile, int gid);

  // --- Falling and refill (board_falling.cpp)
  // Where new pieces come from: type names, and "" for any fruit. The second one serves the cells for which
  // the map has settings.
  void setGenarateFunction(std::function<std::string()> generator) { generator_ = std::move(generator); }
  void setGenarateFunctionEx(std::function<std::string(const FallParam&)> generator) {
    generatorEx_ = std::move(generator);
  }
  // Hears of each piece whose fall has ended.
  void setMoveFunction(std::function<void(GameObject*)> moved) { moveFunction_ = std::move(moved); }
  static void setDurationFallUnit(float seconds);  // both ignore 0 and less
  static void setAccerationFall(float acceleration);
  // Each try to fill a cell from the side counts one on, and its parity says which side comes first.
  static inline uint64_t diagonalTurn = 0;

  void update(float seconds) override;
  bool isFalling() const { return falling_; }
  bool isFalling(const GameObject* object) const;
  void autoLockPos(Cell cell, float seconds);  // nothing falls into it meanwhile
  bool hasLockedCells() const { return !lockedCells_.empty(); }
  bool isFreshPos(Cell cell) const;     // new pieces come in here
  bool isObstaclePos(Cell cell) const;  // nothing can come down through it
  bool canBeFilledVertical(Cell cell) const;
  bool isPosBeFilled(Cell cell) const;
  // The piece that should move into an empty cell. Without one, source may become the cell at which a new
  // piece comes in for it.
  GameObject* getObjectFilledInto(Cell cell, Cell& source, bool diagonal);
  std::string genarateType(Cell cell, const engine::ValueMap& ground);
  void freshAndFallObject(Cell cell);
  void fallObject(GameObject* object, const std::vector<engine::Action*>& steps);

  // --- Moves of nodes (board_moves.cpp)
  engine::TimedAction* _fallActionBy(Cell offset) const;
  // Through a portal: out by one step, then in by another into the destination. A duration below 0 is that
  // of a fall by two cells.
  engine::Action* _conveyAction(GameTile* tile, Cell destination, Cell out, Cell in, float duration) const;
  engine::Action* getConveyAction(engine::Node* node, Cell destination, Cell out, Cell in,
                                  float duration) const;
  // Both run at once and give what runs. What comes after them may be null.
  engine::Action* moveSpriteBy(engine::Node* node, Cell offset, float duration, engine::Action* after) const;
  engine::Action* moveSpriteTo(engine::Node* node, Cell cell, float duration, engine::Action* after) const;

 private:
  template <class Tile>
  Tile* tileAt(const TileRegistry& registry, Cell cell) const {
    return checkPosEft(cell) ? static_cast<Tile*>(registry.at(pos2Tag(cell))) : nullptr;
  }

  // Loading
  // A layer of the map, wherever it hangs at the moment, with the ids of its tile set by type name.
  struct MapLayer {
    engine::Held<engine::TileLayer> node;
    std::map<std::string, int> gids;
  };
  const MapLayer* visibleLayer(std::string_view name) const;
  TileRegistry* registryOf(std::string_view layer);
  void indexLayers();
  void arrangeLayers(engine::TileLayer* ground);
  void addPaintLayer(const engine::TileLayer* layer);
  void setupToGroupMap(const std::string& group);
  void setupToTileList(std::string_view layer);
  void readMark(const engine::ValueMap& mark);
  void addWall(engine::Vec2 middle, Cell across);
  engine::Sprite* centredSprite(engine::TileLayer* layer, Cell cell) const;
  GameTile* insertPicture(engine::TileLayer* layer, Cell cell, int gid);
  std::vector<MapLayer> mapLayers_;  // in the order of the file

  // Falling. Those that fill an empty cell tell whether a piece is on its way now.
  bool fillFromAbove(Cell cell);
  bool fillFromCorner(Cell cell);
  bool freshThrough(Cell source, Cell cell);
  void fallAllTheWay(GameObject* object, Cell first);
  GameObject* insertFreshObject(Cell source, Cell cell);
  GameObject* getObjectFromCorner(Cell cell);
  bool stopsFalls(Cell cell) const;  // it is a hole, is covered or holds a piece that can't fall
  bool canSupplyPiece(Cell cell) const;
  // Portals may form loops, so a walk from cell to cell notes where it has been. One walk at a time.
  void beginWalk() const;
  bool isNewToWalk(Cell cell) const;  // true once for each cell of the board
  mutable std::vector<bool> walked_;
  // A piece could go round such a loop for ever. So between two locks it rises to a cell only once.
  bool mayMove(const GameObject& object, Cell from, Cell to);
  std::set<std::pair<std::string, Cell>> rises_;  // a piece's HashStr, and where a portal has lifted it

  BaseFactory* factory_ = nullptr;
  LayerSize layerSize_;
  engine::TileLayer* objectLayer_ = nullptr;
  engine::ClippingNode* clippingNode_ = nullptr;
  engine::Node* backLayer_ = nullptr;
  std::map<std::string, engine::Node*, std::less<>> paintLayers_;
  TileRegistry conveyors_, surfaces_, collectSurfaces_, objects_, tops_;
  std::map<std::string, std::map<Cell, engine::ValueMap>, std::less<>> cellProperties_;  // by group

  std::map<Cell, Cell> portals_;              // source to destination
  std::map<Cell, std::set<Cell>> baseWalls_;  // the steps that the map's walls forbid from a cell
  std::map<Cell, std::set<Cell>> walls_;      // those on the ground, and the diagonals that they close

  bool locked_ = false;
  bool falling_ = false;
  std::set<Cell> lockedCells_;
  std::function<std::string()> generator_;
  std::function<std::string(const FallParam&)> generatorEx_;
  std::function<void(GameObject*)> moveFunction_;
};

// Moves a living node to another parent, with its z order, name, actions and timers.
void resetNodeParent(engine::Node* node, engine::Node* parent);
