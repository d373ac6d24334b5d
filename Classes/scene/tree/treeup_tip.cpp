/*
 * Offers the ways to raise the tree by a level and keeps their buttons in step with the wait and
 * with the help of friends. init() first settles whether the stored wait belongs to another tree
 * level and, if so, resets it. After that a timer drives timeUpdate() each second, and each mail
 * list drives showHyHelp(). Every way that succeeds ends in upgrade(), with a price or without
 * one.
 */
#include "Classes/scene/tree/treeup_tip.h"

#include "Classes/config/config_param.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/tree/tree_screens.h"
#include "Classes/scene/tree/tree_upgrade.h"
#include "Classes/scene/tree/treeup_help.h"
#include "Classes/scene/tree/treeup_star.h"
#include "engine/stage/scene.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/loading_bar.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "logic/one_save.h"

namespace {

int diamondPrice() { return ConfigParam::getInstance()->getTreeupPrice(); }
int fruitPrice() { return logic().treeup(1); }

struct HelperSlot {
  const char *avatar, *placeholder, *name, *frame, *tick;
};
constexpr HelperSlot kHelperSlots[] = {
    {"image_tx_0_0", "Image_63", "name1", "kuang1", "select1"},
    {"image_tx_0", "Image_63_0", "name2", "kuang2", "select2"},
};

struct TimeUnit {
  const char* name;
  int seconds;
  int ofNext;  // how many make the next larger one
};
// The 100 for days has no larger unit behind it; it only keeps the figure to two digits.
constexpr TimeUnit kTimeUnits[] = {{"day", 86400, 100}, {"hour", 3600, 24}, {"min", 60, 60}, {"sec", 1, 60}};

}  // namespace

bool TreeupTip::init() {
  if (!BaseDialog::init()) return false;
  setTouchEnabled(true);
  ui_ = loadContent("ui/dssj_1");
  countdownX_ = ui_.find("label_all")->x();

  TreeUpInfo& wait = logic().treeUpInfo;
  // Settled once and kept while the dialog is open: as long as it is true, showHyHelp() passes
  // over all help messages and each mail list calls treeUpMsgBack() again.
  isNewLevel_ = wait.getTreeUpLevel() != logic().player.getTreeLv();
  if (isNewLevel_) {
    wait.reSet();
    logic().saveTreeUpInfo();
    logic().treeUpMsgBack();
  }
  // A wait that is already over gives 0 instead of a negative number, and 99 days is the most that
  // the two digits for days can show.
  remaining_ =
      static_cast<int>(std::clamp<int64_t>(wait.getTreeUpTime() - logic().getAutotime(), 0, 99 * 86400));
  timeUpdate();
  schedule("countdown", engine::TimerPlan::every(1), [this](float) { timeUpdate(); });

  showFigures();
  menuCallBack();
  showHyHelp();
  onEvent(Command::mailList, [this](int) {
    if (isNewLevel_) logic().treeUpMsgBack();
    showHyHelp();
  });
  return true;
}

void TreeupTip::showFigures() {
  const int won = logic().starNumOfTreeUp();
  const int needed = logic().starNeedOfTreeup();
  ui_.setText("diamond/num", diamondPrice());
  ui_.setText("fruit/num", fruitPrice());
  ui_.setText("numb_star1", won);
  ui_.setText("numb_star2", needed);
  // Multiplied before the division, which drops the fraction: 7 stars of 30 give 23, where 7 / 30
  // alone would be 0. If no stars are needed the bar stays empty, and nothing is divided by zero.
  ui_.find<engine::LoadingBar>("ProgressBar_82")
      ->setPercent(static_cast<float>(needed > 0 ? won * 100 / needed : 0));
  ui_.setText("txt_lv", logic().player.getTreeLv());
  ui_.setText("txt_lv2", logic().player.getTreeLv() + 1);
}

void TreeupTip::menuCallBack() {
  ui_.onClick("close", [this] { closeLayer(); });
  ui_.onClick("btn_qhybm", [] {
    if (passesTapGuard()) addToScene(TreeupHelp::create(), 0, 0);
  });
  ui_.onClick("btn_hqxx", [] {
    if (passesTapGuard())
      SceneManager::getInstance()->getRunningScene()->addChild(TreeupStar::create(), 0, "treeupstar");
  });
  ui_.onClick("btn_sj", [this] { payDiamonds(); });
  ui_.onClick("btn_sj_lan", [this] { payFruit(); });
  ui_.onClick("btn_sj1", [this] { upgrade(); });
  ui_.onClick("btn_sj2", [this] { upgrade(); });
}

