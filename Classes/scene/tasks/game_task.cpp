/*
 * Builds the task book, turns between its daily and timed pages, and leads from a task to the
 * place where it is done. timeOpen_ is settled before the pages are built and decides whether
 * there is a timed page and whether the tabs take taps. A tick each second renews the daily page
 * when the tasks have changed, and drives the countdown until the timed task ends. From then on
 * the daily page is the one left.
 */
#include "Classes/scene/tasks/game_task.h"

#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/tasks/task_routes.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/names/share_kinds.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kNoTimedTask = -2;

void open(Node* dialog) {
  // Null opens nothing, which goPage() relies on when no fruit shop is registered.
  if (dialog) EvtLayer::addToScene(dialog, 0, 0);
}

void openLevelFor(int kind, const std::string& target) {
  const int passed = logic().player.getToplv();
  const int level = levelForTask(kind, target, passed);
  // The level right after the last one passed may be played: with 10 passed, level 11 opens, while
  // level 12 gives the tip, as 11 > 10.
  if (level - 1 > passed) return EvtLayer::showtip(EvtLayer::getzhstr("task_tip5"), level);
  open(GameReadyLayer::create(level, 0, 0));
}

}  // namespace

bool GameTask::init() {
  // Renews the daily tasks before dailyUI() builds their page.
  logic().taskDaily.taskFlush();
  timeOpen_ = logic().taskTimeConfig.info.getEventId() != kNoTimedTask && logic().limitOfTaskTime();
  if (!BaseDialog::init()) return false;
  book_ = loadContent("ui/renwu_book").root();
  book_->setPosition(centringOffset());
  dailyTab_ = addTab("tab_daily", 735, [this] { showPage(Page::daily, "mrrw_start"); });
  timeTab_ = addTab("tab_time", 524, [this] { showPage(Page::timed, "xsrr_start"); });
  tabSpine_ = addSkeleton("szwy_bq", 2);

  Skeleton* keeper = addSkeleton("szwy", 3);
  keeper->play(0, "start", false);
  const auto turnToPage = [this, keeper] {
    keeper->play(0, "stand1", false);
    showFirstPage();
  };
  // The first page appears after 0.8 s, together with "stand1"; "stand2" follows one second later.
  keeper->run(sequence(
      {wait(0.8f), call(turnToPage), wait(1), call([keeper] { keeper->play(0, "stand2", false); })}));

  // The pages have to exist before the first timeUpdate(), which may rebuild the daily page or
  // switch to it.
  dailyUI();
  if (timeOpen_) timeLimitUI();
  timeUpdate();
  schedule("timeUpdate", TimerPlan::every(1), [this](float) { timeUpdate(); });
  return true;
}

// Heard once; the tick notices later renewals.
void GameTask::initEvt() {
  addEvtListener(Event::dailyTasksRenewed, 0, "", [this](int, int, int, const std::string&) {
    flushPage();
    return 1;
  });
}

Skeleton* GameTask::addSkeleton(const std::string& name, int z) {
  const std::string file = "spine/szwy/" + name;
  Skeleton* skeleton = SkeletonAnimationEx::getInstance()->create(file + ".json", file + ".atlas", 1);
  book_->addChild(skeleton, z);
  return skeleton;
}

// It only takes the taps: the tabs that show are a skeleton.
Widget* GameTask::addTab(const char* name, float y, std::function<void()> chosen) {
  Button* tab = Button::create("ui/renwu/szwy_bq_lv.png");
  tab->setAnchor({0, 0.5f});
  tab->setPosition(575, y);
  tab->setOpacity(0);
  // Off until showPage() decides, so a tap cannot turn the page during the opening animation.
  tab->setEnabled(false);
  tab->setClickHandler([chosen = std::move(chosen)](Widget*) { chosen(); });
  book_->addChild(tab, 2, name);
  return tab;
}

Ui GameTask::addPage(const char* file, const char* name) {
  const Ui page = Ui::load(file);
  page.root()->setVisible(false);
  page.onClick("btn_guanbi", [this] { closeLayer(); });
  book_->addChild(page.root(), 1, name);
  return page;
}

void GameTask::showFirstPage() {
  if (!timeOpen_) return showPage(Page::daily, "mrrw1_stand");
  // With the day's tasks done, the book opens at the timed page.
  logic().judgeOfDailyAllComplet() ? showPage(Page::timed, "xsrr_start")
                                   : showPage(Page::daily, "mrrw_stand");
}

void GameTask::showPage(Page page, const char* tabAnimation) {
  daily_.root()->setVisible(page == Page::daily);
  // Without a timed task that page was not built, and its root is null.
  if (timed_.root()) timed_.root()->setVisible(page == Page::timed);
  // The tab of the page on show is off, so its animation cannot be restarted by a tap. With no
  // timed task both are off.
  dailyTab_->setEnabled(timeOpen_ && page != Page::daily);
  timeTab_->setEnabled(timeOpen_ && page != Page::timed);
  tabSpine_->play(0, tabAnimation, false);
}

void GameTask::timeUpdate() {
  if (logic().taskDaily.taskFlush()) flushPage();
  if (!timeOpen_) return;
  const int64_t left = logic().taskTimeConfig.info.getTimeEnd() - static_cast<int64_t>(logic().getAutotime());
  if (left > 0) return showCountdown(left);
  // Later ticks return at the test above, so the switch to the daily page happens once.
  timeOpen_ = false;
  showPage(Page::daily, "mrrw1_stand");
}

void GameTask::flushPage() {
  // Read before the old page goes, because the rebuilt one must not appear over the timed page or
  // during the opening.
  const bool showed = daily_.root()->isVisible();
  daily_.root()->removeFromParent();
  dailyUI();
  daily_.root()->setVisible(showed);
}

void GameTask::goPage(int kind, const std::string& target) {
  switch (kind) {
    case TaskKind::collectElement:
    case TaskKind::winLevelsOfMode:
    case TaskKind::passNewLevels:
    case TaskKind::earnStars:
      return openLevelFor(kind, target);
    case TaskKind::harvest:
    case TaskKind::rain:
      closeLayer();
      logic().dispatchEvent(kind == TaskKind::harvest ? Event::scrollToCrown : Event::scrollToCloud, 0);
      return;
    case TaskKind::addFriends:
      return HyAddScene::open();
    case TaskKind::askForLives:
      return open(EnegyHelp::create());
    case TaskKind::visitFriends:
      return open(HyScene::create());
    case TaskKind::useFruitShop:
      return open(routerScreens().fruitShop ? routerScreens().fruitShop() : nullptr);
    case TaskKind::share: {
      // The callback holds the dialog just through whileOpen(); the counting itself needs nothing
      // of it. Without a network the share is not counted.
      const auto count = [redraw = whileOpen([this] { flushPage(); })] {
        if (!Logic::ifHaveNet()) return;
        logic().dailyTaskCout(1, TaskKind::share, "");
        redraw();
      };
      return logic().nt_wxshare("", ShareKind::dailyTask, count, false);
    }
    default:
      return;
  }
}
