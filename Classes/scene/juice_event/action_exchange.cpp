/*
 * Shows the reward tiers of the juice event and pays out those reached but not yet taken. The
 * juice total and the number of tiers taken live in logic().actionInfo and are read anew at each
 * use, while the tier limits come from ConfigEvent. A claim adds up the goods of the open tiers
 * and hands them to confirmChange() with a request and a closure; that closure reports the goods
 * and sends the icons flying from the cells that initReward() built. Rewards still owed from the
 * last event take a similar path through a page of their own, opened shortly after the dialog.
 */
#include "Classes/scene/juice_event/action_exchange.h"

#include "Classes/config/config_event.h"
#include "Classes/config/config_tool.h"
#include "Classes/scene/activity/activity_parts.h"
#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/juice_event/juice_parts.h"
#include "Classes/scene/juice_event/last_event.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/names/share_kinds.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"

using namespace engine;

namespace {

constexpr int kTiers = 5, kSlots = 5, kFirstCellTag = 10;
constexpr float kFlightSeconds = 0.6f, kIconScale = 0.6f;

int totalJuice() { return logic().actionInfo.getTotalJuice(); }
// A negative record counts as none taken, so the result can serve as the index of the first tier
// still open.
int tiersTaken() { return std::max(logic().actionInfo.getRewardLevel(), 0); }
ItemList itemsOf(int tier) {
  return pairItems(Logic::getRewardToolsById(tier), Logic::getRewardNumById(tier));
}

// Tiers outside the table need 0 juice. getRecentLevel() relies on this when no tier is reached
// and it asks for tier -1.
int juiceFor(int tier) {
  const std::vector<int>& scales = ConfigEvent::getInstance()->rewardScales;
  return tier >= 0 && tier < std::ssize(scales) ? scales[static_cast<size_t>(tier)] : 0;
}

// The result is a count, from 0 to kTiers: the last tier reached has the index one below it, and
// the next tier to reach has the count itself as its index.
int tiersReached() {
  int reached = 0;
  for (int tier = 0; tier < kTiers; ++tier)
    if (totalJuice() >= juiceFor(tier)) reached = tier + 1;
  return reached;
}

// An unknown item has an empty type, for which targetOf() falls back to the origin.
std::string typeOf(int item) {
  const CfgToolInfo* info = ConfigTool::getInstance()->getToolInfoById(item);
  return info ? info->getType() : "";
}

Vec2 targetOf(const std::string& type) {
  const std::pair<const char*, Vec2> targets[] = {
      {"tools", epos::bag}, {"fruits", {498, 1104}}, {"diamonds", {30, 1100}}, {"lives", {28, 1033}}};
  for (const auto& [name, place] : targets)
    if (type == name) return place;
  return {};
}

// The map keeps its keys sorted, so the list comes out in order of item id, each id once.
ItemList listOf(const std::map<int, int>& countsByItem) {
  ItemList items;
  for (const auto& [id, count] : countsByItem) items.push_back({id, count});
  return items;
}

ItemList lastRewards() { return listOf(logic().getActivityRewardByLevel(kOwedForJuice)); }

void report(const ItemList& rewards) {
  for (const auto& [id, count] : rewards) logic().up_bonus_tool(id, count, 1, "ActionExchange");
}

// Three actions run side by side for 0.3 seconds, and the end of the fade removes the node. The
// number climbs by 100, so one bound for the top of the page starts 100 lower: for diamonds at
// 1100 it rises from 1000 to 1100. Other targets are where it starts.
void raiseAmount(Node& layer, int count, Vec2 target) {
  Node* amount = reward::createAmount(count);
  amount->setPosition(target.x, target.y > 1000 ? target.y - 100 : target.y);
  amount->setOpacity(0);
  layer.addChild(amount, 99);
  amount->run(sequence({fadeIn(0.3f), removeSelf()}));
  amount->run(scaleTo(0.3f, 1.5f));
  amount->run(ease::in(moveBy(0.3f, {0, 100}), 0.3f));
}

// Of the last event's rewards: one row of up to four, else two. A cell stands on its upper right corner.
struct CellPlace {
  Vec2 place;
  float scale;
};
CellPlace placeOfCell(int index, int count) {
  constexpr float kMiddle = 278, kHalfCell = 76;
  const auto inRow = [](int i, int length, float gap, float y, float scale) {
    // Centres the row on kMiddle, then moves from the cell's middle to its corner. The first of
    // three stands at 278 - 180 + 76 * 0.9 = 166.4.
    const float x = kMiddle + gap * (static_cast<float>(i) - static_cast<float>(length - 1) / 2);
    return CellPlace{{x + kHalfCell * scale, y + kHalfCell * scale}, scale};
  };
  if (count <= 3) return inRow(index, count, 180, 130, 0.9f);
  if (count == 4) return inRow(index, count, 130, 130, 0.7f);
  // The upper row gets the smaller part: five rewards split into 2 and 3, six into 2 and 4, seven
  // into 3 and 4.
  const int above = (count - 1) / 2;
  return index < above ? inRow(index, above, 110, 190, 0.6f)
                       : inRow(index - above, count - above, 110, 70, 0.6f);
}

}  // namespace

