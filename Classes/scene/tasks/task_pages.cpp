// The two pages of the task book.

#include "Classes/config/config_param.h"
#include "Classes/config/config_task_daily.h"
#include "Classes/config/config_tool.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/common/tap_guard.h"
#include "Classes/scene/common/time_left.h"
#include "Classes/scene/tasks/game_task.h"
#include "engine/widgets/loading_bar.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "logic/one_save.h"

using namespace engine;

namespace {

constexpr int kCells = 3;  // tasks of a day, tiers of the timed task, and rewards that a tier shows
constexpr Vec2 kDailyCellPos[kCells] = {{50, 766}, {50, 619}, {50, 472}};
constexpr Vec2 kTimeCellPos[kCells] = {{49, 443}, {49, 342}, {49, 241}};
constexpr float kRewardStep = 80;
// The left end and the length of the timed task's bar, along which addTier places the markers.
constexpr float kBarLeft = 203, kBarWidth = 309;

// Pointers to members tie a tier to its target, its claim flag and its badge, so that addTier can
// serve all three tiers with the same code.
struct Tier {
  int TaskTimeConfigInfo::*target;
  int TaskTime::*claimed;
  const char* badge;
};
constexpr Tier kTiers[kCells] = {{&TaskTimeConfigInfo::targetNum1, &TaskTime::liqu1, "lb_lan"},
                                 {&TaskTimeConfigInfo::targetNum2, &TaskTime::liqu2, "lb_hong"},
                                 {&TaskTimeConfigInfo::targetNum3, &TaskTime::liqu3, "lb_zi"}};

// A target of 0 or less gives 0 and avoids the division. The share isn't capped: 6 of 3 gives 2.
float shareOf(int done, int target) {
  return target > 0 ? static_cast<float>(done) / static_cast<float>(target) : 0;
}

void showProgress(const Ui& holder, int done, int target) {
  holder.find<LoadingBar>("bar")->setPercent(100 * shareOf(done, target));
  holder.setText("numb_star1", done);
  holder.setText("numb_star2", target);
}

void showReward(const Ui& holder, const char* picture, const char* number, int item, int count) {
  // An unknown item keeps the picture of the file, but its count is still written.
  if (const CfgToolInfo* info = ConfigTool::getInstance()->getToolInfoById(item))
    holder.setPicture(picture, info->getPath());
  holder.setText(number, fillText("/%d", {count}));
}

std::function<void()> guarded(std::function<void()> action) {
  return [action = std::move(action)] {
    // The guard is asked at each tap, not when the action is wrapped.
    if (passesTapGuard()) action();
  };
}

// A cell shows one of three: the way to its task, the claim (ling qu), or the stamp.
struct Errand {
  bool isDone;
  bool isClaimed;
  const char* stamp;
  std::function<void()> go;
  std::function<void()> claim;
};
void offer(const Ui& cell, const Errand& errand) {
  // A claimed errand shows the stamp whether or not it counts as done, so exactly one of the three
  // is visible.
  cell.show("btn_qw", !errand.isClaimed && !errand.isDone);
  cell.show("btn_lq", !errand.isClaimed && errand.isDone);
  cell.show(errand.stamp, errand.isClaimed);
  cell.onClick("btn_qw", errand.go);
  // The handler runs long after this call, so it copies the cell and the errand, whose functions
  // would otherwise be gone. The button is hidden before the claim runs, which leaves nothing to
  // tap for a second one.
  cell.onClick("btn_lq", guarded([cell, errand] {
                 cell.hide("btn_lq");
                 cell.show(errand.stamp);
                 errand.claim();
               }));
}

Ui addCell(const Ui& page, const char* file, Vec2 position, int place) {
  const Ui cell = Ui::load(file);
  cell.root()->setPosition(position);
  page.root()->addChild(cell.root(), 1, fillText("cell%d", {place + 1}));
  return cell;
}

}  // namespace

void GameTask::grant(int item, int count, Vec2 from) {
  // The start is given within the page, so the position of the book is added for the flight. The
  // animation only shows the gain; addtool below books it.
  get_anim(item, count, from + book_->position(), item == Item::diamond ? FlightTo::counter : FlightTo::bag,
           0, 0, true);
  logic().addtool(item, count, false, 0);
}

// --- The day's tasks

void GameTask::dailyUI() {
  daily_ = addPage("ui/renwu_3", "lay_daily");
  // With the whole day done there are no cells and no progress, just the picture.
  if (logic().judgeOfDailyAllComplet()) {
    daily_.find("frame")->setZ(6);
    daily_.show("pic_meirenwu");
    return;
  }
  // Logic may hold fewer than three tasks, and then the remaining places stay empty.
  for (int place = 0; place < kCells && place < std::ssize(logic().taskDaily.tasks); ++place)
    addDailyCell(place);
  // The setting is read as an item followed by its count, so a shorter list shows no extra reward.
  if (const std::vector<int>& extra = ConfigParam::getInstance()->getDailyTask(); extra.size() >= 2)
    showReward(daily_, "pic_jiangpin", "num_jiangli", extra[0], extra[1]);
  showProgress(daily_.part("jdt"), logic().taskDaily.getCompleteProcess(), kCells);
}

