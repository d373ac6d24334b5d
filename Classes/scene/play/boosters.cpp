/*
 * Turns taps on the booster buttons into uses, charges or offers. A tap passes a few guards and
 * then goes to useTool() or, when the player has none, to offer(); a purchase leads back to
 * useTool() after a short wait. Shuffle and three moves act at once, while the hammer, the cross
 * bomb and the wand are armed under a mask and charged when useToolEffect() finds a tile. Uses can
 * be free through a running tutorial step, mToolGuide or mFreeShuffles.
 */
#include "Classes/scene/play/boosters.h"

#include "Classes/audio/audio.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/booster_shows.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/level_screens.h"
#include "Classes/scene/play/tool_mask_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/clock.h"
#include "framework/names/child_tags.h"
#include "framework/names/tutorial_steps.h"
#include "framework/views/toast.h"
#include "logic/logic.h"
#include "source/pelora/pay/pay_manager.h"

namespace {

// The id of a timed twin is that of its item plus this distance. useTool() tells the two apart by
// id > kTimedTwin, so a plain id must not exceed it.
constexpr int kTimedTwin = Item::timedHammer - Item::hammer;
constexpr int kMaskTag = 999;
constexpr int64_t kMillisBetweenTaps = 401;

struct Lesson {
  int level;
  int tool;
  int step;
};
constexpr Lesson kLessons[] = {{8, Item::hammer, TutorialStep::hammer},
                               {14, Item::crossBomb, TutorialStep::crossBomb},
                               {17, Item::shuffle, TutorialStep::shuffle},
                               {23, Item::magicWand, TutorialStep::magicWand}};

FTUEManager& tutorial() { return *FTUEManager::getInstance(); }

bool finishTutorialStep() {
  if (!tutorial().isDoingFTUE()) return false;
  tutorial().finishFTUE(false);
  return true;
}

// The tile that a booster would hit at that place of the board, if it takes it.
GameTile* targetOf(int tool, const GameManage& board, engine::Vec2 position) {
  GameTile* tile =
      position.x > 0 && position.y > 0 ? board.getCrashElemOfPos(board.postion2Pos(position)) : nullptr;
  if (!tile) return nullptr;
  if (const auto* cover = dynamic_cast<GameTop*>(tile); cover && !cover->crashEffect) return nullptr;
  const std::string type = tile->getNormalType();
  // The large mud monster, an empty pie and a chestnut
  if (type == "obstacle_08_02" || type == "obstacle_10_00" || type == kChestnut) return nullptr;
  if (tool == Item::magicWand && (!tile->getTileType().isFruit() || type == kRainbow)) return nullptr;
  return tile;
}

// What the sales channel wants offered for money, as a kind of GameAddTool; nothing for the shop's own
// dialog.
std::optional<int> moneyOfferKind() {
  constexpr int kBoosterGiftPosition = 6;
  if (Logic::IsGooglePlay()) return std::nullopt;
  switch (pelora::pay::PayManager::getGiftCtrlFlagUse(kBoosterGiftPosition)) {
    case 4:
      return 2;
    case 6:
      return 3;
    case 7:
      return 4;
    case 8:
      return std::nullopt;
    default:
      return 1;
  }
}

}  // namespace

// Offers hand their callbacks on to popups and shops, which are not the level's children.
template <class Callable>
auto Boosters::whileInLevel(Callable callable) {
  // The weak pointer expires with mAlive, when the Boosters object is destroyed, so a callback
  // that comes later does nothing instead of using a dangling this. The arguments pass through,
  // which suits refresh() as well as the close functions that take a bool.
  return [alive = std::weak_ptr(mAlive), callable](auto... arguments) {
    if (!alive.expired()) callable(arguments...);
  };
}

Boosters::Boosters(BaseGameLayer& level)
    : mLevel(level),
      mBar(level, level.getLevelInfo().getClassify() != LevelClassify::activity,
           [this](int tool) { onClicked(tool); }) {}

// --- The bar

void Boosters::startTutorialGuide() {
  for (const Lesson& lesson : kLessons) {
    if (!mLevel.isCanFTUE(lesson.level, false, LevelClassify::mainLine) ||
        !tutorial().willDoFTUE(lesson.step))
      continue;
    // A free shuffle is counted, since shuffle() uses up that count itself. The other lessons
    // share one flag, which isGift() ties to the right tool through the level number.
    if (lesson.tool == Item::shuffle)
      ++mFreeShuffles;
    else
      mToolGuide = true;
    mBar.startToolTipAction(lesson.tool);
  }
}