bool ActionExchange::init() {
  setMaskAlpha(198);
  BaseDialog::init();
  initUI();
  // The wait lets the dialog stand for half a second before the page of owed rewards covers it.
  run(sequence({wait(0.5f), call([this] { getLastReward(); })}));
  return true;
}

void ActionExchange::initUI() {
  ui_ = loadContent("ui/hd_nb2");
  page_ = ui_.find("page");
  ui_.setText("txt_duan/txt_2", totalJuice());
  ui_.onClick("btn_guanbi", [this] {
    logic().touchChange();
    closeLayer();
  });
  for (int tier = 0; tier < kTiers; ++tier) ui_.setText(fillText("num%d", {tier + 1}), juiceFor(tier));
  addSkeleton(*ui_.find("glass"), "spine/ljjl_export/ljjl", {})
      ->play(0, fillText("ljjl_loop%d", {getRecentLevel()}), true);

  // The player sees the skeleton, and touches an unseen button.
  button_ = addSkeleton(*page_, "spine/ljjl_export/ljjl_anniu", {203, 102});
  // The button moves in a loop of its own only while a reached tier is still to be taken.
  button_->play(0, tiersTaken() < tiersReached() ? "loop" : "anniu", true);
  // It answers the start of the press, not the release, and does nothing without a network.
  ui_.widget("btn_claim")->setPressHandler([this](Widget*, TouchPhase phase) {
    if (phase == TouchPhase::began && logic().ifHaveNet()) claim();
  });
  initReward();
}

int ActionExchange::getRecentLevel() const {
  const int reached = tiersReached();
  // This case must come first, since there is no further tier and juiceFor(kTiers) would give 0
  // for the halfway mark.
  if (reached == kTiers) return 1;
  if (totalJuice() == 0) return 11;
  // Each tier has one picture below its halfway mark and one from there on. With limits of 100 and
  // 200, a total of 130 has reached 1 tier and lies below 150, so it gives 10 - 2 = 8. The upper
  // half of the last tier gives 1, the same as a full glass.
  const int halfway = (juiceFor(reached - 1) + juiceFor(reached)) / 2;
  return (totalJuice() < halfway ? 10 : 9) - 2 * reached;
}

