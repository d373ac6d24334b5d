#pragma once

#include <deque>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "Classes/game/crash_delegate.h"
#include "Classes/game/game_record.h"
#include "Classes/game/type_names.h"
#include "Classes/splash/game_chess_layer.h"

class FruitFactory;
class FruitPlatter;
class GameProcess;
class GamePromper;
class GiftPlatter;
class GProcessManager;
class Platter;
class RoseVine;

// The board with its rules: swaps, matches, crushes, special pieces, hints. README.md in this folder follows
// a move through it.
//
// Its owner sets the generators and a crash delegate, hands it the touches and calls updateLogic() in each
// frame, after the board's own update has let the pieces fall. Engine thread only.
class GameManage : public GameChessLayer {
 public:
  // --- Set-up (game_manage.cpp, set_up.cpp). The elements are the type names of what falls in this level.
  static GameManage* create(const std::string& mapFile, const std::vector<std::string>& elements);
  GameManage();
  ~GameManage() override;
  bool init(const std::string& mapFile, const std::vector<std::string>& elements);

  CrashDelegate* getCrashDelegate() const { return crashDelegate; }  // may be null
  void setCrashDelegate(CrashDelegate* delegate) { crashDelegate = delegate; }
  bool isCustomType(const TileType& type) const;
  const std::vector<std::string>& getElements() const { return elements; }
  static std::set<std::string> convertSimplesToSet(
      const std::vector<std::string>& types);  // the plain fruits
  GamePromper* getPromper() const { return promper.get(); }
  GameRecord* getGameRecord() const { return gameRecord.get(); }
  void setGameRecord(std::unique_ptr<GameRecord> record) { gameRecord = std::move(record); }
  engine::Node* getHideLayer() const { return hideLayer; }  // for what a level hides under the surfaces
  std::vector<engine::Held<FruitPlatter>> getFruitPlatters() const;
  GameTile* getCoala() const { return coala.get(); }
  void setCoala(GameTile* koala) { coala = koala; }

  // --- Touches (touch.cpp), at positions on the board
  void lock() override;
  void unlock() override;
  bool isLock() const override;  // also while any piece is being crushed
  bool isTouchAble() const;
  engine::Vec2 convertToChessPos(engine::Vec2 inParent) const;
  engine::Vec2 convertToLayerPos(Cell cell) const;  // its lower left corner in the parent
  bool touchBegan(engine::Vec2 position);           // true: move and end of this touch are wanted
  void touchMove(engine::Vec2 position);
  void touchEnd(engine::Vec2 position);
  void touchChess();    // something other than a swap happens to the board: it is checked again
  void touchOutSide();  // drops the selection
  bool canTouchSlideBy(GameObject* piece, Cell direction) const;
  bool isSwapAble(GameObject* a, GameObject* b);
  void doSwapAction(GameObject* moved, GameObject* partner);
  void doUnSwapAction(GameObject* moved, GameObject* partner);
  void swapObject(GameObject* a, GameObject* b);  // in the model, and both hear of it
  void showIndicatorIn(Cell cell);
  void hideIndicator();
  // The selected piece, and during a swap its partner.
  Objects getGameObjectsList() const { return gameObjectsList; }
  void setGameObjectsList(Objects pieces) { gameObjectsList = std::move(pieces); }

  // --- The course of a move (move_states.cpp, settle.cpp)
  enum class State { idle = 0, settle = 1, processes = 2 };
  State getUpdateState() const { return updateState; }
  int getMoveCount() const { return moveCount; }
  void updateLogic(float seconds);
  void checkSwapCrash();              // the swapped pieces have arrived
  bool checkAllCrash(float seconds);  // one settle pass; true while the board is not quiet
  bool isObjectShakeing(float seconds);
  bool checkOther();
  bool checkUnmoves();
  void setNeedsMoves(bool needs) { needsMoves = needs; }  // off: a board without a move comes to rest too
  bool checkLiziCollected(GameObject* object);            // lizi: chestnut
  void resetAllObjPos();
  void putAtRest(const GameTile& tile) const;  // sprite and paint node stand on its cell again
  void lockFor(const char* timerKey, float seconds);
  // Whether this move has crushed a mud monster, or jam (guojiang): then they don't spread after it.
  bool getJamCrashed() const { return jamCrashed; }
  void setJamCrashed(bool crushed) { jamCrashed = crushed; }
  bool getGuojCrashed() const { return guojCrashed; }
  void setGuojCrashed(bool crushed) { guojCrashed = crushed; }

