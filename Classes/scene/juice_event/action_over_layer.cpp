/*
 * Serves as one dialog with several pages, picked by init(), around the end of a juice run. On the
 * result and cleared pages a claim goes from takesClaim() to getReward(), which asks the server
 * first if there is juice, and then to grant(), which books the goods and leaves. Three flags tie
 * the steps together: awaitsVideo_ marks a video asked for here, isDoubled_ remembers that it was
 * watched, and isGranted_ stops a second payout.
 */
#include "Classes/scene/juice_event/action_over_layer.h"

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/common/medal_ceremony.h"
#include "Classes/scene/juice_event/juice_parts.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/level_dialogs/juice_path.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/widgets/loading_bar.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "framework/names/share_kinds.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "logic/one_save.h"

using namespace engine;

namespace {

// The kinds of a run's reward, and their items
constexpr int kJuice = 1;
// The first number is the key in the reward map and the end of the icon's node name, as in tool2;
// the second is the item that is given.
constexpr std::pair<int, int> kKinds[] = {
    {kJuice, Item::juice}, {2, Item::smallEnergyDrink}, {3, Item::fruitBasket}};

// After the last stage the current level stands one past it.
bool isRunCleared() { return logic().getCurrentLevel() == JuicePath::kStages + 1; }
std::map<int, int> runReward() { return logic().getActivityReward(logic().getCurrentLevel()); }

// That of every other stage is counted in by the dialog before the next one.
void addJuiceOfLastStage() {
  const std::vector<int> reward = Logic::getActivityRewardById(JuicePath::kStages);
  if (isRunCleared() && !reward.empty()) logic().setJuiceCounts(logic().getJuiceCounts() + reward.front());
}

}  // namespace

bool ActionOverLayer::init(int page, float delay) {
  // The delay is set before the base's init() runs; 0 leaves the default alone.
  if (delay > 0) setDelay(delay);
  if (!BaseDialog::init()) return false;
  switch (page) {
    case kResult:
      resultPage();
      break;
    case kQuit:
      quitPage();
      break;
    case kRules:
      rulesPage();
      break;
    case kRankRewards:
      rankRewardsPage();
      break;
    case kCleared:
      clearedPage();
      break;
    case kChannelReward:
      channelRewardPage();
      break;
    default:
      break;
  }
  return true;
}

void ActionOverLayer::initEvt() { listenTo({Event::videoWatched}); }

int ActionOverLayer::evtListener(int, int, int, const std::string& position) {
  // The flag is cleared as it is read, so one request for a video pays once, and a video asked for
  // elsewhere is ignored.
  if (position == AdPosition::juiceDoubleVideo && std::exchange(awaitsVideo_, false)) getReward(true);
  return 0;
}

void ActionOverLayer::resultPage() {
  ui_ = loadContent("ui/hd_cgjs");
  addJuiceOfLastStage();
  showRunRewards({262, 249}, 165, 175);
  ui_.show("logo_1", !isRunCleared());
  ui_.show("logo_2", isRunCleared());

  const bool offersVideo = logic().isAd(AdPosition::juiceDoubleVideo, -1, true);
  ui_.show("btn_go_0", offersVideo);
  // Without the offer of a video the claim button stands alone and moves to the middle.
  if (Node* claim = ui_.find("btn_go"); !offersVideo) claim->setPosition(320, claim->position().y);
  bindClaim();
  ui_.onClick("btn_go_0", [this] {
    if (!takesClaim("btn_go_0", true)) return;
    // The video was already watched but the claim did not go through, so it is sent again without
    // another one.
    if (isDoubled_) return getReward(true);
    awaitsVideo_ = true;
    logic().showAd(AdPosition::juiceDoubleVideo, "0", false);
  });
}

