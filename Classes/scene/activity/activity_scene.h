#pragma once

#include <optional>

#include "Classes/scene/common/evt_layer.h"
#include "net/replies/action_replies.h"

class RankTable;
namespace engine {
class Scene;
}

// The hub of the server's activity: the running cycle's countdown and ranking, and the way into its level.
class ActivityScene : public EvtLayer {
 public:
  static engine::Scene* createScene();
  static ActivityScene* create() { return engine::createWith<ActivityScene>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int eventId, int, int, const std::string&) override;

  void updateData();  // the challenge button, from the player's lives

 private:
  void initUI();
  void addTable();
  void onGatedClick(const char* button, std::function<void()> handler);

  void takeRanking();
  int ownPlace() const;
  void showRanking();
  void updateMyRank();
  void updateTopRank();
  void setCell(const Ui& row, int place) const;

  void timeUpdate();
  void updateId();
  void tipUpdate();
  void showSelfBtn();  // the ranking of the cycle before, once a day
  void challenge();

  Ui ui_;
  RankTable* table_ = nullptr;
  std::optional<ActionRankData> ranking_;
  int secondsLeft_ = 0;  // of the cycle
  bool ended_ = false;
  bool notStarted_ = false;
};
