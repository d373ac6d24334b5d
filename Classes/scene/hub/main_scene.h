#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/hub/button_layout.h"

class CfgWindowItem;
class GongGaoNode;
class MenuItemAD;
class ScrollLayer;
class SlideLeftMenu;
class StarRewardScene;
class TreeLayer;
class UseWindowItem;
namespace engine {
class Scene;
class Skeleton;
}  // namespace engine

// The screen that all others return to: the player's tree in its scroller, and over it the counters, the
// buttons of all features, the two sliding panels and the notices. It stays in the stack of scenes while
// others cover it, and goes on hearing events there. README.md tells what happens when.
//
// Each group of operations below is defined in the file that stands above it.
class MainScene : public EvtLayer {
 public:
  // --- main_scene.cpp: its life
  static engine::Scene* createScene();  // a loading page at first; the layer follows 0.4 s later
  static MainScene* create() { return engine::createWith<MainScene>(); }
  static MainScene* find();  // on stage or covered; null when there is none
  MainScene() : EvtLayer("ui_map") {}
  bool init() override;
  void onEnter() override;
  void onExit() override;
  void update(float) override;  // once a second
  bool onTouchBegan(const engine::Touch& touch) override;

  TreeLayer* getTreelayer() const { return treelayer_; }
  ScrollLayer* getScrollLayer() const { return scrollLayer_; }
  engine::Node* getMenuLayer() const { return menuLayer_.root(); }
  SlideLeftMenu* getSlideLeftMenu() const { return slideLeftMenu_; }

  // The next one that is built is the first of a login: it asks the server, and greets with its popups.
  static inline bool is_first_entry = true;
  static inline bool openedNotice = false;  // the channel's web notice has shown

  // --- main_map.cpp: the map. What scrolls it gives the seconds until it rests.
  float skiptotrunk(bool animated, float duration);  // to the player's level
  float skiptotop(float duration);                   // to the crown
  float skiptocloud();
  float skipbytreeup();                // up to the sky and slowly down again, while the tree grows
  float followGrowth(int treeHeight);  // the same, after TreeLayer::updataHeight() has given this
  void glideToFirstLevel();            // after the tutorial's welcome
  void rain();
  void stopRain() { isRaining_ = false; }  // when its running pass is over

  // --- main_menus.cpp: the buttons. What slides them gives the seconds that it takes.
  void resetButtonPos();  // as the server wants them, and without gaps
  engine::Node* getNodeByName(const std::string& name) const { return layout_.find(name); }  // a ButtonId
  float hidemenu();  // these two must alternate
  float showmenu();
  float showdiamondmenu();  // only diamonds and fruit, while the menus are out
  float hidediamondmenu();

  // --- main_counters.cpp
  void updataCoin();
  void updataEnegy();
  void updataTreeFruit();

  // --- main_popups.cpp
  enum class Pop { addFruit = 1, shop = 3, addEnergy = 4, treeUpgraded = 5, freeDiamonds = 6 };
  void gotoPop(Pop kind);

  // --- main_events.cpp
  void initEvt() override;

  // --- main_exit.cpp
  void onKeyReleased(int code) override;
  static void exitGame();

 private:
  enum class SignDialog { monthly, continuous, none };
  static constexpr int kGiftSlots = 4;

  // main_scene.cpp
  void initUI();
  void beginFirstEntry();
  void welcomeNewPlayer();
  static void dropWelcome();  // for good
  void addPromotion();

  // main_map.cpp
  void buildMap();
  void rebuildTree();
  void scrollToTop(float aboveTree, float seconds);
  void scrollToMiddle(float y, float seconds);
  float orTreeHeight(float y) const { return y != 0 ? y : static_cast<float>(treeHeight_); }
  void jumpToCloud();
  void jumpToCrown();
  void listenForMap();

  // main_menus.cpp
  void loadMenuLayer();
  void fitPanels();
  void loadLeft();
  void loadRight();
  void loadBottom();
  void loadPanels();
  void openTaskBook();
  void tapSignIn(SignDialog kind);
  void tapFreeDiamonds();
  void openFeature(const char* route, const char* label);
  void gameUpdatePage(bool queued);

