#pragma once

#include <string>
#include <vector>

#include "Classes/splash/cell.h"
#include "Classes/splash/tile_type.h"
#include "engine/base/counted.h"
#include "engine/base/value.h"
#include "engine/draw/sprite.h"

class GameManage;

// How a tile was hit.
enum class CrashKind {
  match = 1,   // it is part of a line or shape, or the cover over such a piece
  neighbour,   // it lies beside one
  effect,      // a special piece, a booster or a blast reached it
  swap,        // it is one of two special pieces that were swapped
  fullScreen,  // the pinwheel reached it
};

// What the rules have in store for a tile.
enum class CrashMark {
  none = 0,
  removed = -1,  // it leaves the board when its crush ends
  queued = -2,   // a rainbow piece has made it special; it goes off when its row's turn comes
};

// Anything that stands on a cell: the ground, a surface, a piece, a cover.
//
// The sprite is that of its cell in the map's layer, so a tile gets another one whenever it changes
// cells. Above the layer a tile may show one node of its own, the paint node, which goes with the tile.
class GameTile : public engine::Counted {
 public:
  // The properties are those of its picture in the tile set.
  GameTile(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties);
  ~GameTile() override;
  GameTile(const GameTile&) = delete;
  GameTile& operator=(const GameTile&) = delete;

  const TileType& getTileType() const { return type_; }
  std::string getType() const { return type_.name(); }
  std::string getNormalType() const;                               // exactly three parts
  void setType(std::string_view name) { type_ = TileType(name); }  // not its picture, flags or class

  Cell getPos() const { return cell_; }
  int getPosX() const { return cell_.x; }
  int getPosY() const { return cell_.y; }
  void setPos(Cell cell) { cell_ = cell; }

  engine::Sprite* getSprite() const { return sprite_.get(); }
  void setSprite(engine::Sprite* sprite) { sprite_ = sprite; }
  bool runs(int actionTag) const { return sprite_ && sprite_->actionByTag(actionTag); }

  void initPaint(engine::Node* paintLayer);  // null: the tile shows no paint node
  void addPaintNode(engine::Node* node);
  engine::Node* paintNode() const;  // null without one, also when somebody has removed it
  std::string HashStr() const;      // the paint node's name; no two tiles have the same

  // Free for the play layer.
  void* getUserData() const { return userData_; }
  void setUserData(void* data) { userData_ = data; }
  engine::Counted* getUserObject() const { return userObject_.get(); }
  void setUserObject(engine::Counted* object) { userObject_ = object; }

  // Whether it makes a line with things of that type.
  virtual bool isSimilar(const TileType& type) const;
  virtual void onConvey();   // it was carried or swapped to another cell
  virtual void onEnter() {}  // once, when it is made; the board does not list it yet
  virtual void onExit() {}   // it is taken off its cell, which is also how each fall begins
  // A tile that this hit ends says so with GameManage::markTileRemoved. The cause is the type name of what
  // hit it, or "".
  virtual void onCrash(CrashKind, const std::string& /*cause*/) {}
  virtual engine::Node* createPaintNode() { return nullptr; }

  GameManage* board = nullptr;  // set by the piece factory
  CrashMark crashMark = CrashMark::none;

 private:
  Cell cell_;
  TileType type_;
  engine::Held<engine::Sprite> sprite_;
  engine::Node* paintLayer_ = nullptr;
  engine::Held<engine::Node> paintNode_;
  void* userData_ = nullptr;
  engine::Held<engine::Counted> userObject_;
  unsigned number_;
};

using Tiles = std::vector<engine::Held<GameTile>>;