void GameTask::addDailyCell(int place) {
  const TaskDailyInfo& task = logic().taskDaily.tasks[static_cast<size_t>(place)];
  const ConfigTaskDailyInfo* row = Logic::getTaskInfo(task.getEventId());
  // A task whose event the table doesn't know leaves its place empty, and the others keep theirs.
  if (!row) return;
  const Ui cell = addCell(daily_, "ui/renwu_cell_3", kDailyCellPos[place], place);
  cell.setText("txt_biaoti", translated(row->getTitle()));
  cell.setText("txt_neirong", translated(row->getText()));
  showReward(cell, "pic_renwu", "num_jiangli_2", row->getBonus(), row->getBonusNum());
  showProgress(cell.part("jdt_1"), task.getTargetNum(), row->getTargetNum());
  offer(cell, {.isDone = task.isDone(),
               .isClaimed = task.getLiqu() != 0,
               .stamp = "pic_ylq",
               .go = guarded([this, row] { goPage(row->geteventType(), row->getTarget()); }),
               .claim = [this, row, place] {
                 // The offset moves the start from the corner of the cell into it: for the second
                 // place {50, 619} becomes {106, 691}.
                 grant(row->getBonus(), row->getBonusNum(), kDailyCellPos[place] + Vec2{56, 72});
                 logic().dailyTaskComplet(place);
               }});
}

// --- The timed task

void GameTask::timeLimitUI() {
  const TaskTimeConfigInfo& config = logic().taskTimeConfig.info;
  timed_ = addPage("ui/renwu_2", "lay_time");
  // The bar is measured against the third target, as are the markers in addTier, so both use the
  // same scale.
  showProgress(timed_, logic().taskTime.getTargetNum(), config.getTargetNum3());
  timed_.setText("txt_biaoti", config.getTitle());
  timed_.setText("txt_duihua", config.getText());
  for (int tier = 0; tier < kCells; ++tier) addTier(tier);
}

void GameTask::addTier(int tier) {
  const TaskTimeConfigInfo& config = logic().taskTimeConfig.info;
  const int target = config.*kTiers[tier].target;
  const bool isDone = logic().taskTime.getTargetNum() >= target;
  const bool isClaimed = logic().taskTime.*kTiers[tier].claimed != 0;

  const Ui marker = timed_.part(fillText("pic_lb_%d", {tier + 1}));
  // The highlight is for a reward that waits: it goes on when the target is reached and is off
  // once the tier is claimed.
  marker.show("pic_lb_h", isDone && !isClaimed);
  marker.setText("Label", target);
  // With a third target of 100, a tier at 50 stands at 203 + 309 * 0.5 = 357.5, and the third at
  // the right end, 512.
  marker.root()->setX(kBarLeft + kBarWidth * shareOf(target, config.getTargetNum3()));

  const Ui cell = addCell(timed_, "ui/renwu_cell_2", kTimeCellPos[tier], tier);
  // The addresses are compared, so a cell shows its own tier's badge and hides the other two.
  for (const Tier& each : kTiers) cell.show(each.badge, &each == &kTiers[tier]);
  const std::vector<int> items = TaskTime::getRewardId(tier), counts = TaskTime::getRewardNum(tier);
  // Items and counts are parallel lists, and the shorter one sets how many rewards there are. The
  // cell has room for three of them, but the claim grants them all.
  const size_t rewards = std::min(items.size(), counts.size());
  for (size_t i = 0; i < rewards && i < kCells; ++i) {
    const Ui slot = Ui::load("ui/renwu_cell_1");
    slot.root()->setScale(0.7f);
    slot.root()->setPosition(110 + kRewardStep * static_cast<float>(i), 5);
    cell.root()->addChild(slot.root(), 2);
    showReward(slot, "pic_jiangpin", "num_jiangli", items[i], counts[i]);
  }
  offer(cell, {.isDone = isDone,
               .isClaimed = isClaimed,
               .stamp = "ylq",
               .go = [this, &config] { goPage(config.geteventType(), config.getTarget()); },
               .claim =
                   [=, this] {
                     // This object lives until the handler returns, so it spans all the grants and
                     // the marking of the tier as claimed.
                     const OneSave whole(logic());
                     // The flights start from the slots, one step of 80 apart: in the first tier
                     // at x 195, 275 and 355.
                     for (size_t i = 0; i < rewards; ++i)
                       grant(items[i], counts[i],
                             kTimeCellPos[tier] + Vec2{146 + kRewardStep * static_cast<float>(i), 41});
                     logic().timeTaskComplet(tier);
                   }});
}

// The labels are on the timed page, so timeLimitUI must have run before this is called. Each
// number is padded to two digits, as in 07.
void GameTask::showCountdown(int64_t seconds) const {
  const auto show = [this](const char* label, int value) {
    timed_.setText(label, fillText("%02d", {value}));
  };
  const TimeLeft left(seconds);
  show("num_tian", left.days);
  show("num_h", left.hours);
  show("num_m", left.minutes);
  show("num_s", left.seconds);
}
