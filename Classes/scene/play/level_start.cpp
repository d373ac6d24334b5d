// From the making of the play layer to the player's first move.

#include "Classes/audio/audio.h"
#include "Classes/config/config_event.h"
#include "Classes/config/level_groups.h"
#include "Classes/config/level_info.h"
#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/common/load_bridge_layer.h"
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/board_border.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/butterflies.h"
#include "Classes/scene/play/crush_effects.h"
#include "Classes/scene/play/game_target_tip.h"
#include "Classes/scene/play/level_hud.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/level_modes.h"
#include "Classes/scene/play/scenery.h"
#include "Classes/scene/play/start_boosters.h"
#include "Classes/scene/play/win_bonus.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/sound/sound.h"
#include "engine/stage/actions.h"
#include "framework/common_util.h"
#include "framework/names/child_tags.h"
#include "framework/names/events.h"
#include "framework/names/tutorial_steps.h"
#include "framework/views/zk_button.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"

using namespace engine;

namespace {

// Searched by halving in beginPlay, so the numbers must stay in rising order; one put in the wrong
// place may not be found.
constexpr int kLevelsWithTutorial[] = {1,   2,   3,   4,   5,   6,   7,   8,   9,   10,  13,  14,  16,
                                       17,  22,  23,  25,  30,  32,  37,  42,  49,  54,  61,  73,  85,
                                       97,  109, 110, 133, 169, 205, 217, 241, 289, 337, 373, 409, 433,
                                       457, 481, 505, 529, 553, 565, 589, 613, 637, 661, 685, 709};

// These may lock the board while they are built.
constexpr LevelModeType kModesUnlockedAtStart[] = {
    LevelModeType::mud,     LevelModeType::iceCandy, LevelModeType::juice,      LevelModeType::popsicles,
    LevelModeType::ladybug, LevelModeType::path,     LevelModeType::bossForward};

// Paths below spine/ without an ending, as preload adds .json and .atlas itself.
constexpr const char* kEffectSkeletons[] = {
    "jiaohuan_Export/jiaohuan", "tx_jcxc/xiaochu1", "daoju_export/daoju", "daoju_export/daoju_xuanfeng",
    "daoju_export/zdxiao",      "cpwb_export/cpwb", "xxxexport/xxx",      "tishiyu_export/zxm",
    "bsxh_Export/bsxh"};

// Reads sounds and skeletons while the layer is being made, so that their first use in play
// needn't wait for the disk. The tutorial's skeletons are read only for a player who may see them.
void preload(LevelModeType mode, bool forNewcomer) {
  for (const std::string& sound : CommonUtil::getFilenameListFromTxt("music/game/list.txt"))
    sound::preloadEffect("music/game/" + sound);

  const auto load = [](const std::string& files) {
    SkeletonAnimationEx::getInstance()->loadSkeletonAnimation("spine/" + files + ".json",
                                                              "spine/" + files + ".atlas");
  };
  for (const std::string colour : color_effec) {
    load("fruitEle/" + colour);
    load("tx_jctx/jnx_" + colour);
  }
  for (const char* files : kEffectSkeletons) load(files);
  // A mode that BaseGameLayer plays itself has no row here, and so no animals to read.
  if (const auto row = levelModes().find(mode); row != levelModes().end())
    for (const std::string& animal : row->second.animals) load("animal/" + animal);
  if (!forNewcomer) return;
  load("xsyd/xsyd");  // the tutorial's little films
  load("xsyd2/xsyd");
}

// Each stage of the juice event drops only so much.
std::optional<int> juiceLimitOf(const BaseLevelInfo& level) {
  // No value means that the level isn't of the event, which differs from the 0 given below.
  if (level.getClassify() != LevelClassify::juiceEvent) return std::nullopt;
  const ConfigEvent& event = *ConfigEvent::getInstance();
  const std::vector<int> limits[] = {event.getLvDropMax1(), event.getLvDropMax2(), event.getLvDropMax3(),
                                     event.getLvDropMax4(), event.getLvDropMax5()};
  const int stage = logic().getCurrentLevel();
  // Stage 1 reads the first list. A stage out of range or an empty list gives 0. The array has
  // five lists, so kStagesOfAJuiceRun must not grow past 5 without a sixth.
  return stage >= 1 && stage <= kStagesOfAJuiceRun && !limits[stage - 1].empty() ? limits[stage - 1].front()
                                                                                 : 0;
}

// Shows its children between the boosters and the scenery.
ClippingNode* createBand(float sceneryHeight) {
  const Size window = windowSize();
  DrawNode* beyond = DrawNode::create();
  // The two rectangles mark what is hidden, since the clipping is inverted. In a window 1136 high
  // with scenery of 326, children show from y 90 to 810.
  beyond->rectangle({0, 0, window.width, 90}, {});
  beyond->rectangle({0, window.height - sceneryHeight, window.width, sceneryHeight}, {});
  ClippingNode* band = ClippingNode::create(beyond);
  band->setInverted(true);
  return band;
}

// For orders this is the number of different things wanted, for chestnuts the number to collect,
// and 0 for all other modes. Both the class and the mode have to fit.
int countForTip(const BaseLevelInfo& level) {
  const auto* orders = dynamic_cast<const OrderLevelInfo*>(&level);
  const auto* snacks = dynamic_cast<const SnackLevelInfo*>(&level);
  if (orders && level.getLevelModeType() == LevelModeType::order)
    return static_cast<int>(orders->getTargetCounts().size());
  return snacks && level.getLevelModeType() == LevelModeType::chestnut ? snacks->getTargetCounts() : 0;
}

}  // namespace