void ActionExchange::initReward() {
  for (int tier = 0; tier < kTiers; ++tier) {
    const Ui shown = Ui::load("ui/hd_nb2_cell");
    Node* node = shown.root();
    node->setAnchor({0, 0.5f});
    node->setPosition(ui_.find(fillText("pic%d", {tier + 1}))->position() + Vec2{0, 38});
    // Cells of tiers already taken are hidden but still added, so that cell() finds a node under
    // each tier's tag.
    node->setVisible(tier >= tiersTaken());
    page_->addChild(node, 10, kFirstCellTag + tier);
    // Cells that can be claimed now sway sideways.
    if (tier >= tiersTaken() && tier < tiersReached())
      node->run(repeatForEver(sequence({moveBy(0.5f, {10, 0}), moveBy(0.5f, {-10, 0})})));

    const ItemList items = itemsOf(tier);
    for (size_t slot = 1; slot <= std::min<size_t>(items.size(), kSlots); ++slot)
      activity::showItem(shown, std::to_string(slot), fillText("txt_%d", {slot}), items[slot - 1]);
    // The background grows with the number of items: three make it 3 * 55 + 25 = 190 wide.
    shown.find("pic")->setSize({55 * static_cast<float>(items.size()) + 25, 70});
  }
}

Ui ActionExchange::cell(int tier) const { return Ui(page_->childByTag(kFirstCellTag + tier)); }

// The week may have turned since the dialog was built.
void ActionExchange::claim() {
  logic().up_click("tap_eventlevel", "reward1");
  // Both numbers are fixed here and captured by value below, so the goods, the request and the
  // animation agree even if the totals change before the answer.
  const int taken = tiersTaken(), reached = tiersReached();
  // With nothing new to take, the player is told how much juice the next tier still lacks, or gets
  // another text once the last tier is reached.
  if (taken >= reached)
    return showtip3(reached == kTiers ? getzhstr("activity_4")
                                      : fillText(getzhstr("activity_1"), {juiceFor(reached) - totalJuice()}),
                    this);

  // Adds up equal items across tiers: 2 of an item from one tier and 3 from the next become a
  // single entry of 5.
  std::map<int, int> sum;
  for (int tier = taken; tier < reached; ++tier)
    for (const auto& [id, count] : itemsOf(tier)) sum[id] += count;
  const ItemList rewards = listOf(sum);
  const auto show = [this, taken, reached, rewards] {
    Widget* touched = ui_.widget("btn_claim");
    // The button takes no press for the second in which its start animation plays.
    touched->setEnabled(false);
    button_->play(1, "start", false);
    run(sequence({wait(1), call([this, touched] {
                    button_->clearTracks();
                    button_->play(1, "anniu", false);
                    touched->setEnabled(true);
                  })}));
    for (int tier = taken; tier < reached; ++tier)
      logic().up_click("accumulatedreward", std::to_string(tier + 1));
    report(rewards);
    rewardMotion(taken, reached);
  };
  // The request carries only the new number of tiers taken, not the goods.
  const auto submit = [reached](claims::Done done) {
    logic().nt_subtmitActivity(logic().ac_changeRewardLevel(reached), std::move(done));
  };
  confirmChange({.kind = Claim::juiceTiers, .level = reached, .goods = rewards}, submit, show, this);
}

// One item after the other. Nothing waits for it.
void ActionExchange::rewardMotion(int firstTier, int end) {
  Node* bag = Image::create("ui/zhu/TY_beibao.png");
  bag->setPosition(epos::bag);
  bag->setVisible(false);
  page_->addChild(bag, 11);
  // Each flight is put off until the one before it has landed. Three items leave at 0, 0.6 and 1.2
  // seconds, the last lands at 1.8, and the bag goes at 2.1.
  float delay = 0;
  for (int tier = firstTier; tier < end; ++tier) {
    int index = 0;
    for (const CountedItem& item : itemsOf(tier)) {
      if (typeOf(item.id) == "tools") bag->setVisible(true);
      // The closure holds the bag, so the pointer stays valid even if the bag has left the page by
      // then.
      run(sequence({wait(delay), call([this, tier, index, held = Held<Node>(bag)] {
                      flyItem(tier, index, held.get());
                    })}));
      delay += kFlightSeconds;
      ++index;
    }
  }
  bag->run(sequence({wait(delay + 0.3f), removeSelf()}));
}

