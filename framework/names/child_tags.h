#pragma once

// The tags by which one screen finds another, or finds that it is open already. A tag that only one class
// uses is a constant of that class. The tags of scenes are in framework/scene_manager.h.
namespace ChildTag {
enum : int {
  // --- On any scene ---

  // The layer that is the screen: the title, the main screen, a visit, the invitations.
  sceneLayer = 999,
  // The layer that loads the player's data after a login.
  loadData = 6666,
  // Most dialogs that EvtLayer::jumpToScene() opens, so that only one is open.
  routedDialog = 11110,
  // The shop as the router opens it.
  shop = 11126,
  // The shop in a scene of its own.
  shopScene = 7777,
  // The shop as an offer opens it for lack of diamonds.
  shopFromOffer = 9527,
  // The tutorial's overlay.
  tutorial = 989898,
  // On the layer of the main screen or of a visit.
  bulletComments = 555,

  // --- In a dialog ---

  // The dark layer behind it.
  backdrop = 9870,

  // --- On the main screen. While a tag from firstMainDialog to lastMainDialog is there, the back key rests
  // ---

  firstMainDialog = 11100,
  // The decorations screen.
  skins = 11100,
  addFruit = 11101,
  addEnergy = 11104,
  treeUpgraded = 11105,
  // Keeps the decorations screen from opening the dialog before a level. Nothing bears it.
  levelReadyGuard = 11112,
  giftWindow = 11121,
  // The sign-in calendar or the rewards for logging in.
  signIn = 11122,
  // The dialog before a level. The rewards for logging in test and bear it too.
  levelReady = 11123,
  exitDialog = 11124,
  taskBook = 11128,
  treeUpgrade = 11129,
  lastMainDialog = 11129,
  // What introduces the decorations or the visits, or the dialog before a level that follows.
  featureIntro = 1122,
  // Keeps the decorations screen from opening. Nothing bears it.
  skinsGuard = 112233,

  // --- In a level ---

  // On the level's scene.
  playLayer = 888,
  // On the play layer: pause, out of moves, won, lost, or an offer.
  levelDialog = 1000,
  // On the play layer.
  boosterPurchase = 1001,

  // --- In the juice event ---

  // The page with the reward for the last ranking.
  juiceRankReward = 22221,
  // The page with a run's result.
  juiceResult = 22222,
};
}  // namespace ChildTag
