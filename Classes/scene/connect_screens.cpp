// The one place that knows both the screens and those who must not include them. Each feature has a
// function here that fills its entries of screenHooks() and routerScreens().
#include "Classes/scene/connect_screens.h"

#include "Classes/scene/activity/activity_rank_layer.h"
#include "Classes/scene/activity/activity_scene.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/loading_layer.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/entry/fm_scene.h"
#include "Classes/scene/entry/merge_user_tip.h"
#include "Classes/scene/entry/setting_scene.h"
#include "Classes/scene/friends/bind_success_tips.h"
#include "Classes/scene/friends/hy_rank.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/friends/hy_yq_layer.h"
#include "Classes/scene/hub/bottom_menu.h"
#include "Classes/scene/hub/m_comment_layer.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/slide_left_menu.h"
#include "Classes/scene/juice_event/action_scene.h"
#include "Classes/scene/lottery/turn_table_layer.h"
#include "Classes/scene/mail/msg_scene.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/shop/bag_scene.h"
#include "Classes/scene/shop/dhm_scene.h"
#include "Classes/scene/shop/fruit_shop.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/side_line/fu_xian_scene.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/skins/skins_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/tutorial/tutorial_hooks.h"
#include "Classes/scene/visit/lyb_scene.h"
#include "engine/draw/texture.h"
#include "logic/screen_hooks.h"