void TreeupTip::timeUpdate() {
  // Each call takes a second off, the one made by init() as well. At 0 the paid buttons and their
  // prices give way to the free btn_sj2.
  remaining_ = std::max(remaining_ - 1, 0);
  const bool waits = remaining_ > 0;
  for (const char* paid : {"btn_sj", "btn_sj_lan", "diamond", "fruit"}) ui_.show(paid, waits);
  ui_.show("btn_sj2", !waits);

  float shift = 0;
  for (const TimeUnit& unit : kTimeUnits) {
    const std::string name = unit.name;
    // Larger units are hidden once the rest is too short for them; seconds stay even at 0. With
    // 3700 left, days are hidden and the others show 01, 01 and 40.
    const bool shows = remaining_ >= unit.seconds || unit.seconds == 1;
    ui_.show("image_" + name, shows);
    ui_.show("label_" + name, shows);
    ui_.setText("label_" + name,
                engine::fillText(waits ? "%02d" : "%d", {remaining_ / unit.seconds % unit.ofNext}));
    if (!shows) shift += 35;
  }
  // Each hidden unit moves the whole countdown 35 to the left of where the layout had it. It is
  // reckoned from the stored x, so the shifts don't add up from one second to the next.
  ui_.find("label_all")->setX(countdownX_ - shift);
}

void TreeupTip::showHyHelp() {
  std::vector<const Msg*> help;  // the latest first
  for (const auto& message : logic().msgList.messages)
    if (!isNewLevel_ && message->getType() == Msg::treeHelpGiven) help.insert(help.begin(), message.get());

  // Two messages fill both slots and trade the button that asks friends for the free upgrade. With
  // one message the second slot gets null and shows its placeholder.
  const bool isEnough = help.size() >= std::size(kHelperSlots);
  ui_.show("btn_qhybm", !isEnough);
  ui_.show("btn_sj1", isEnough);
  for (size_t slot = 0; slot < std::size(kHelperSlots); ++slot)
    showHelper(slot, slot < help.size() ? help[slot] : nullptr);
}

void TreeupTip::showHelper(size_t slot, const Msg* help) {
  const HelperSlot& nodes = kHelperSlots[slot];
  for (const char* name : {nodes.avatar, nodes.name, nodes.frame, nodes.tick})
    ui_.show(name, help != nullptr);
  ui_.show(nodes.placeholder, !help);
  if (!help) return;

  const std::string& id = help->getOptid();
  const PlayerInfo* known = slot == 0 ? logic().friends.get(id) : nullptr;
  setTxtName(ui_.text(nodes.name), known ? known->getName() : help->getName(), id, known ? 5 : 3);
  showHead(ui_.image(nodes.avatar), id, static_cast<unsigned>(genIdHash(id)), 70);
  auto* tick = ui_.find<engine::CheckBox>(nodes.tick);
  // The box is only a sign that this friend has helped, so the player can't untick it.
  tick->setTouchEnabled(false);
  tick->setTicked(true);
}

void TreeupTip::payDiamonds() {
  // Exactly the price is enough; with less, the shop opens and this dialog stays as it is.
  if (logic().player.getDiamond() < diamondPrice()) return addToScene(treeScreens::diamondShop(), 0, 0);
  upgrade(Item::diamond, diamondPrice());
}

void TreeupTip::payFruit() {
  const int price = fruitPrice();
  if (logic().player.getFruit() < price) return addToScene(treeScreens::moreFruit(price), 0, 0);
  upgrade(Item::fruit, price);
}

// A currency of 0 is the free way, taken after the wait or with enough help. The price is worked
// out by the caller, before the tree changes level.
void TreeupTip::upgrade(int currency, int price) {
  const OneSave whole(logic());
  // Comes before the payment, so that nothing is taken when the tree can't be raised.
  if (!upgradeTree()) return;
  if (currency != 0) {
    currency == Item::fruit ? logic().addfruit(-price, false) : logic().addcoin(currency, -price);
    logic().up_use_tool(currency, price, "treeup");
    logic().dispatchEventDelay(Event::goodsChanged, 0);
  }
  logic().dispatchEvent(Event::treeUpgraded, 0);
  // Comes last, as the dialog may be gone afterwards.
  removeFromParent();
}