  // --- Matches and their shapes (matches.cpp). These only read. Tian is a square of 2 x 2.
  Objects getShapeCrashObjects() const;  // every piece that stands in a match
  Objects getCrashObjectsOf(GameObject* piece, Cell step) const;
  std::vector<Objects> devideObjects(const Objects& matched) const;  // into connected groups
  Objects devideOnce(GameObject* seed, const Objects& pool) const;
  Shape checkEffectType(const Objects& group) const;
  bool _isEffectRainbow(const Objects& group) const;
  bool _isEffectT(const Objects& group) const;
  bool _isEffectL(const Objects& group) const;
  bool _isEffectTian(const Objects& group) const;
  bool _isEffectLine(const Objects& group) const;
  static GameObject* _getCentre(const Objects& group);  // null for an empty or a huge group
  engine::Vec2 getTianCentre(const Objects& group) const;
  static EffectType _getEffectType(const TileType& type);
  static bool isBaseFruit(const GameTile* tile);  // a fruit without an effect
  static bool compareTileType(const TileType& a, const TileType& b);

  // --- Crushes (crush.cpp). A crush reports to the delegate and the tile in the next frame and takes the
  // tile away after the delay; with a type in turnInto the piece becomes that instead. The cause is the type
  // name of what hits, or "".
  using Name = const std::string&;
  void crashElem(GameTile* target, float delay, CrashKind kind, Name cause);  // what an effect has reached
  void crashFromTop(GameObject* object, float delay, CrashKind kind, Name turnInto, Name cause);
  void crashObject(GameObject* object, float delay, CrashKind kind, Name turnInto, Name cause);
  void crashFruit(GameObject* fruit, float delay, CrashKind kind, Name turnInto, Name cause);
  bool crashFromChess(GameTile* tile, float delay, CrashKind kind, Name turnInto, Name cause);  // no blast
  Tiles getCollisions(const Objects& group) const;  // the neighbours that a match hits
  void crashCollisionFromChess(GameTile* tile, float delay, Name turnInto, Name cause);
  Platter* getPlatterOf(const GameTile* part) const;  // or null
  void crashPlatter(Platter* platter, float delay, CrashKind kind);
  void removePlatter(Platter* platter, CrashKind kind);                           // one layer of it
  void crashTileFunc(GameTile* tile, CrashKind kind, Name turnInto, Name cause);  // a crush's first step
  void removeTileFunc(GameTile* tile, Name turnInto);                             // and its last
  void markTileRemoved(GameTile* tile);           // for onCrash: collected now, gone at the end of the crush
  void removeTile(GameTile* tile, bool collect);  // at once
  void onRemoveTile(GameTile* tile, bool collect);
  void onCollectTile(GameTile* tile);
  bool checkColorClear(GameTile* surface);
  bool autoCrashObjects();  // sets off the next row of what a rainbow piece has made special
  void crashAutoObjects(const Objects& objects, CrashKind kind);

  // --- Two special pieces swapped, and areas (combinations.cpp)
  static bool canCombine(const TileType& a, const TileType& b);  // their swap needs no match
  bool checkEffectSwapCrash();
  Objects getCrashObjectsOfType(const TileType& type) const;  // what clearing that colour reaches
  void crashFullScreen(Cell from, const std::string& animation);
  void crashJiugongge(Cell cell);  // the eight cells around it
  Tiles _getRhombicObjects(Cell cell) const;
  Tiles getSquareCrashElemOf(Cell cell, int ring, bool filled) const;  // ring 1 is the cell itself
  static void setAnchorIgnorePosition(engine::Node* node, engine::Vec2 anchor);

  // --- Making special pieces (special_pieces.cpp)
  bool getTransEnabled() const { return transEnabled; }  // whether cascades make any
  void setTransEnabled(bool enabled) { transEnabled = enabled; }
  float crashShapedFruits(const Objects& group);
  void gatherAt(const GameObject& piece, Cell centre);  // shows its flight into the piece that it merges with
  GameObject* _getTianDest(const std::string& type, const Objects& group) const;
  GameObject* _getRandomBaseFruit() const;
  GameObject* transformObject(Cell cell, float duration, const std::string& type);  // with a spin
  GameObject* _transformObject(GameObject* piece, const std::string& type, bool collect);
  void produceFruit(GameTile* source, const std::string& type, Cell to, float duration);
  void produceEffectFunc(Cell from, const std::string& type, Cell to, float duration);  // only the flight

