#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Classes/config/task_target.h"
#include "Classes/game/crash_delegate.h"
#include "Classes/scene/play/game_state.h"
#include "Classes/scene/play/refill.h"
#include "engine/input/layer.h"
#include "logic/funnel_steps.h"

class BaseLevelInfo;
class Boosters;
class Butterflies;
class CrushEffects;
class GameManage;
class LevelHud;
class WinBonus;
enum class LevelClassify;

// How the player came by the moves with which a level goes on.
enum class ContinueKind { bought = 0, voucher = 1, ownedItem = 2 };  // a video or a share counts as bought

// For a mode that shows the burst of a plain fruit itself: BaseGameLayer::onCrash() then only counts it.
inline constexpr CrashKind kCrashWithoutBurst{0};

// Plays one level: owns the board, counts moves and score, and leads to the win or the loss. What the level
// is about is the business of a subclass, one for each mode; README.md in this folder tells how to write one.
// By itself it has no goal, and is won when the moves run out. Engine thread only.
//
// Each group of operations is defined in the file that stands above it.
class BaseGameLayer : public engine::Layer, public CrashDelegate {
 public:
  // --- level_start.cpp
  // Of the class that level_modes.cpp names for the level's mode; null when its board can't be built.
  // The boosters are kinds of StartBooster. A team's target is copied, and may be null.
  static BaseGameLayer* create(const BaseLevelInfo* level, const std::vector<int>& toolIds,
                               const TaskTarget* target);
  static BaseGameLayer* create(const BaseLevelInfo* level, const TaskTarget* target);
  BaseGameLayer();
  ~BaseGameLayer() override;
  using Layer::init;
  virtual bool init(const BaseLevelInfo* level, const std::vector<int>& toolIds, const TaskTarget* target);
  void onEnter() override;
  void cleanUp() override;
  // Whether this is that level, and new enough to the player for its tutorial; with orNext also while the
  // level after it is not passed.
  bool isCanFTUE(int level, bool orNext, LevelClassify classify) const;

  // --- What a mode overrides, besides the reports of the board below
  virtual void initLevelMode(const BaseLevelInfo* level);  // scenery and goals; here, the market stall
  virtual void customerEnter() {}                          // the target tip is leaving
  virtual void updateStep() {}       // the board rests: at the start, after each move, after extra moves
  virtual void free3SecondCall() {}  // for each four seconds in which the player does nothing
  virtual int getLeftValue() { return 0; }  // what is still to do; 0 when the goal is reached
  virtual int getLeftPercent();             // the same, of the target value
  virtual void settimescale(float scale);   // of the whole game; a mode keeps its animals at their pace

  // --- What the level is, and how it stands
  const BaseLevelInfo& getLevelInfo() const { return *mLevelInfo; }
  const TaskTarget* getTaskTarget() const { return mTaskTarget ? &*mTaskTarget : nullptr; }
  bool isMainLine() const;  // only these levels keep their stars and scores
  int getLevelNum() const;  // under which its purchases are recorded
  GameManage& board() const { return *mGameManage; }
  GameState getGameState() const { return mGameState; }
  bool hasBegun() const { return !mTouchBlock && !mButtonsOff; }  // board, buttons and keys listen
  bool isFrozen() const { return mFrozen; }                       // for a dialog of its end
  int getSteps() const { return mSteps + mPendingSteps; }
  int getCountedSteps() const { return mSteps; }  // without those that are still being counted in
  int getScore() const { return mScore; }
  int getStars() const { return mStars; }
  int getTargetValue() const { return mTargetValue; }
  void setTargetValue(int value) { mTargetValue = value; }
  int getWinStep() const { return mWinStep; }  // the moves left when the goal was reached; -1 before
  void setWinStep(int steps) { mWinStep = steps; }
  int getFailCounts() const { return mFailCounts; }  // how often it went on with three moves
  void setFailCounts(int count) { mFailCounts = count; }
  int getAllFailCounts() const { return mAllFailCounts; }  // and how often at all
  void setAllFailCounts(int count) { mAllFailCounts = count; }
  int getJuiceCounts() const { return mJuiceCounts; }
  void setJuiceCounts(int count) { mJuiceCounts = count; }
  bool getVideo() const { return mVideo; }  // it has gone on for a video
  void setVideo(bool video) { mVideo = video; }

  // --- Its parts
  Boosters& boosters() const { return *mBoosters; }
  CrushEffects& effects() const { return *mEffects; }
  engine::Node& effectLayer() const { return *mEffectLayer; }  // shows nothing beyond the board's band

  // --- base_game_layer.cpp: moves, score, and the way from play to the end
  void addSteps(int count);  // they are counted in one by one
  void setCountedSteps(int steps);
  void recordUse(int item);  // of a booster or of extra moves, for the server: where, and how the level stood
  void setScore(int score);
  void update(float seconds) override;
  void onMoveStep() override;
  void onUpdate() override;
  void updateEliminate();  // praises a long cascade; for a mode that holds onUpdate() back
  // The goal is reached: no more moves count. False when it was already. showPassAnimation() must follow.
  bool setWillWin();