BaseGameLayer* BaseGameLayer::create(const BaseLevelInfo* level, const std::vector<int>& toolIds,
                                     const TaskTarget* target) {
  // Without a level there is no mode to look up, so the caller gets null and has to check for it.
  if (!level) return nullptr;
  const auto row = levelModes().find(level->getLevelModeType());
  return row != levelModes().end() ? row->second.create(level, toolIds, target)
                                   : createWith<BaseGameLayer>(level, toolIds, target);
}

BaseGameLayer* BaseGameLayer::create(const BaseLevelInfo* level, const TaskTarget* target) {
  return create(level, {}, target);
}

// These helpers get a layer that has no level and no board yet, so they can't use either while
// they are made. The HUD and the boosters do need them and are made in init.
BaseGameLayer::BaseGameLayer()
    : mEffects(std::make_unique<CrushEffects>(*this)),
      mButterflies(std::make_unique<Butterflies>(*this)),
      mBonus(std::make_unique<WinBonus>(*this)) {}

// Also runs after an init that failed, when there may be no board. The button flag, the time scale
// and the listener outlive the layer, so they have to be put back or removed here; a listener left
// behind would call into a dead layer.
BaseGameLayer::~BaseGameLayer() {
  releaseButtons();
  BaseGameLayer::settimescale(1);
  logic().removeEventListener(Event::goodsGranted, mFlushGoodsListenerId);
  if (mGameManage) mGameManage->setCrashDelegate(nullptr);
}

// The order counts: the level is stored before anything asks for it, the board is built before the
// HUD, the boosters and the mode, and updates are scheduled once these are there.
bool BaseGameLayer::init(const BaseLevelInfo* level, const std::vector<int>& toolIds,
                         const TaskTarget* target) {
  if (!Layer::init()) return false;
  logic().checkLimitTool();
  mLevelInfo = level;
  // Without a target the member keeps its default value.
  if (target) mTaskTarget = *target;
  mSteps = level->getStep();
  PopWindowManager::getInstance()->clearWindows();
  enterFamily();

  const LevelModeType mode = level->getLevelModeType();
  // isCanFTUE compares with mLevelInfo, so this can't move above the line that sets it.
  preload(mode, isCanFTUE(level->getNum(), false, LevelClassify::mainLine));
  if (!buildBoard()) return false;
  mHud = std::make_unique<LevelHud>(*this, *level, [this] { clickedPause(); });
  mBoosters = std::make_unique<Boosters>(*this);
  // The callback uses mBoosters, so it is added after they exist. The id is kept for the
  // destructor.
  mFlushGoodsListenerId = logic().addEventListener(Event::goodsGranted, 0, "", this, [this](auto&&...) {
    log("BaseGameLayer::evtListener EVT_FLUSH_GOODS");
    mBoosters->flushGoodsNum();
    return 0;
  });

  initLevelMode(level);
  if (mode != LevelModeType::path) initBorder(board());
  mode == LevelModeType::boss ? audio_play_boss_game() : audio_play_bg_game();
  reportStart();
  showTarget(toolIds);
  mBoosters->startTutorialGuide();
  scheduleUpdate();
  mHud->addLevelName();
  mBoosters->flushGoodsNum();
  return true;
}

