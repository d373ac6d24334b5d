/*
 * Builds the main screen behind a loading page and looks after its life on the stage.
 * createScene() shows the loading page, then adds the layer, whose init() builds the map, the
 * menus and the notices in that order, because the later steps use what the earlier ones made. The
 * flag is_first_entry splits the start: the first build of a login asks the server and greets,
 * while a later one goes back to the saved scroll offset. onEnter() and onExit() mirror each other
 * each time the scene takes or leaves the stage, and onExit() keeps the offset that the next build
 * reads.
 */
#include "Classes/scene/hub/main_scene.h"

#include "Classes/audio/audio.h"
#include "Classes/scene/common/click_sound.h"
#include "Classes/scene/common/load_bridge_layer.h"
#include "Classes/scene/common/scroll_layer.h"
#include "Classes/scene/hub/dialog_art.h"
#include "Classes/scene/hub/first_requests.h"
#include "Classes/scene/hub/gong_gao_node.h"
#include "Classes/scene/hub/hub_screens.h"
#include "Classes/scene/hub/level_art.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/qm_user_default.h"
#include "framework/scene_manager.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"
#include "source/pelora/pay/pay_manager.h"
#include "source/pelora/promotion/xyx_manager.h"
#include "xyxmenu/menu_item_ad.h"

using namespace engine;

namespace {

float savedMapOffset = 9999999;  // where the last main screen was left; beyond the tree's foot at first

void showLegalNotice() {
  constexpr int kMarketThatWantsIt = 5;
  if (pelora::pay::PayManager::getMarketType() != kMarketThatWantsIt) return;
  const Ui page = Ui::load("ui/banquan");  // ban quan: copyright
  page.onClick("Image_1/Button_2", [page] { page.root()->removeFromParent(); });
  EvtLayer::addToScene(page.root(), 1000, 0);
}

// The list must not be empty. The small deduction keeps the index in range even for a draw of
// exactly 1: with 3 items that gives 2.9999, so index 2.
const pelora::XYXItem* anyItemOf(const pelora::XYXConfig& config) {
  return config
      .adList[static_cast<size_t>(randShare() * (static_cast<double>(config.adList.size()) - 0.0001))];
}

}  // namespace

Scene* MainScene::createScene() {
  Scene* scene = Scene::create();
  scene->addChild(LoadBridgeLayer::create(LoadBridgeLayer::kSamePictures), 1);
  audio_stop_bg();
  scene->scheduleOnce("delay_main_create", 0.4f, [scene] {
    // Read before create(), because init() clears the flag and it would be false here in any case.
    const bool greets = is_first_entry;
    if (MainScene* layer = create()) {
      scene->addChild(layer, 0, ChildTag::sceneLayer);
      if (!greets) layer->offerTurntable(false);  // which opens over it
    }
    audio_play_bg_map();
  });
  installClickSound();
  return scene;
}

// It also gives null during the 0.4 s in which the scene has only its loading page.
MainScene* MainScene::find() {
  const Scene* scene = SceneManager::getInstance()->getSceneByTag(kSceneMain);
  return scene ? dynamic_cast<MainScene*>(scene->childByTag(ChildTag::sceneLayer)) : nullptr;
}

bool MainScene::init() {
  if (!EvtLayer::init()) return false;
  initUI();
  welcomeNewPlayer();
  // Clears the flag only now, since initUI() above still needs it to choose between the two
  // starts.
  if (std::exchange(is_first_entry, false)) {
    loadLybQuick();
    askForTreeAndFriends();
  }
  resetButtonPos();
  Logic::getInstance()->eventTest(FunnelStep::home, FunnelValue::none);
  return true;
}

void MainScene::initUI() {
  Logic& logic = *Logic::getInstance();
  logic.setCurrentLevel(1);
  buildMap();
  scheduleUpdate(0, 1);
  schedule("ad", TimerPlan::every(5), [this](float) { updateTip(); });
  loadMenuLayer();
  if (is_first_entry) {
    beginFirstEntry();
  } else {
    scrollLayer_->setOffsetDirect(savedMapOffset, false, 0);
    if (!openedNotice) logic.nt_preload_notice();
  }
  logic.setisHome(true);
  noticeMarquee_ = GongGaoNode::addTo(*this, GongGaoNode::kSystemNotices);
  // The panels slide over the notices.
  noticeMarquee_->setDrawingOrder(menuLayer_.root()->drawingOrder());
  addPromotion();
}