  // --- When no move is left (dead_ends.cpp)
  bool isCrashAble() const;  // a move exists
  bool isDeadEnd() const;    // no reshuffle can make one
  // Those of the candidates that would not make a match at the cell.
  std::set<std::string> _genFruitTypeRange(Cell cell, const std::set<std::string>& candidates) const;
  void resortChess(bool recolour);  // in the model: the caller moves the sprites

  // --- Hints (hints.cpp)
  bool getPromptsEnabled() const { return promptsEnabled; }
  void setPromptsEnabled(bool enabled) { promptsEnabled = enabled; }
  void startDoPrompts(float interval);
  void switchPrompts();
  void stopDoPrompts();

  // --- Vines, the koala, ladybugs and paths (features.cpp)
  void checkRoseVine();
  float crashRoseVine(RoseVine* vine);
  bool checkCoala();
  Cell getLadyBugOffset(GameObject* ladybug) const;
  engine::Action* getPathConveyAction(const std::vector<Cell>& steps) const;
  engine::ClippingNode* createConveyClip(Cell a, Cell b);

 private:
  static constexpr int kMostPasses = 100;  // of filling or shuffling in search of a move

  // set_up.cpp
  void setUpMarks();
  void setUpGiftPlatters();
  void setUpFruitPlattersAndCoala();
  void setUpRoseVines();
  void colourRandomPieces();

  // touch.cpp, move_states.cpp, features.cpp
  void forgetLostPieces();
  bool trySwap(GameObject* moved, GameObject* partner);  // false: they only bump
  void finishSwap(GameObject* moved, GameObject* partner);
  void countMove();
  void updateIdle(float seconds);
  void updateSettling(float seconds);
  void updateProcesses(float seconds);
  static std::string vineStemName(Cell to);  // of the node that shows the stem leading to a cell

  // crush.cpp, combinations.cpp, special_pieces.cpp
  void startCrush(GameTile* tile, float delay, CrashKind kind, Name turnInto, Name cause);
  void crashRainbow(GameObject* rainbow, float delay, CrashKind kind, Name cause);
  void settleIfIdle();
  Tiles getBlastTargets(const GameObject* fruit) const;
  // Row by row from the upper left: at most reach cells away in x and in y, and at most so many steps.
  Tiles getTargetsAround(Cell cell, int reach, int steps) const;
  bool convertColour(const TileType& special);  // false when no piece has its colour
  GameObject* getSpecialDestination(const Objects& group, Shape shape) const;
  void raiseSparkle(const Objects& square, const TileType& colour);
  void sendSparkle(engine::Node* sparkle, const Objects& square, const TileType& colour);

  // dead_ends.cpp
  void avoidMatchAt(GameObject* piece, const std::set<std::string>& colours);  // recolours it if need be

  std::unique_ptr<FruitFactory> factory;
  std::unique_ptr<GameRecord> gameRecord;
  std::unique_ptr<GamePromper> promper;
  std::unique_ptr<GProcessManager> processManager;
  CrashDelegate* crashDelegate = nullptr;
  std::vector<std::string> elements;
  engine::Node* hideLayer = nullptr;

  std::vector<Cell> liziCollectCells;
  std::vector<engine::Held<FruitPlatter>> fruitPlatters;
  std::vector<engine::Held<GiftPlatter>> giftPlatters;
  std::vector<engine::Held<RoseVine>> roseVines;
  engine::Held<GameTile> coala;

  engine::Vec2 touchStartPos;
  engine::Held<GameObject> touchedObject;
  Objects gameObjectsList;
  bool onlyTouched = false;  // nothing but a press has happened since the board was idle
  engine::Node* indicator = nullptr;

  State updateState = State::settle;
  int moveCount = 0;
  bool processesPending = false;
  bool needsMoves = true;
  GameProcess* firstProcess = nullptr;
  bool processHandled = false;
  float shakeWaitTime = 0;
  bool jamCrashed = false;
  bool guojCrashed = false;
  bool transEnabled = true;
  bool reshuffleFailed = false;  // until the next move

  bool autoCrashPending = false;
  std::deque<Objects> autoCrashGroups;

  bool promptsEnabled = true;
  std::vector<Objects> prompts;
  Objects shownPrompt;
  std::vector<std::pair<engine::Held<engine::Node>, float>> pulsingPaintNodes;  // with their own scales
  unsigned promptCursor = 0;
};