  // --- board_reports.cpp: what the board tells and asks, and places on it
  void onShapeCrash(Shape shape, int pieces) override;
  void onSwapEffectCrash(GameTile* first, GameTile* second) override;
  void onCrash(CrashKind kind, GameTile* tile, const std::string& cause) override;
  void onCollect(GameTile* tile, int amount) override;
  void onNoMoves(bool deadEnd) override;
  void onMessage(BoardMessage message, int, int, GameTile* sender) override;
  bool checkOtherCrush() override;
  bool isObjectBeHandled(GameObject* piece) override;
  bool isBestCrashDest(GameTile* tile) override;  // by isCustomType() of what the tile gives
  // The type names of new pieces: by the level's chances, and at a cell with settings of its own.
  virtual std::string onCreateObject();
  virtual std::string onCreateObjectEx(const FallParam& cell);
  void resetChess(bool recolour);                       // reshuffles, which takes two seconds
  engine::Vec2 convertTileToLayerPos(Cell cell) const;  // its middle
  static engine::Vec2 convertTileToLayerPos(Cell cell, const GameManage& board);
  engine::Sprite* getSpriteByType(const std::string& type) const;  // an icon; null without a picture

  // --- level_input.cpp
  bool onTouchBegan(const engine::Touch& touch) override;
  void onTouchMoved(const engine::Touch& touch) override;
  void onTouchEnded(const engine::Touch& touch) override;
  void onKeyReleased(int code) override;
  bool waitsForMove() const;  // a finger on the board would swap now
  void clickedPause();
  // Locks the board for something that the player has to watch. A tap breaks a lock after 11 s in which
  // nothing was crushed; they count from here.
  void holdBoard();

  // --- level_win.cpp
  void showPassAnimation();  // the banner; the bonus and the dialog follow by themselves
  void showGameWinLayer();

  // --- level_loss.cpp
  void showStepZero();
  void addStepGoonGame(int steps, ContinueKind kind);  // 3 or 5
  void showGameFailedLayer();

  // --- level_exit.cpp
  static void startGame(const BaseLevelInfo* level);  // opens the dialog before it
  void restartLevel();
  void nextLevel();
  void backToMain();
  void reportFailure(int levelId);  // to the statistics, with extraTj()
  void extraTj();                   // reports a level that was almost won

 protected:
  // Makes this the board on which is played: it gets its pieces from the level, and reports to it.
  void playOn(GameManage* board);
  GameManage* createBoard(const std::string& map) const;  // at the level's scale; null when it can't be read

  const BaseLevelInfo* mLevelInfo = nullptr;
  engine::Held<GameManage> mGameManage;
  Refill mRefill;
  int mCreashCounts = 0;  // fruits and chestnuts collected since the board last rested
  int64_t mPassTime = 0;  // wall clock, ms: the dialog of the win waits three seconds from then

 private:
  // level_start.cpp
  void enterFamily();
  bool buildBoard();
  void reportStart();
  void showTarget(const std::vector<int>& toolIds);
  void beginPlay();
  void releaseButtons();
  // base_game_layer.cpp
  void scheduleStep();
  void advanceGameState();
  void reportFunnel(FunnelStep::InLevel moment,
                    int value = FunnelValue::none) const;  // the first five levels
  void freeze();  // for a dialog: the board is locked and no longer updated
  void thaw();
  // board_reports.cpp
  void goOnWithoutMoves();
  // level_win.cpp
  void afterBanner(std::function<void()> step);
  void winLevel();
  void winSideLevel();
  void showActivityWinLayer();
  // level_loss.cpp
  void offerMoreMoves();
  void showActivityResult();
  // level_exit.cpp
  void leave();
  void handOverWin();

  std::optional<TaskTarget> mTaskTarget;
  std::unique_ptr<LevelHud> mHud;
  std::unique_ptr<Boosters> mBoosters;
  std::unique_ptr<CrushEffects> mEffects;
  std::unique_ptr<Butterflies> mButterflies;
  std::unique_ptr<WinBonus> mBonus;
  engine::Node* mEffectLayer = nullptr;

  GameState mGameState = GameState::playing;
  int mSteps = 0;
  int mPendingSteps = 0;
  int mUsedSteps = 0;
  bool mStepChanged = true;  // updateStep() is due
  int mScore = 0;
  int mFinishScore = 0;  // without the bonus
  int mStars = 0;
  int mComboCount = -1;  // groups matched since the board last rested, less one
  float mIdleTime = 0;
  int mTargetValue = 0;
  int mWinStep = -1;
  int mFailCounts = 0;
  int mAllFailCounts = 0;
  int mJuiceCounts = 0;
  bool mVideo = false;
  int mNextLevelNum = 0;  // which the map opens afterwards

  bool mTouchBlock = false;
  bool mFrozen = false;
  bool mButtonsOff = false;   // this level has switched all sprite buttons off
  int mRefusedTouchTime = 0;  // by Logic's clock
  int mFlushGoodsListenerId = 0;
};