void ActionExchange::flyItem(int tier, int index, Node* bag) {
  const ItemList items = itemsOf(tier);
  const CountedItem item = items.at(static_cast<size_t>(index));
  // Nodes in a cell are numbered from 1 and end at kSlots, so a later item has none to hide.
  if (index < kSlots) {
    cell(tier).hide(std::to_string(index + 1));
    cell(tier).hide(fillText("txt_%d", {index + 1}));
  }
  // The last item takes the whole cell with it. This precedes the check for an icon, so a cell is
  // cleared even when its item has no picture.
  if (index + 1 == std::ssize(items)) cell(tier).root()->setVisible(false);

  Image* icon = Image::create("ui/kit/gift.png");
  if (!reward::showIcon(*icon, item.id)) return;
  const Vec2 from =
      ui_.find(fillText("pic%d", {tier + 1}))->position() + Vec2{52 * static_cast<float>(index) + 50, 0};
  const Vec2 to = targetOf(typeOf(item.id));
  icon->setScale(kIconScale);
  icon->setPosition(from);
  page_->addChild(icon, 12);
  const auto land = [this, item, to, held = Held<Node>(bag)] {
    raiseAmount(*page_, item.count, to);
    // The bag bounces only while it is still on the page.
    if (held->parent())
      held->run(sequence({scaleTo(kFlightSeconds / 2, 1.2f), scaleTo(kFlightSeconds / 2, 1)}));
  };
  icon->run(sequence({bezierTo(kFlightSeconds, {to, from, {to.x, from.y}}), call(land), removeSelf()}));
}

void ActionExchange::getLastReward() {
  if (const ItemList rewards = lastRewards(); !rewards.empty()) lastRewardPage(rewards);
}

// The file is that of the question before quitting a run, with the other one of each pair of nodes.
void ActionExchange::lastRewardPage(const ItemList& rewards) {
  const Ui page = juice_event::addOverlay(*content(), 99, getMaskAlpha(), "ui/hd_tc");
  for (const char* name : {"txt_1", "logo_1", "btn_1/1", "btn_2/1", "frame_jiangli"}) page.hide(name);
  for (const char* name : {"txt_2", "logo_2", "btn_1/2", "btn_2/2", "frame2"}) page.show(name);
  page.setText("txt_2", fillText(getzhstr("activity_last_reward"), {logic().actionInfo.getLastTotalJuice()}));
  const int kinds = static_cast<int>(rewards.size());
  int index = 0;
  for (const CountedItem& reward : rewards) {
    const Ui item = Ui::load("ui/hd_tc_cell", page.find("frame2"));
    activity::showItem(item, "pic", "txt_sl", reward);
    const auto [place, scale] = placeOfCell(index++, kinds);
    item.root()->setPosition(place);
    item.root()->setScale(scale);
  }

  // The page is captured by value because the local one ends with this function, long before a
  // tap.
  page.onClick("btn_1", [this, page] {
    if (logic().ifHaveNet() && passesTapGuard()) claimLastReward(page);
  });
  page.onClick("btn_2", [] {
    if (passesTapGuard() && logic().actionInfo.getLeftShareTime() > 0)
      logic().nt_wxshare(
          "", ShareKind::forGoods, [] {}, false);
  });
  page.onClick("btn_guanbi", [page] { page.root()->removeFromParent(); });
}

// Worked out anew: the week may have turned since the page was built.
void ActionExchange::claimLastReward(const Ui& page) {
  const ItemList rewards = lastRewards();
  // Nothing is owed any more, so the page just goes away without a request.
  if (rewards.empty()) return page.root()->removeFromParent();
  const auto show = [this, page, rewards] {
    int flown = 0;
    for (const auto& [id, count] : rewards)
      juice_event::flyReward(*this, id, count,
                             placeOfCell(flown++, static_cast<int>(rewards.size())).place + Vec2{48, 498});
    report(rewards);
    // The page stays for 1.5 seconds while the rewards fly, and its claim and close buttons must
    // not work again in that time.
    for (const char* name : {"btn_1", "btn_guanbi"}) page.widget(name)->setEnabled(false);
    page.root()->run(sequence({wait(1.5f), removeSelf()}));
  };
  claimLastEvent(kOwedForJuice, rewards, show, this);
}
