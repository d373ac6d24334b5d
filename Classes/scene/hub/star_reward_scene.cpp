/*
 * Fills the sliding panel with the next star reward, rows for the tree's levels and the jump
 * buttons that come and go with it. What it shows is read from logic() and the config tables and
 * written straight into the widgets, so a change appears once an event or a claim calls
 * updataList() or showDot(). The widgets hold state too: updateTips() works out the dot on the
 * toggle button from two other dots and from whether the claim button is enabled, so it has to run
 * after those are set.
 */
#include "Classes/scene/hub/star_reward_scene.h"

#include "Classes/config/config_star_reward.h"
#include "Classes/config/config_tool.h"
#include "Classes/config/config_tree.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/hub/map_buttons.h"
#include "engine/stage/actions.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/loading_bar.h"
#include "logic/logic.h"

using namespace engine;

namespace {

struct JumpButton {
  const char* node;
  StarRewardScene::Jump jump;
  const char* label;
};
constexpr JumpButton kJumpButtons[] = {
    {"cloud", StarRewardScene::Jump::cloud, "btn_cloud"},
    {"top", StarRewardScene::Jump::top, "btn_top"},
    {"trunk", StarRewardScene::Jump::trunk, "btn_trunk"},
};

// A whole of 0 gives 0 rather than a division by zero, as when two rewards need the same number of
// stars.
float percentOf(float part, int whole) { return whole == 0 ? 0 : part * 100 / static_cast<float>(whole); }

// Both lists need an entry, since the callers take front() of each.
bool hasGoods(const CfgStarRewardinfo& reward) {
  return !reward.rewardIds.empty() && !reward.rewardCounts.empty();
}

}  // namespace

bool StarRewardScene::init() {
  if (!SlidingPanel::init()) return false;
  ui_ = Ui::load("ui/main_cell_2", this);
  setGround(ui_.widget("Image_di"));
  list_ = ui_.find<ListView>("list");
  ui_.onClick("btn_lq", [this] { claim(); });
  ui_.onClick("btn_xx", [this] { toggle(); });
  // The buttons start as a closing slide leaves them, unseen and shrunk to nothing. Their handlers
  // may keep a reference to the entry because the table is static.
  for (const JumpButton& button : kJumpButtons) {
    ui_.find(button.node)->setOpacity(0);
    ui_.find(button.node)->setScale(0);
    ui_.onClick(button.node, [this, &button] {
      if (jumpCallback_) jumpCallback_(button.jump);
      hideMenu();
      reportMapTap(button.label);
    });
  }
  // This goes before showDot(), which reads the enabled state of btn_lq through updateTips().
  updataList();
  fixList(list_, "star_scheduleName1");
  showDot("cloud", logic().getcloudDt() == 0);
  showDot("top", logic().fruitInfo.isGrab());
  return true;
}

void StarRewardScene::initEvt() {
  onEvent(Event::cloudReady, [this](int) { showDot("cloud", true); });
  onEvent(Event::rainStarted, [this](int) { showDot("cloud", false); });
  for (const int event : {+Event::treeFruitChanged, +Event::treeFruitRefreshed, +Command::harvest})
    onEvent(event, [this](int) { showDot("top", logic().fruitInfo.isGrab()); });
  onEvent(Event::starCountChanged, [this](int) { updataList(); });
}

void StarRewardScene::toggle() {
  if (!isBtnCanTouch()) return;
  doAction();
  if (toggleCallback_) toggleCallback_();
  finishTutorialStep();
}

void StarRewardScene::claim() {
  if (!logic().fetch_starreward(true)) return;
  // Copied before the second fetch_starreward(), so that the goods on show are those being
  // claimed. The redraw comes after it because updataList() asks for the reward anew.
  const CfgStarRewardinfo reward = logic().get_starreward();
  if (hasGoods(reward)) CommonRewardLayer::create(reward.rewardIds.front(), reward.rewardCounts.front());
  logic().fetch_starreward(false);
  updataList();
  updateTips();
}

void StarRewardScene::clickCell(int treeLevel) {
  logic().dispatchEventDelay(Event::starRewardRowTapped, 0, treeLevel, "");
  hideMenu();
}

