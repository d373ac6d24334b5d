// The pages of ActionOverLayer that tell what the rankings give.
#include "Classes/build_settings.h"
#include "Classes/scene/activity/activity_parts.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/juice_parts.h"
#include "Classes/scene/juice_event/last_event.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "logic/juice_event.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"
#include "source/pelora/core/sys_config.h"

using namespace engine;

namespace {

struct RewardRow {
  int rank;  // one of its bracket
  Vec2 place;
};
// The order counts twice: the nth entry fills part n of the page, and getLastRankReward takes the
// place of bracket n from kRows[n - 1], so bracket 4 uses {320, 515}.
constexpr RewardRow kRows[] = {{1, {319, 822}}, {2, {319, 713}},  {3, {319, 607}},
                               {4, {320, 515}}, {11, {320, 440}}, {26, {320, 364}}};
constexpr float kItemGap = 84;
constexpr int kLastRankWithContact = 3;

ItemList rewardOfRank(int rank) {
  return pairItems(Logic::getActivityRewardId(rank), Logic::getActivityRewardNum(rank));
}

bool hasSupport() {
  return std::ranges::any_of(supportContacts(), [](const auto& way) { return !way.empty(); });
}

std::string rankHint() {
  const auto [rank, missing] = logic().getActivityRankPos();
  // A negative rank gives no hint and 0 a fixed one. For 1 the text takes only the missing amount,
  // from 2 on the amount and the rank.
  if (rank < 0) return "";
  if (rank == 0) return EvtLayer::getzhstr("activity_lastrank_tip3");
  if (rank == 1) return fillText(EvtLayer::getzhstr("activity_lastrank_tip2"), {missing});
  return fillText(EvtLayer::getzhstr("activity_lastrank_tip1"), {missing, rank});
}

// From right to left.
void fillRewardRow(const Ui& row, const ItemList& items) {
  // The file's single icon serves the first item and its clones the others, each 84 further left,
  // so the third stands 168 from the model. Without items the model is hidden.
  Widget* model = row.widget("dj");
  model->setVisible(!items.empty());
  for (size_t i = 0; i < items.size(); ++i) {
    Widget* icon = i == 0 ? model : model->clone();
    if (i > 0) {
      // showItem gets the icon's name and not the node, so a clone needs its own name and its
      // place in the row before that call.
      icon->setName(fillText("dj%d", {i}));
      icon->setPosition(model->position() - Vec2{kItemGap * static_cast<float>(i), 0});
      row.root()->addChild(icon);
    }
    activity::showItem(row, icon->name(), "", items[i]);
    // The first item shows its count even when it is 1, the others only from 2 up.
    Ui(icon).setText("txt_sl", i == 0 || items[i].count > 1 ? fillText("/%d", {items[i].count}) : "");
  }
}

}  // namespace

void ActionOverLayer::rankRewardsPage() {
  ui_ = loadContent("ui/hd_qgphjl");
  ui_.setText("txt1", rankHint());
  ui_.setText("txt2", fillText(getzhstr("activity_lastrank"), {logic().getActivityLastRank()}));
  showRankClaim();
  int number = 0;
  for (const RewardRow& row : kRows)
    fillRewardRow(ui_.part(std::to_string(++number)), rewardOfRank(row.rank));
  juice_event::showCountdown(ui_);
  schedule("rewardPageUpdate", TimerPlan::every(1), [this](float) { juice_event::showCountdown(ui_); });
  ui_.onClick("txt2/btn_go", [this] { getLastRankReward(); });
  ui_.onClick("btn_guanbi", [this] { closeLayer(); });
}

// Exactly one of the hint and the claim line is visible. The claim calls this again when it is
// through, so that the page follows what is still owed.
void ActionOverLayer::showRankClaim() {
  ui_.show("txt1", !owesRankReward(logic()));
  ui_.show("txt2", owesRankReward(logic()));
}

void ActionOverLayer::getLastRankReward() {
  if (!owesRankReward(logic())) return;
  // Rank, bracket and goods are worked out before the claim and carried by value, so show doesn't
  // depend on what the claim does to Logic's last rank.
  const int rank = logic().getActivityLastRank(), bracket = Logic::getActivityRewardLevel(rank);
  const ItemList goods = rewardOfRank(rank);
  const auto show = [this, bracket, goods] {
    showRankClaim();
    // A bracket without a row on the page has no place to fly from; the claim line has been
    // updated by then.
    if (bracket < 1 || bracket > std::ssize(kRows)) return;
    // For bracket 1 the first item starts at x 319 + 176 = 495 and y 822, plus the centring
    // offset. Each further one starts 84 to the left, matching the icons in the row.
    Vec2 from = kRows[bracket - 1].place + Vec2{176, 0} + centringOffset();
    for (const auto& [id, count] : goods) {
      juice_event::flyReward(*this, id, count, from);
      from.x -= kItemGap;
    }
  };
  claimLastEvent(kOwedForRank, goods, show, this);
}

void ActionOverLayer::channelRewardPage() {
  ui_ = loadContent("ui/hd_phjl");
  const int channel = Logic::isSpecialPck();
  ui_.show("title", channel != 1 && channel != 2);
  ui_.show("title_1", channel == 1);
  ui_.show("title_2", channel == 2);

  const int rank = logic().actionInfo.getPckLastRank();
  // Contact is offered for ranks 0 to 3, and only if at least one way to reach support is filled
  // in. Otherwise btn_know takes its place, so one of the two buttons is there.
  const bool offersContact = rank >= 0 && rank <= kLastRankWithContact && hasSupport();
  ui_.show("pic", rank >= 0);
  ui_.setText("num_szpm", logic().getActivityLastRank());
  ui_.show("btn_lxkf", offersContact);
  ui_.show("btn_know", !offersContact);
  if (rank >= 0) ui_.find("btn_know")->setPosition(ui_.find("btn_lxkf")->position());
  for (const char* name : {"btn_know", "btn_lxkf"}) pulse(ui_.find(name));
  for (const char* name : {"btn_know", "btn_guanbi"}) ui_.onClick(name, [this] { closeLayer(); });
  ui_.onClick("btn_lxkf", [this] { connectKefu(); });
}

// It lists only the ways that this build has.
void ActionOverLayer::connectKefu() {
  constexpr float kRowStep = 116;
  const Ui panel = juice_event::addOverlay(*this, 10, 50, "ui/hd_lxkf");
  int number = 0;
  // Grows by a row's height for each way left out, which closes the gaps: if the first two are
  // empty, the third moves by 232. The number goes on counting over empty ways, so each contact
  // keeps its own row and button.
  float lift = 0;
  for (const std::string& contact : supportContacts()) {
    Node* row = panel.find(fillText("way%d", {++number}));
    row->setVisible(!contact.empty());
    row->setY(row->y() + lift);
    if (contact.empty()) lift += kRowStep;
    panel.setText(fillText("contact%d", {number}), contact);
    // The handler keeps its own copy of the text, because the loop's reference is gone by the time
    // the button is tapped.
    panel.onClick(fillText("btn_%d", {number}), [contact] {
      pelora::SysConfig::getInstance()->setClipboardText(contact);
      showtip("activity_copy");
    });
  }
  panel.onClick("btn_guanbi", [panel] { panel.root()->removeFromParent(); });
}