void ActionOverLayer::quitPage() {
  ui_ = loadContent("ui/hd_tc");
  ui_.hide("btn_guanbi");
  ui_.setText("frame_jiangli/txt_sl", fillText("/%d", {logic().getRewardRecent()}));
  ui_.onClick("btn_2", [this] { closeLayer(); });
  ui_.onClick("btn_1", [this] { juice_event::returnToEvent(*this); });
}

void ActionOverLayer::rulesPage() {
  ui_ = loadContent("ui/yqhy_gzsm");
  ui_.onClick("btn_guanbi", [this] { closeLayer(); });
}

void ActionOverLayer::clearedPage() {
  Node* light = Image::create("ui/hdgq/bjg.png");
  light->setPosition(Vec2{320, 670} + centringOffset());
  light->run(repeatForEver(rotateBy(1, 100)));
  content()->addChild(light);
  addSkeleton(*content(), "spine/npc_export/NPC", Vec2{320, 660} + centringOffset())->play(0, "win", true);

  ui_ = loadContent("ui/hd_cgcg");
  addJuiceOfLastStage();
  showRunRewards({320, 449}, 230, 180);
  bindClaim();
  countInMedal();
}

// Three icons stay where the file has them.
void ActionOverLayer::showRunRewards(Vec2 single, float firstOfTwo, float gap) {
  // A copy, because reward[kind] adds a 0 for a kind that the run did not earn.
  std::map<int, int> reward = runReward();
  std::vector<Node*> shown;
  for (const auto& [kind, item] : kKinds) {
    const Ui icon = ui_.part(fillText("tool%d", {kind}));
    icon.setText("txt_sl", fillText("/%d", {reward[kind]}));
    icon.root()->setVisible(reward[kind] > 0);
    if (reward[kind] > 0) shown.push_back(icon.root());
  }
  // One icon goes to the single place, and two share its height. The result page passes 165 and
  // 175, so its two stand at 165 and 340.
  if (shown.size() == 1) shown[0]->setPosition(single);
  if (shown.size() == 2) {
    shown[0]->setPosition(firstOfTwo, single.y);
    shown[1]->setPosition(firstOfTwo + gap, single.y);
  }
}

// Only the show: the medal is the player's with the claim, which waits until the bar has grown.
void ActionOverLayer::countInMedal() {
  const juice_event::MedalProgress progress = juice_event::showMedalBar(ui_);
  Widget* claim = ui_.widget("btn_go");
  // The claim button stays off until the bar has finished, and each path below has to turn it on
  // again.
  claim->setEnabled(false);
  const auto finish = [this, progress, claim] {
    claim->setEnabled(true);
    // The medal about to be earned is the one that completes the level.
    if (progress.medals + 1 == progress.to) medalUpPage(Logic::getMedalLevel(progress.to));
    ui_.find("xz_right")->run(sequence({scaleTo(0.15f, 1), scaleTo(0.15f, 0.8f)}));
  };
  const auto grow = [this, progress, claim, finish] {
    ui_.setText("jdt_frame/num",
                fillText("%d/%d", {std::min(progress.done() + 1, progress.span()), progress.span()}));
    // The player is already past the last goal, so the bar has nothing to grow towards.
    if (progress.medals > progress.to) return claim->setEnabled(true);
    constexpr unsigned kSteps = 20;
    LoadingBar* bar = ui_.find<LoadingBar>("jdt_frame/bra");
    // Twenty steps together make one medal's share of the bar. With a span of 5 each step is 1
    // percent and the bar gains 20.
    const float step = 100.0f / kSteps / static_cast<float>(progress.span());
    bar->run(repeat(
        sequence({wait(1.0f / 60), call([bar, step] { bar->setPercent(bar->percent() + step); })}), kSteps));
    // Twenty waits of a sixtieth take a third of a second, so the bar is at rest well before this.
    bar->run(sequence({wait(0.8f), call(finish)}));
  };
  run(sequence({wait(0.5f), call(grow)}));
}