// The plain layer takes the scenery of the order mode, whatever the level.
void BaseGameLayer::initLevelMode(const BaseLevelInfo*) { addScenery(*this, LevelModeType::order); }

// The loading screen goes only when this layer is on the stage. Touches arrive from now on, but
// mTouchBlock makes onTouchBegan refuse them until the tip is leaving.
void BaseGameLayer::onEnter() {
  Layer::onEnter();
  LoadBridgeLayer::closeLoadLayer();
  setTouchEnabled(true);
}

void BaseGameLayer::cleanUp() {
  releaseButtons();
  Layer::cleanUp();
}

// Records which family of levels is being played, which the offers, the loss and the win ask for
// later. Only the default case sets the current level; for the other families it stays as whoever
// opened the level left it.
void BaseGameLayer::enterFamily() {
  switch (mLevelInfo->getClassify()) {
    case LevelClassify::juiceEvent:
      return logic().setSceneJion(SCENE_JION_JUICE_EVENT);
    case LevelClassify::sideLine:
      return logic().setSceneJion(SCENE_JION_SIDE_LINE);
    case LevelClassify::activity:
      return logic().setSceneJion(SCENE_JION_ACTIVITY);
    default:
      logic().setSceneJion(SCENE_JION_MAIN);
      logic().setCurrentLevel(mLevelInfo->getNum());
      if (const auto step = FunnelStep::ofLevel(mLevelInfo->getNum(), FunnelStep::InLevel::enter))
        logic().eventTest(*step, FunnelValue::none);
  }
}

// False when the level has no map or its first map makes no board, and init then fails as well.
bool BaseGameLayer::buildBoard() {
  // The scenery of these reaches further down, and effects may fly over it.
  const bool isOpenAir = mLevelInfo->getClassify() == LevelClassify::sideLine ||
                         mLevelInfo->getLevelModeType() == LevelModeType::bossForward;
  Node* effectBand = isOpenAir ? Node::create() : createBand(326);
  mEffectLayer = Layer::create();
  effectBand->addChild(mEffectLayer, 16);
  addChild(effectBand, LevelZ::effects);

  // createBoard asks mRefill which pieces may fall, so this has to come first.
  mRefill = Refill(*mLevelInfo, juiceLimitOf(*mLevelInfo));
  const std::vector<std::string>& maps = mLevelInfo->mapPathVec;
  GameManage* first = maps.empty() ? nullptr : createBoard(maps.front());
  if (!first) return false;
  first->setPosition(getChessPosition(*first));
  playOn(first);
  // The board is clipped in open air too, only 30 lower: what hides it is 356 high there instead
  // of 326.
  Node* boardBand = createBand(isOpenAir ? 356 : 326);
  boardBand->addChild(first);
  addChild(boardBand, LevelZ::board, "ClippingNodeChess");
  return true;
}

// The board is handed back without a parent, a place or callbacks; playOn and the caller see to
// these. Null when the map can't be made into a board.
GameManage* BaseGameLayer::createBoard(const std::string& map) const {
  GameManage* board = GameManage::create(map, mRefill.fallTypes());
  if (board) board->setScale(kBoardScale);
  return board;
}

// Makes this the board in play. From now on it asks the layer for new pieces and reports its
// crushes to it, so the layer must outlive these calls or unhook itself, as the destructor does.
void BaseGameLayer::playOn(GameManage* board) {
  mGameManage = board;
  board->setGenarateFunction([this] { return onCreateObject(); });
  board->setGenarateFunctionEx([this](const FallParam& cell) { return onCreateObjectEx(cell); });
  board->setCrashDelegate(this);
}