void MainScene::beginFirstEntry() {
  // Runs one tick by hand, so that lives, fruit and countdown do not wait for the timer.
  update(0);
  Logic::setBindUserId("");
  skiptotrunk(false, 0.5f);
  scheduleOnce("first_getdata", 0.25f, [] {
    askForOffers();
    showLegalNotice();
  });
  // The popups come more than a second after the requests that go out at 0.25 s.
  run(sequence({wait(1.5f), call([this] { showEntryPopups(); })}));
}

void MainScene::welcomeNewPlayer() {
  // A player with a star is not new, so the welcome is dropped and the tree stays as initUI() left
  // it.
  if (Logic::getInstance()->player.getStar() > 0) return dropWelcome();
  if (!FTUEManager::getInstance()->willDoFTUE(TutorialStep::welcome)) return;
  treelayer_->setAllHeadVisable(false);
  skiptotop(0);
  // The voice depends on showFTUE(): if the step does not show, nothing is spoken. Both timers
  // belong to this layer.
  scheduleOnce("mainscene_showftui", 0.05f, [this] {
    if (FTUEManager::getInstance()->showFTUE(TutorialStep::welcome))
      scheduleOnce("delay_welcom", 0.5f, [] { voice_welcome(); });
  });
}

void MainScene::dropWelcome() {
  QMUserDefault::getInstance()->setIntegerForKey("FTUE_KEY_1", 0);
  QMUserDefault::getInstance()->save();
}

void MainScene::addPromotion() {
  const pelora::XYXConfig* config = pelora::XYXManager::getInstance()->getXYXConfig();
  // Without a loaded, filled list homeXYXItem_ stays null, and onEnter() then skips its check.
  if (!config || !config->loaded || config->adList.empty()) return;
  MenuItemAD* item = homeXYXItem_ = MenuItemAD::create(anyItemOf(*config), {100, 100}, "home");
  if (!item) return;
  Menu* menu = Menu::create({item});
  menu->setPosition(0, 0);
  leftPanel_.root()->addChild(menu);
  // A tap is reported to the click address, any other event to the show address. Half a second
  // after a tap another random item is loaded into the same button, which may be the same one
  // again.
  item->eventCallback = [this, config, item](MenuItemAdEvent event) {
    const bool tapped = event == ON_CLICK;
    pelora::XYXManager::exposure(tapped ? config->getAdClick() : config->getAdShow(),
                                 item->entry()->getIcon());
    if (tapped)
      scheduleOnce("switchXYXItem", 0.5f, [config, item] { item->loadXYXItem(anyItemOf(*config)); });
  };
}

void MainScene::onEnter() {
  EvtLayer::onEnter();
  LoadBridgeLayer::closeLoadLayer();
  setKeysEnabled(true);
  setTouchEnabled(true);
  scheduleOnce("showPHAward", 1, hub_screens::showPushRewards);
  freeLevelArt();
  loadDialogArt(*this);
  // The item exists only if there was a configuration, so that is not tested again. Once hidden,
  // the item is also forgotten, and later entries neither check it nor bring it back.
  if (homeXYXItem_ && !pelora::XYXManager::getInstance()->getXYXConfig()->checkShowTimes())
    std::exchange(homeXYXItem_, nullptr)->setVisible(false);
  loadGifts();
  // Comes after loadGifts(), so that the layout takes in the gift buttons too.
  resetButtonPos();
  offerTurntable(true);
  Skins::getInstance()->loadSelf();
}

void MainScene::onExit() {
  EvtLayer::onExit();
  // The screen stays in the stack while another covers it, so its keys go off here and on again in
  // onEnter().
  setKeysEnabled(false);
  savedMapOffset = scrollLayer_->getOffset();
}

void MainScene::update(float) {
  updataEnegy();
  updataTreeFruit();
  continueLoginChange();
}

bool MainScene::onTouchBegan(const Touch& touch) {
  log(fillText("MainScene::onTouchBegan-----------    pos   x =  %f   y = %f ",
               {touch.start.x, touch.start.y}));
  return false;
}