bool Boosters::isGift(int tool) const {
  return mToolGuide && std::ranges::any_of(kLessons, [&](const Lesson& lesson) {
           return lesson.tool == tool && lesson.level == mLevel.getLevelInfo().getNum();
         });
}

void Boosters::flushGoodsNum() {
  for (const int tool : kBoosters) updateToolNums(tool);
}

void Boosters::updateToolNums(int tool) {
  using Badge = BoosterBar::Badge;
  // The first case that fits decides the badge, in the order in which a use is paid for: free
  // shuffles, the lesson's gift, the timed twin, the plain stock. With none of these the badge
  // offers to buy.
  logic().gettools().delNumbzero();
  if (tool == Item::shuffle && mFreeShuffles > 0) return mBar.showBadge(tool, Badge::free, mFreeShuffles);
  if (isGift(tool)) return mBar.showBadge(tool, Badge::free, 1);
  if (logic().gettoolnum(tool + kTimedTwin) > 0) return mBar.showBadge(tool, Badge::timed);
  const int count = logic().gettoolnum(tool);
  mBar.showBadge(tool, count > 0 ? Badge::count : Badge::buy, count);
}

void Boosters::recommendFor(int steps) {
  mBar.hideToolTips({Item::hammer, Item::crossBomb, Item::magicWand, Item::threeMoves});
  // With 1, 3 or 4 moves left, just the three moves are suggested. With 2, an order level also
  // gets the wand, a boss level the cross bomb and the wand, and other modes the cross bomb and
  // the hammer.
  if (steps > 4 || steps == 0) return;
  mBar.startToolTipAction(Item::threeMoves);
  if (steps != 2) return;
  const LevelModeType mode = mLevel.getLevelInfo().getLevelModeType();
  if (mode != LevelModeType::order) mBar.startToolTipAction(Item::crossBomb);
  const bool wantsColours = mode == LevelModeType::order || mode == LevelModeType::boss;
  mBar.startToolTipAction(wantsColours ? Item::magicWand : Item::hammer);
}

void Boosters::stopRecommending(int steps) {
  mBar.hideToolTips({Item::hammer, Item::shuffle, Item::magicWand});
  if (steps > 4) mBar.hideToolTips({Item::threeMoves});
}

// --- Using one

void Boosters::onClicked(int tool) {
  if (mLevel.getGameState() != GameState::playing) return;
  // The offer for diamonds locks the board itself, so a tap must still get through while it is
  // open, or the player could not switch to another booster.
  if (!mLevel.board().isTouchAble() && !mLevel.childByTag(ChildTag::boosterPurchase)) return;
  const int64_t now = engine::wallMillis();
  // If the wall clock has been set back, the tap counts; without the first test the buttons could
  // stay dead until the clock caught up.
  if (now >= mLastToolClick && now - mLastToolClick < kMillisBetweenTaps) return;
  mLastToolClick = now;
  logic().up_click_gametool(tool, 0);
  if (!remove1001(tool)) return;

  if (logic().gettoolnum(tool + kTimedTwin) > 0) return useTool(tool + kTimedTwin);
  const bool isFree =
      tutorial().isDoingFTUE() || isGift(tool) || (tool == Item::shuffle && mFreeShuffles > 0);
  if (isFree || logic().gettoolnum(tool) > 0) return useTool(tool);
  offer(tool);
}

void Boosters::useTool(int id) {
  const int tool = id > kTimedTwin ? id - kTimedTwin : id;
  const bool actsAtOnce = tool == Item::shuffle || tool == Item::threeMoves;
  mLevel.board().touchOutSide();
  // For a booster that still needs a tile, the gift stays until the strike, so that leaving the
  // mask does not use it up.
  if (finishTutorialStep() && actsAtOnce) mToolGuide = false;

  if (tool == Item::shuffle) shuffle(id);
  if (tool == Item::threeMoves) addThreeMoves();
  if (tool == Item::hammer || tool == Item::crossBomb || tool == Item::magicWand) arm(tool);
}

// Logic takes the timed twin first.
void Boosters::charge(int tool, int recordedId) {
  logic().usetool(tool, 1, nullptr, 0);
  mLevel.recordUse(recordedId);
}