void BaseGameLayer::reportStart() {
  const int number = mLevelInfo->getNum();
  const LevelClassify kind = mLevelInfo->getClassify();
  const auto report = [number](const char* key) { logic().eventSelf(fillText(key, {number}), "", false); };
  if (kind == LevelClassify::juiceEvent) {
    logic().start_stage(-1, kind);
    report("activitylv_%d");
  } else if (kind == LevelClassify::sideLine) {
    // A side map is started once, with its first stage: number 1 starts map 1, and number
    // kStagesOfASideMap + 1 starts map 2. The stages between send only the event.
    if ((number - 1) % kStagesOfASideMap == 0)
      logic().start_stage((number - 1) / kStagesOfASideMap + 1, kind);
    report("eventlv%d");
  } else if (kind != LevelClassify::activity) {
    logic().start_stage(number, kind);
    report("level_%d");
  }
}

// The board takes touches 1.5 s after the tip has begun to leave; buttons and keys 0.5 s after it has gone.
void BaseGameLayer::showTarget(const std::vector<int>& toolIds) {
  GameTargetTip* tip = GameTargetTip::create(mLevelInfo->getLevelModeType(), countForTip(*mLevelInfo));
  // The tag is that of the level's dialog, so neither the pause button nor the back key opens the
  // pause while the tip is there.
  addChild(tip, LevelZ::targetTip, ChildTag::levelDialog);
  tip->setExitCallback([this] { run(sequence({wait(0.5f), call([this] { beginPlay(); })})); });
  flyInStartBoosters(*this, toolIds);

  mTouchBlock = true;
  mButtonsOff = true;
  // The flag is shared by all buttons of this class. mButtonsOff remembers that this layer has
  // cleared it, so that releaseButtons sets it again just once.
  ZkButton::setTouchFlag(false);
  tip->setDownCall([this] {
    scheduleOnce("touchflag0", 0.25f, [this] { customerEnter(); });
    scheduleOnce("touchflag1", 1.5f, [this] { mTouchBlock = false; });
  });
  // Without start boosters the tip moves at once. Otherwise it stays hidden for 1.3 s while they
  // fly in.
  if (toolIds.empty()) return tip->startMove();
  tip->setVisible(false);
  scheduleOnce("temptool", 1.3f, [tip = Held(tip)] {
    tip->setVisible(true);
    tip->startMove();
  });
}

void BaseGameLayer::beginPlay() {
  FTUEManager& tutorial = *FTUEManager::getInstance();
  const int number = mLevelInfo->getNum();
  // Every activity level gets the same step, whatever its number. The others must be in the list
  // and pass isCanFTUE, and as a level has a single kind, at most one of the two steps below is
  // shown.
  if (logic().getSceneJion() == SCENE_JION_ACTIVITY) {
    tutorial.showFTUE(TutorialStep::activityLevel);
  } else if (std::ranges::binary_search(kLevelsWithTutorial, number)) {
    if (isCanFTUE(number, false, LevelClassify::sideLine))
      tutorial.showFTUE(TutorialStep::ofSideLevel(number));
    if (isCanFTUE(number, false, LevelClassify::mainLine)) tutorial.showFTUE(TutorialStep::ofLevel(number));
  }
  if (std::ranges::count(kModesUnlockedAtStart, mLevelInfo->getLevelModeType()) > 0) board().unlock();
  setKeysEnabled(true);
  releaseButtons();
}

// Called from beginPlay, cleanUp and the destructor, so that leaving during the tip can't keep the
// buttons off. The exchange lets only the first call after showTarget do anything.
void BaseGameLayer::releaseButtons() {
  if (std::exchange(mButtonsOff, false)) ZkButton::setTouchFlag(true);
}

// Whether the tutorial of this level may show; it is false for any level or kind other than the
// one being played.
bool BaseGameLayer::isCanFTUE(int level, bool orNext, LevelClassify classify) const {
  if (level != mLevelInfo->getNum() || classify != mLevelInfo->getClassify()) return false;
  // On the side line the level counts as new while the current one is the furthest reached.
  if (classify == LevelClassify::sideLine) return logic().getCurrentLevel() == logic().player.getFxtoplv();
  const auto isNew = [](int number) { return !logic().passList.findPassrec(number); };
  // With 5 passed and 6 not, level 5 gives false, but true with orNext.
  return classify == LevelClassify::mainLine && (isNew(level) || (orNext && isNew(level + 1)));
}
