// The main screen's counters, and the rewards that fly into them.
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/hub/counter_texts.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/map_buttons.h"
#include "engine/stage/actions.h"
#include "engine/widgets/loading_bar.h"
#include "engine/widgets/ui_file.h"
#include "framework/names/items.h"
#include "logic/credits.h"
#include "logic/logic.h"

using namespace engine;

namespace {

// Rewards can arrive faster than the 0.15 seconds this takes. An icon that is already moving is
// left alone, so that turns don't pile up and it ends upright.
void wiggle(Node* icon) {
  if (icon->runningActions() == 0)
    icon->run(
        sequence({rotateTo(0.025f, -30), rotateTo(0.05f, 30), rotateTo(0.05f, -30), rotateTo(0.025f, 0)}));
}

}  // namespace

void MainScene::loadCounters() {
  coinBg_ = rightPanel_.part("coin_bg");
  infoBg_ = leftPanel_.part("infobg");
  coinBg_.hide("fruit_0");
  rightPanel_.setText("time", clockText(0, ':'));

  const UiScene sparks = loadUiScene("ccs/lizi.csb");
  // An empty node stands in when the effect can't be loaded, so that showUnlimitedEnergy() can use
  // the pointer without a check.
  unlimitedEnergyEffect_ = sparks.root ? sparks.root.get() : Node::create();
  const Rect frame = infoBg_.find("frame_0")->box();
  unlimitedEnergyEffect_->setPosition(frame.x + frame.width / 2, frame.y + frame.height / 2);
  infoBg_.root()->addChild(unlimitedEnergyEffect_, 100);
  // One above the effect's 100, so that the icon stays in front of the sparks.
  infoBg_.find("shengming")->setZ(101);
  if (sparks.timeline) {
    sparks.timeline->play(1, true);
    unlimitedEnergyEffect_->run(sparks.timeline.get());
  }

  const auto plus = [this](const Ui& block, const char* name, Pop pop) {
    block.onClick(name, [this, pop] {
      // Asked at the time of the tap, not when the button is set up, as the answer changes while
      // the screen is in use.
      if (isBtnCanTouch()) gotoPop(pop);
    });
  };
  plus(coinBg_, "but_sgjia", Pop::addFruit);
  plus(leftPanel_, "but_zsjia", Pop::shop);
  plus(infoBg_, "but_tili", Pop::addEnergy);
}

void MainScene::setTip() {
  // Not covered by updataTreeFruit() below, which returns at once while the menu is hidden.
  showTreeFruit();
  updataCoin();
  updataEnegy();
  updataTreeFruit();
}

void MainScene::updataCoin() {
  leftPanel_.setText("zsnum", diamondTotalText(logic().player.getDiamond()));
  coinBg_.setText("sgnum", fruitTotalText(logic().player.getFruit()));
}

void MainScene::updataEnegy() {
  constexpr int kUntilNextLife = 2, kUntilUnlimitedEnds = 3;
  const bool unlimited = logic().isUnlimitEnegy();
  const int lives = logic().getenegy(), most = logic().getEnegyMax();
  // Zero lives at most would divide by zero. The division drops the fraction: 2 of 3 lives give
  // 66.
  const int64_t percent = most == 0 ? 0 : int64_t{lives} * 100 / most;
  infoBg_.find<LoadingBar>("enegy")->setPercent(unlimited ? 100 : static_cast<float>(percent));
  infoBg_.setText("tlnum", fillText("%d/%d", {lives, most}));
  infoBg_.setText("time", enegytimetip(unlimited ? kUntilUnlimitedEnds : kUntilNextLife));
  showJuiceEventHint();
  showUnlimitedEnergy(unlimited);
}

// The picture takes the place of the count of lives, so exactly one of the two shows.
void MainScene::showUnlimitedEnergy(bool unlimited) {
  unlimitedEnergyEffect_->setVisible(unlimited);
  infoBg_.show("img_tili", unlimited);
  infoBg_.show("tlnum", !unlimited);
}

void MainScene::showTreeFruit() {
  const int fruit = logic().player.gettreeFruit(), most = logic().player.getTreeFruitMax();
  coinBg_.find<LoadingBar>("fruit")->setPercent(static_cast<float>(fruit) * 100 / static_cast<float>(most));
  // The text stops at the maximum: 120 of 100 reads "100/100".
  coinBg_.setText("cmnum", fillText("%d/%d", {std::min(fruit, most), most}));
}

void MainScene::updataTreeFruit() {
  constexpr int kAskEvery = 10;
  if (isMenuHidden_) return;
  showTreeFruit();
  if (!logic().getIsFruit()) {
    rightPanel_.setText("time", getzhstr("fruit_nonet"));
    // While the crown's state isn't known, it is asked for again when the time is a multiple of
    // ten, such as 10 or 20. Zero is left out, though it would divide evenly.
    if (const int64_t now = logic().getAutotime(); now > 0 && now % kAskEvery == 0) logic().nt_fruitinfo("");
    return;
  }
  const FruitInfo& crown = logic().fruitInfo;
  coinBg_.show("fruit_0", crown.isGrab());
  if (crown.isGrab()) {
    // Without fruit to pick and with no time left, neither branch runs and the label keeps its
    // last text.
    rightPanel_.setText("time", getzhstr("fruit_full"));
  } else if (crown.time > 0) {
    rightPanel_.setText("time", clockText(crown.time, ':'));
  }
}

// What was won waits in Logic until its icon has arrived here.
void MainScene::creditReward(int item) {
  // Reached through Event::rewardArrived. Lives come under energyFlight, and other items change
  // nothing here.
  if (item == Item::fruit) {
    creditFruit(logic());
    wiggle(coinBg_.find("sjw"));
  } else if (item == Item::diamond) {
    creditDiamonds(logic());
    wiggle(infoBg_.find("zhuanshi"));
  } else if (item == Item::energyFlight) {
    creditLives(logic());
    wiggle(infoBg_.find("shengming"));
  }
}

void MainScene::showPendingDiamonds(int count, int source) {
  CommonRewardLayer::create(Item::diamond, count);
  // The diamonds are reported at once, but the counter follows two seconds later, when the event
  // leads to creditReward().
  logic().up_bonus_tool(Item::diamond, count, source, "");
  run(sequence({wait(2), call([] { logic().dispatchEvent(Event::rewardArrived, 0, Item::diamond, ""); })}));
}

void MainScene::flyNotificationBonuses() {
  constexpr float kApart = 0.2f;
  // Taken out of Logic in one go, so a second event finds an empty map and can't fly the same
  // bonuses twice.
  const std::map<int, int> bonuses = std::exchange(logic().notifyRewards, {});
  const Vec2 from = worldPoint({220, 852});
  // The first one brings the bag, which stays for the others.
  for (int i = 0; const auto& [item, count] : bonuses) {
    // With three bonuses the starts are 0, 0.2 and 0.4 seconds, and the first one holds for 0.4,
    // until the last has set off. An empty map never gets here, so the size minus one can't wrap
    // around.
    const float hold = i == 0 ? kApart * static_cast<float>(bonuses.size() - 1) : 0;
    get_anim(item, count, from, FlightTo::bag, kApart * static_cast<float>(i), hold, i > 0);
    ++i;
  }
}