void StarRewardScene::updataList() {
  showNextReward();
  list_->removeAllRows();
  const Held<Panel> open = loadByccs("ui/main_cell_open");
  const Held<Panel> locked = loadByccs("ui/main_cell_close");
  if (!open || !locked) return;
  // Counting down puts the highest level at the head of the list, which scrollToOwnLevel() relies
  // on. A level without a config entry gets no row.
  for (int level = logic().getLvLimit(); level >= 1; --level) {
    const bool reached = level <= logic().player.getTreeLv();
    if (const CfgTreeinfo* levels = ConfigTree::getInstance()->getTreeinfo(level))
      list_->append(createRow(reached ? *open : *locked, *levels, level, reached));
  }
  scrollToOwnLevel();
}

void StarRewardScene::showNextReward() {
  const CfgStarRewardinfo reward = logic().get_starreward();
  const int stars = logic().player.getStar();
  // Without goods, or for an item with no config entry, the picture and the number stay as they
  // were.
  if (const CfgToolInfo* item =
          hasGoods(reward) ? ConfigTool::getInstance()->getToolInfoById(reward.rewardIds.front()) : nullptr) {
    ui_.setPicture("btn_tool/img", item->getPath());
    ui_.setText("btn_tool/numb", fillText("/%d", {reward.rewardCounts.front()}));
  }
  ui_.setText("numb_star1", stars);
  ui_.setText("numb_star2", reward.getStar());
  // The bar covers only the stretch since the previous reward: with rewards at 20 and 50 stars, 35
  // stars make 15 of 30, so 50 percent.
  ui_.find<LoadingBar>("bgstar/bar")
      ->setPercent(percentOf(stars - reward.getStarPre(), reward.getStar() - reward.getStarPre()));

  // An id no higher than the recorded one means that nothing is left to claim. The button is then
  // disabled as well as hidden, which keeps it from lighting the dot in updateTips().
  const bool isLeft = reward.getId() > logic().player.getStarreward();
  const int missing = reward.getStar() - stars;
  ui_.show("btn_lq", isLeft);
  ui_.button("btn_lq")->setEnabled(isLeft && missing <= 0);
  ui_.show("bgstar3", isLeft && missing > 0);
  ui_.setText("Label_9_0", fillText(getzhstr("star_reward"), {missing}));
}

Node* StarRewardScene::createRow(const Panel& pattern, const CfgTreeinfo& levels, int treeLevel,
                                 bool reached) {
  Widget* node = pattern.clone();
  const Ui row(node);
  const int first = levels.getStageA(), last = levels.getStageB();
  row.setPicture("img_ys", levels.getIcon());
  row.setText("txt_gk1", fillText("%03d", {first}));
  row.setText("txt_gk2", fillText("%03d", {last}));
  // A locked row ends here, with its picture and stage numbers but no stars and no click handler.
  if (!reached) return node;

  const int stars = logic().getstarnumb(first, last);
  // Three stars for each stage, with both ends counted: stages 16 to 30 are 15 stages and 45
  // stars.
  const int most = 3 * (last - first + 1);
  row.setText("txt_xing1", stars);
  row.setText("txt_xing2", most);
  row.find<LoadingBar>("bgstar/bar")->setPercent(percentOf(stars, most));
  node->setTouchEnabled(true);
  node->setClickHandler([this, treeLevel](Widget*) { clickCell(treeLevel); });
  return node;
}

void StarRewardScene::scrollToOwnLevel() {
  const int levels = logic().getLvLimit();
  // The share of rows above the player's own. With 10 levels the lead is 23: tree level 8 has 20
  // above it and jumps to 20, while level 7 has 30 and jumps to 53.
  const float above = 100 - percentOf(logic().player.getTreeLv(), levels);
  const float lead = percentOf(2.3f, levels);
  list_->jumpToPercent(above < lead ? above : above + lead);
}

void StarRewardScene::showDot(const char* jumpButton, bool shown) {
  ui_.part(jumpButton).show("red", shown);
  updateTips();
}

void StarRewardScene::updateTips() {
  ui_.show("btn_xx/red", ui_.find("cloud/red")->isVisible() || ui_.find("top/red")->isVisible() ||
                             ui_.button("btn_lq")->isEnabled());
}

void StarRewardScene::onSlide(bool opening) {
  if (opening) scrollToOwnLevel();
  // Opening grows the buttons a little too far, to 1.1, and settles them at 1. Closing takes them
  // to 0.1 and then to nothing.
  for (const JumpButton& button : kJumpButtons) {
    ui_.find(button.node)
        ->run(sequence({together({fadeTo(0.2f, opening ? 255 : 0), scaleTo(0.2f, opening ? 1.1f : 0.1f)}),
                        scaleTo(0.1f, opening ? 1 : 0)}));
  }
}
