/*
 * Builds the popups and scenes of other features behind plain functions, so that the main screen
 * can open them without including their headers. The popups come back as EvtLayer pointers and the
 * full screens as scenes, and the caller has to put them on show. The upcast from a feature's
 * class to EvtLayer needs the complete class, which is why so many headers are included here.
 * showPushRewards() is the exception: it hands nothing back.
 */
#include "Classes/scene/hub/hub_screens.h"

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/entry/update_page_layer.h"
#include "Classes/scene/lives/enegy_tip.h"
#include "Classes/scene/mail/ph_award_manger.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "Classes/scene/skins/zb_layer.h"
#include "Classes/scene/tasks/game_task.h"
#include "Classes/scene/tasks/group_pop_msg.h"
#include "Classes/scene/tasks/t_task_list_scene.h"
#include "Classes/scene/tasks/task_group_scene.h"
#include "Classes/scene/tree/tree_grade_succ_layer.h"
#include "Classes/scene/tree/treeyq_tip.h"
#include "Classes/scene/visit/dm_layer.h"
#include "Classes/scene/visit/visit_main_scene.h"
#include "Classes/scene/visit/zao_fang_layer.h"

namespace hub_screens {

EvtLayer* monthlySignIn(bool quietly) { return LoginAwardMonthLayer::create(quietly); }

EvtLayer* loginRewards() { return ContinueLoginLayer::create(); }

EvtLayer* bindAccount() { return BindWxLayer::create(); }

EvtLayer* newVersion() { return UpdatePageLayer::create(); }

EvtLayer* visitIntroduction() { return ZaoFangLayer::create(0); }

EvtLayer* skinsIntroduction() { return ZbLayer::create(0); }

EvtLayer* addFruit() { return AddFruit::create(); }

EvtLayer* addEnergy() { return EnegyTip::create(); }

EvtLayer* treeUpgraded() { return TreeGradeSuccLayer::create(); }

EvtLayer* treeHouseInvitation(const std::string& messageId, const std::string& friendId) {
  TreeyqTip* tip = TreeyqTip::create();
  tip->setMsgid(messageId);
  tip->setOptid(friendId);
  // Comes after the two setters, so that both ids are in place when the interface is built. The
  // caller gets the tip ready to show.
  tip->initUI();
  return tip;
}

EvtLayer* bulletComments(const std::string& playerId) { return DmLayer::create(playerId); }

EvtLayer* taskBook() { return GameTask::create(); }

// Translates the news into the popup's own constants, so that callers needn't know GroupPopMsg.
// TeamNews::rewards gives kReward; whatever else is passed gives kInvitation, so a new enumerator
// needs its own case here.
EvtLayer* teamPopup(TeamNews news) {
  return GroupPopMsg::create(news == TeamNews::rewards ? GroupPopMsg::kReward : GroupPopMsg::kInvitation);
}

engine::Scene* teamTasks() { return TTaskListScene::createScene(); }

engine::Scene* teamGroup() { return TaskGroupScene::createScene(); }

engine::Scene* visit() { return VisitMainScene::createScene(); }

void showPushRewards() { PHAwardManger::getInstance()->showPHAward(); }

}  // namespace hub_screens
