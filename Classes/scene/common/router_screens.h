#pragma once

#include <functional>
#include <string>

namespace engine {
class Node;
class Scene;
}  // namespace engine

// The screens that EvtLayer::jumpToScene() opens. The router includes none of them: they are put here in
// Classes/scene/connect_screens.cpp. One that is missing, or that gives null, opens nothing.
struct RouterScreens {
  using MakeScene = std::function<engine::Scene*()>;
  using MakeDialog = std::function<engine::Node*()>;

  MakeScene mainScene;        // "mainscene": MainScene
  MakeScene sideLineScene;    // "fuxian": FuXianScene
  MakeScene juiceEventScene;  // "gzkh": ActionScene
  MakeScene activityScene;    // "activity": ActivityScene
  MakeScene invitationScene;  // "hyyq": HyYqLayer

  MakeDialog shop;          // "shop": ShopLayer::create(2, true)
  MakeDialog friends;       // "hy": HyScene
  MakeDialog mail;          // "msg": MsgScene
  MakeDialog bag;           // "bag": BagScene
  MakeDialog settings;      // "setting": SettingScene
  MakeDialog giftCode;      // "dhm": DhmScene
  MakeDialog fruitShop;     // "sgsc": FruitShop
  MakeDialog ranks;         // "phb": HyRank
  MakeDialog skins;         // "zb": SkinsLayer
  MakeDialog wheel;         // "dzp": TurnTableLayer
  MakeDialog activityRank;  // "actrank": ActivityRankLayer
  std::function<engine::Node*(const std::string& playerId)> messageBoard;  // "lyb": LybScene

  std::function<void()> askForReview;                       // "pj": MCommentLayer::show(true)
  std::function<void(engine::Node& mainMap)> hideSideMenu;  // before the skins open
  std::function<engine::Node*(int kind)> bottomMenu;        // for EvtLayer::addBottomMenu(): BottomMenu
};

inline RouterScreens& routerScreens() {
  static RouterScreens screens;
  return screens;
}

// Forgets all scenes and shows a new main screen, whatever runs now.
void showMainScene();