namespace {

// The empty <> picks one function out of a template, since a hook needs a single address to point
// to.
void connectMessages(ScreenHooks& hooks) {
  hooks.showtip = &EvtLayer::showtip<>;
  hooks.showtipShortTime = &EvtLayer::showtipShortTime<>;
  hooks.showDailyTaskTip = &EvtLayer::showDailyTaskTip;
  hooks.showLimitTaskTip = &EvtLayer::showLimitTaskTip;
  hooks.showReward = [](int item, int count) { CommonRewardLayer::create(item, count); };
  hooks.showRewards = [](const std::vector<int>& items, const std::vector<int>& counts) {
    // Passes the choice kDiamondsIfAny along with the lists, which the hook itself has no
    // parameter for.
    CommonRewardLayer::create(items, counts, CommonRewardLayer::kDiamondsIfAny);
  };
}

// Drops the texture only when getHeadImg() reports the picture as downloaded; otherwise the cache
// is left alone. The next use of a dropped file has to load it again.
void connectHeads(ScreenHooks& hooks) {
  hooks.forgetHeadPicture = [](const std::string& playerId) {
    int downloaded = 0;
    const std::string file = EvtLayer::getHeadImg(playerId, 0, downloaded);
    if (downloaded) engine::TextureCache::get().remove(file);
  };
}

// Two of these hooks give out plain pointers into what PWManager keeps. The caller gets no share
// in the ownership and must not delete them or count on them after the manager has changed its
// windows.
void connectGiftWindows(ScreenHooks& hooks) {
  hooks.initPopupWindows = [] { PWManager::getInstance()->init(); };
  hooks.setPopupWindows = [](ConfigRsp* fromServer) {
    // Has to come before the next line, so that the list handed back already reflects the server's
    // answer.
    PWManager::getInstance()->setNetConfig(fromServer);
    return &PWManager::getInstance()->pendingWindows();
  };
  hooks.popupWindow = [](int id) { return PWManager::getInstance()->getCfgById(id).get(); };
}

// The page is fetched inside the lambdas, at each call, and so connecting does not create it. Code
// that has only the hooks can work the page without knowing its class.
void connectBusyPage(ScreenHooks& hooks) {
  hooks.pageLoading = [](bool show) { show ? LoadingLayer::pageShow() : LoadingLayer::cancelIndicator(); };
  hooks.startIndicator = &LoadingLayer::startIndicator;
  hooks.cancelIndicator = &LoadingLayer::cancelIndicator;
  hooks.busyPage = &LoadingLayer::getInstance;
  hooks.blockWhileBusyPageHidden = [] { LoadingLayer::getInstance()->setTouchesWhileHidden(true); };
  hooks.resumeBusyPageSpine = [] { LoadingLayer::getInstance()->resumeSpine(); };
  hooks.showBusyPageCloseButton = [](bool visible) { LoadingLayer::getInstance()->showCloseButton(visible); };
}

void connectTutorial(ScreenHooks& hooks) {
  // ScrollLayer asks this hook on moves and ends of a touch, and takes neither in while it says
  // yes. That is how the map rests during the tutorial.
  hooks.isInTutorial = [] { return FTUEManager::getInstance()->isDoingFTUE(); };
  hooks.isDoingFTUE = [](int step) { return FTUEManager::getInstance()->isDoingFTUE(step); };
  hooks.finishFTUE = [] { FTUEManager::getInstance()->finishFTUE(false); };
  hooks.restartFTUE = [] { FTUEManager::getInstance()->restart(); };
  // The tutorial hands over whatever layer it ran on. One that is not a MainScene is left as it
  // is, and no glide follows.
  tutorialHooks().afterWelcome = [](engine::Node& layer) {
    if (auto* mainScreen = dynamic_cast<MainScene*>(&layer)) mainScreen->glideToFirstLevel();
  };
  tutorialHooks().cellSquare = &cellSquare;
}

// Fills entries on both sides: the title scene and the login for the logic, the settings for the
// router. The functions are only stored here; a screen is made when someone calls the entry.
void connectEntry(ScreenHooks& hooks) {
  hooks.createTitleScene = &FmScene::createScene;
  hooks.logInAgain = &FmScene::logInAgain;
  hooks.showMergeUserTip = &MergeUserTip::show;
  routerScreens().settings = &SettingScene::create;
}

void connectSideLine(RouterScreens& screens) { screens.sideLineScene = &FuXianScene::createScene; }

void connectMail(RouterScreens& screens) { screens.mail = &MsgScene::create; }

// The first two entries give whole scenes, the other two give nodes. An entry of one sort will not
// take a function of the other unless the result converts to the entry's type.
void connectActivities(RouterScreens& screens) {
  screens.juiceEventScene = &ActionScene::createScene;
  screens.activityScene = &ActivityScene::createScene;
  screens.activityRank = &ActivityRankLayer::create;
  screens.wheel = &TurnTableLayer::create;
}

void connectHub(RouterScreens& screens) {
  screens.mainScene = &MainScene::createScene;
  screens.bottomMenu = &BottomMenu::create;
  screens.askForReview = [] { MCommentLayer::show(true); };
  // Called before the skins open, with the main map as a bare node so that the router need not
  // know its class. Any other layer is passed over. A MainScene must have its side menu by then,
  // as the pointer is used without a check.
  screens.hideSideMenu = [](engine::Node& layer) {
    if (auto* mainScreen = dynamic_cast<MainScene*>(&layer)) mainScreen->getSlideLeftMenu()->hideMenu();
  };
}

void connectShops(RouterScreens& screens) {
  // A lambda because the entry takes no arguments: it fixes the page on which the shop opens. The
  // entries below need none, as their create() can be called as it stands.
  screens.shop = [] { return ShopLayer::create(ShopLayer::kDiamondPage); };
  screens.fruitShop = &FruitShop::create;
  screens.bag = &BagScene::create;
  screens.giftCode = &DhmScene::create;
  screens.skins = &SkinsLayer::create;
}

void connectTrees(ScreenHooks& hooks) {
  hooks.initSkins = [] { Skins::getInstance()->loadSelf(); };
  // The player's id goes through to the screen, so one entry serves the boards of all players.
  routerScreens().messageBoard = [](const std::string& playerId) { return LybScene::create(playerId); };
}

// Friends, ranks and invitations are opened by the router, while the tip about a successful
// binding is raised through the hooks; hence both tables are passed in.
void connectFriends(ScreenHooks& hooks, RouterScreens& screens) {
  hooks.showBindSuccessTips = &BindSuccessTips::showTips;
  screens.friends = &HyScene::create;
  screens.ranks = &HyRank::create;
  screens.invitationScene = &HyYqLayer::createScene;
}

}  // namespace

// Must run before the first hook or router entry is used, as an empty std::function throws when it
// is called unchecked. The order of the calls is free: no two of them fill the same entry, and
// running it again only assigns the same functions. A new feature needs its own call here, or its
// entries stay empty.
void connectScreens() {
  ScreenHooks& hooks = screenHooks();
  connectMessages(hooks);
  connectHeads(hooks);
  connectTrees(hooks);
  connectBusyPage(hooks);
  connectTutorial(hooks);
  connectGiftWindows(hooks);
  connectSideLine(routerScreens());
  connectActivities(routerScreens());
  connectEntry(hooks);
  connectFriends(hooks, routerScreens());
  connectHub(routerScreens());
  connectShops(routerScreens());
  connectMail(routerScreens());
}