void ActionOverLayer::medalUpPage(int level) {
  addChild(MedalCeremony::create({.skeleton = "spine/hzjs_export/hzjs",
                                  .entrance = fillText("hz%d_start", {level}),
                                  .loop = fillText("hz%d_loop", {level}),
                                  .shareLabel = "",
                                  .shareKind = ShareKind::medal,
                                  .x = 320 + centringOffset().x}),
           10);
}

// Only a run with juice needs the server.
void ActionOverLayer::bindClaim() {
  ui_.onClick("btn_go", [this] {
    if (takesClaim("btn_go", runReward()[kJuice] > 0)) getReward(false);
  });
  ui_.onClick("btn_guanbi", [this] { leave(); });
  // The way out without a reward appears only after a claim has failed, in takesClaim() or
  // getReward().
  ui_.hide("btn_guanbi");
}

bool ActionOverLayer::takesClaim(const char* name, bool needsNetwork) {
  if (isGranted_) return false;
  if (needsNetwork && !logic().ifHaveNet()) {
    showtip("activity_enter");
    ui_.show("btn_guanbi");
    return false;
  }
  Widget* button = ui_.widget(name);
  button->setEnabled(false);
  // The button comes back after two seconds for another try, unless the reward has been granted
  // meanwhile.
  button->run(sequence({wait(2), call([this, button] { button->setEnabled(!isGranted_); })}));
  return true;
}

// A video counts for another try too.
void ActionOverLayer::getReward(bool doubled) {
  if (isGranted_) return;
  // Once set it stays set, so a later try with the plain button is doubled as well.
  isDoubled_ |= doubled;
  std::map<int, int> reward = runReward();
  if (isDoubled_)
    for (auto& [kind, amount] : reward) amount *= 2;
  const int juice = reward[kJuice];
  if (juice < 1) return grant(reward);
  confirmChange(
      SubmitState::juiceEvent, [juice] { logic().nt_subtmitActivity(logic().ac_addActivityJuice(juice)); },
      [this, reward] { grant(reward); }, this);
  // Looks ten times a second whether the waiting layer has gone. If the reward was not granted by
  // then, the close button appears.
  schedule("claim", TimerPlan::every(0.1f), [this](float) {
    if (childByName("waitlayer")) return;
    unschedule("claim");
    ui_.show("btn_guanbi", !isGranted_);  // to give the run up
  });
}

void ActionOverLayer::grant(const std::map<int, int>& reward) {
  // Marks the grant before anything is booked, so a second answer changes nothing.
  if (std::exchange(isGranted_, true)) return;
  if (isRunCleared()) {
    logic().addActivityMedal(1);
    logic().nt_submitActivityMedal();
  }
  std::vector<int> ids, counts;
  // It lives to the end of the function and so spans the bookings below and saveActionData().
  const OneSave whole(logic());
  for (const auto& [kind, item] : kKinds) {
    const int amount = reward.at(kind);
    if (amount < 1) continue;
    ids.push_back(item);
    counts.push_back(amount);
    // Juice goes to the event's own count, while the other kinds go to the player's items.
    if (kind == kJuice) {
      logic().addActivityJuice(amount);
      logic().up_click("juicenum", std::to_string(amount));
      logic().dispatchEventDelay(Event::juiceGranted, 0);
    } else {
      logic().up_bonus_tool(item, amount, 1, "ActionOverLayer");
      logic().addtool(item, amount, false, 0);
    }
  }
  if (!ids.empty()) CommonRewardLayer::create(ids, counts, CommonRewardLayer::kDiamondsIfAny);
  logic().saveActionData();

  // Leaves time to see the reward before the dialog closes by itself.
  run(sequence({wait(1.5f), call([this] { leave(); })}));
}

void ActionOverLayer::leave() {
  closeLayer();
  // If the event's scene is already running, closing the dialog is enough.
  if (SceneManager::getInstance()->getRunningSceneTag() != kSceneJuiceEvent)
    juice_event::returnToEvent(*this);
}