void Boosters::addThreeMoves() {
  mLevel.holdBoard();
  showThreeMoves(mLevel);
  ++mUsedTools;
  charge(Item::threeMoves, Item::threeMoves);
  audio_use_tool(Item::threeMoves);
  updateToolNums(Item::threeMoves);
}

void Boosters::shuffle(int id) {
  mLevel.board().touchChess();
  // If the board is locked after touchChess(), nothing is shuffled, charged or counted.
  if (!mLevel.board().isLock()) {
    if (mFreeShuffles > 0)
      --mFreeShuffles;
    else
      charge(Item::shuffle, id);
    mLevel.resetChess(false);
    ++mUsedTools;
  }
  updateToolNums(Item::shuffle);
}

void Boosters::arm(int tool) {
  ToolMaskLayer* mask = ToolMaskLayer::create(tool);
  if (!mask) return;
  // Set only once there is a mask, whose exit callback disarms the tool again. Nothing is charged
  // at this point.
  mSelectedTool = tool;
  mask->setExitCallback([this] { mSelectedTool = 0; });
  mLevel.addChild(mask, LevelZ::boosterMask, kMaskTag);
}

bool Boosters::useToolEffect(engine::Vec2 location) {
  const int tool = mSelectedTool;
  const bool isTaught = finishTutorialStep();
  if (isTaught) mToolGuide = false;

  GameTile* target = targetOf(tool, mLevel.board(), mLevel.board().convertToChessPos(location));
  if (!target) {
    Toast::showText(EvtLayer::getzhstr("toolerror"));
    return false;
  }
  mLevel.holdBoard();
  showBooster(mLevel, tool, target);
  // The lesson's gift is used up, a use during a running tutorial step costs nothing, and any
  // other is charged. The badge is refreshed after this, so that it shows the new stock.
  if (isGift(tool))
    mToolGuide = false;
  else if (!isTaught)
    charge(tool, tool);
  updateToolNums(tool);
  mLevel.removeChildByTag(kMaskTag);
  ++mUsedTools;
  return true;
}

// --- Buying one

// An offer bears the tag 1001.
bool Boosters::remove1001(int tool) {
  if (mLevel.childByTag(ChildTag::boosterPurchase) && mOfferedTool == tool) return false;
  mLevel.removeChildByTag(ChildTag::boosterPurchase);
  return true;
}

void Boosters::offer(int tool) {
  const auto refresh = whileInLevel([this] { flushGoodsNum(); });
  // Four offers are tried in turn, each when the one before yields nothing: the dialog of kind 0,
  // the gift pack, the dialog for money and the item shop. Just the first holds the board and
  // bears the tag that onClicked() looks for.
  if (BaseDialog* dialog = level_screens::boosterOffer(tool, 0, refresh)) {
    mLevel.holdBoard();
    return showOffer(*dialog, tool, ChildTag::boosterPurchase);
  }
  if (BaseDialog* gift = PWManager::getInstance()->show(GiftKind::pack, GiftPosition::booster, tool, false)) {
    return gift->setCloseFunc(whileInLevel([this, tool](bool bought) {
      if (bought) useWhenBought(tool, "buy_usetool_gift");
    }));
  }
  const std::optional<int> kind = moneyOfferKind();
  if (BaseDialog* dialog = kind ? level_screens::boosterOffer(tool, *kind, refresh) : nullptr)
    return showOffer(*dialog, tool, ChildTag::levelDialog);
  if (engine::Node* shop = level_screens::itemShop(refresh)) mLevel.addChild(shop, 30, ChildTag::levelDialog);
}

// The offer for diamonds leaves the screen open to taps, so the board is locked while it shows.
void Boosters::showOffer(BaseDialog& dialog, int tool, int tag) {
  mOfferedTool = tool;
  dialog.setCloseFunc(whileInLevel([this, tool, tag](bool bought) {
    // The hold taken in offer() ends here, whether or not anything was bought; useWhenBought()
    // then takes its own.
    if (tag == ChildTag::boosterPurchase) mLevel.board().unlock();
    if (bought) useWhenBought(tool, "buy_usetool");
  }));
  mLevel.addChild(&dialog, LevelZ::boosterOffer, tag);
}

void Boosters::useWhenBought(int tool, const char* timerKey) {
  mLevel.holdBoard();
  mLevel.scheduleOnce(timerKey, 0.75f, [this, tool] {
    // This must come before useTool(), because shuffle() does nothing on a locked board.
    mLevel.board().unlock();
    flushGoodsNum();
    useTool(tool);
  });
}
