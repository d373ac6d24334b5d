#pragma once

#include "Classes/game/pieces/platters.h"
#include "Classes/splash/layer_tiles.h"

class GameChessLayer;

// The piece no longer falls, matches or can be swapped.
void holdPiece(GameObject& piece);
// The piece gets the flags that the tile set has for that type, whatever they were before it was held.
void freePiece(GameObject& piece, const GameChessLayer& board, const std::string& type);
// A cover holds only the piece that it found when it came. This lets it hold the one that is there now.
void bindCoveredPiece(const GameChessLayer& board, Cell cell);

// Something that holds a piece in place.
class BindFeature {
 public:
  virtual void bindObject(GameObject* object);
  virtual void unbindObject(GameObject* object);

 protected:
  ~BindFeature() = default;
};

// A cover that holds the piece under it for as long as it is there.
class BindTop : public GameTop, public BindFeature {
 public:
  using GameTop::GameTop;
  void onEnter() override;
  void onExit() override;
};

// A net of several layers. The piece under it still matches.
class Web : public BindTop {
 public:
  using BindTop::BindTop;
  void bindObject(GameObject* object) override;
  void onCrash(CrashKind kind, const std::string& cause) override;
};

// Takes as many hits as its variant says.
class IceCube : public BindTop {
 public:
  using BindTop::BindTop;
  void onCrash(CrashKind kind, const std::string& cause) override;
};

// What honeycombs spread. One hit removes it.
class Cover : public BindTop {
 public:
  using BindTop::BindTop;
  void onCrash(CrashKind kind, const std::string& cause) override;
};

// Jam (guojiang). One hit removes it; it spreads after each move that hits none.
class Guojiang : public BindTop {
 public:
  using BindTop::BindTop;
  void onCrash(CrashKind kind, const std::string& cause) override;
};

// A quarter of a GiftPlatter. Its variant is the colour that opens it.
class GiftBox : public BindTop, public PlatterPart {
 public:
  using BindTop::BindTop;
};
