/*
 * Makes the screens of other features for the tree code, which so needs to know just the base
 * types in the header. openLevel() also puts its dialog on the main scene, while the other makers
 * leave adding to their caller.
 */
#include "Classes/scene/tree/tree_screens.h"

#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/friends/head_detail.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "Classes/scene/skins/zb_layer.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"

namespace treeScreens {

// The tag lets one dialog be open at a time: a second call under the same tag does nothing.
void openLevel(int level, float delay, int tag) {
  engine::Scene* scene = SceneManager::getInstance()->getSceneByTag(kSceneMain);
  if (!scene || scene->childByTag(tag)) return;
  if (GameReadyLayer* dialog = GameReadyLayer::create(level, 0, delay)) scene->addChild(dialog, 0, tag);
}

BaseDialog* loginCalendar() { return ContinueLoginLayer::create(); }

BaseDialog* monthlySignIn() { return LoginAwardMonthLayer::create(false); }

engine::Node* decorationsIntroduction(int nextLevel) { return ZbLayer::create(nextLevel); }

// The shop and the friends screen come from routerScreens(), whose entries may be unset; the
// result is then null.
engine::Node* diamondShop() { return routerScreens().shop ? routerScreens().shop() : nullptr; }
engine::Node* friends() { return routerScreens().friends ? routerScreens().friends() : nullptr; }

engine::Node* moreFruit(int needed) { return AddFruit::create(needed); }

engine::Node* addFriends() { return HyAddScene::create(HyAddScene::kSocial); }

engine::Node* headDetail(const std::string& id, PlayerInfo* record) { return HeadDetail::create(id, record); }

// The cast is unchecked, so the node must be one that headDetail() made.
void dismissHeadDetail(engine::Node& bubble) { static_cast<HeadDetail&>(bubble).dissmiss(); }

}  // namespace treeScreens
