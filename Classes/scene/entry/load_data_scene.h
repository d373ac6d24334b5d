#pragma once

#include "Classes/scene/common/evt_layer.h"

// Turns a settled login into a running game. No scene, but a loading page over the running one: it logs in at
// the game server, waits for the player's data where it must, and puts a new main screen in the place of
// everything. After 40 s without them it leads back to the title.
class LoadDataScene : public EvtLayer {
 public:
  static constexpr int kGuest = 0;
  static constexpr int kSocial = 1;

  // Lays one over the running scene, unless that has one: merely creating it starts a login.
  static void show(int mode, int z);
  // For a social login over a running game, which calls it back. The page that has begun it withdraws it as
  // it closes: a later result would only end the session.
  static void followSocialLogin(int result);
  static LoadDataScene* find();  // that of the running scene, or null
  static LoadDataScene* create(int mode) { return engine::createWith<LoadDataScene>(mode); }
  using EvtLayer::init;
  bool init(int mode);
  void initEvt() override;

  // The 40 s do not run while the player chooses between two accounts.
  void startTimeOut();
  void stopTimeOut();
  void gotoMain();

  static inline bool mInitUmeng = false;  // the app's sharing has been started

 private:
  enum class Phase { justShown, answeredEarly, shownLongEnough };

  void login();
  void onLoggedIn();
  void onShownLongEnough(bool isBinding);
  void gotoMainSoon();
  void giveUp();

  int m_mode = kGuest;
  Phase m_phase = Phase::justShown;
  bool hasLeft_ = false;
};