  // main_tips.cpp: which buttons show, their red dots and their animations
  void updateTip();
  void updateSpineAct();
  void updateJuiceEventSpine();
  void updateSideLineSpine();
  void showJuiceEventHint();
  void showSignInDots();
  bool showInviteReward();
  static bool offersInvitations();
  static bool offersActivity();
  void continueLoginChange();

  // main_counters.cpp
  void loadCounters();
  void setTip();
  void showTreeFruit();
  void showUnlimitedEnergy(bool unlimited);
  void creditReward(int item);
  void showPendingDiamonds(int count, int source);
  void flyNotificationBonuses();

  // main_gifts.cpp
  void loadGifts();
  void offerGift(int slot, const engine::Held<CfgWindowItem>& window);
  void countGiftDown(int slot, const UseWindowItem& use);
  void withdrawGift(int windowId);

  // main_popups.cpp
  void showEntryPopups();
  void showQueuedWindowSoon();
  void initLogin();
  void checkDailyLogin();
  void addSignDialog(SignDialog kind, bool quietly = false);
  void onSignInState();
  void offerTurntable(bool onEntering);
  static void playDiamondVideo();
  void promptInvitation(const std::string& messageId);
  void showBulletComments();
  static void zfTipPage();
  static void zbTipPage();

  // main_events.cpp
  struct Heard {
    int value;
    int param;
    std::string text;
  };
  void on(std::initializer_list<int> events, const std::function<void(const Heard&)>& reaction);
  void on(std::initializer_list<int> events, const std::function<void()>& reaction);
  void listenForGoods();
  void listenForButtons();
  void listenForScreens();
  void listenForAccount();

  TreeLayer* treelayer_ = nullptr;
  ScrollLayer* scrollLayer_ = nullptr;
  int treeHeight_ = 0;
  bool isRaining_ = false;

  Ui menuLayer_;
  Ui leftPanel_, rightPanel_, topBar_, bottomBar_;
  engine::Vec2 leftPanelPos_, rightPanelPos_, topBarPos_, bottomBarPos_;
  bool isMenuHidden_ = false;
  ButtonLayout layout_;
  SlideLeftMenu* slideLeftMenu_ = nullptr;
  StarRewardScene* starRewardPanel_ = nullptr;
  GongGaoNode* noticeMarquee_ = nullptr;
  MenuItemAD* homeXYXItem_ = nullptr;  // advertises another game; mostly null

  // The server may move any of these to another parent.
  engine::Button* taskButton_ = nullptr;
  engine::Button* inviteButton_ = nullptr;
  engine::Button* updateButton_ = nullptr;
  engine::Button* signButton_ = nullptr;
  engine::Image* continueSignIcon_ = nullptr;  // its parent is the button
  engine::Button* freeDiamondButton_ = nullptr;
  engine::Button* noticeButton_ = nullptr;  // the file may lack it
  engine::Button* decorationButton_ = nullptr;
  std::array<engine::Button*, kGiftSlots> giftButtons_{};  // each in a holder
  // These three buttons, like the one for invitations, are transparent and show through their animations.
  engine::Button* juiceEventButton_ = nullptr;
  engine::Button* sideLineButton_ = nullptr;
  engine::Button* activityButton_ = nullptr;
  engine::Skeleton* juiceEventSpine_ = nullptr;
  engine::Skeleton* sideLineSpine_ = nullptr;
  engine::Skeleton* activitySpine_ = nullptr;
  engine::Skeleton* inviteSpine_ = nullptr;
  engine::Node* juiceEventGoSprite_ = nullptr;
  engine::Node* activityTipSprite_ = nullptr;

  Ui coinBg_;  // the player's fruit, and the crown's
  Ui infoBg_;  // lives
  engine::Node* unlimitedEnergyEffect_ = nullptr;

  SignDialog pendingSignDialog_ = SignDialog::none;  // opens when the server has told the state
};
