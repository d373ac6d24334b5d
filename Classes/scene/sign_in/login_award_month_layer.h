#pragma once

#include <vector>

#include "Classes/scene/common/base_dialog.h"
#include "logic/claims.h"

struct MonthProgress;

// The monthly sign-in calendar: a path of 30 cells along which the player's head jumps, one for each sign.
class LoginAwardMonthLayer : public BaseDialog {
 public:
  // Null without a connection or before the state has come; a tip says so, unless it is to be quiet.
  static LoginAwardMonthLayer* create(bool quiet) { return engine::createWith<LoginAwardMonthLayer>(quiet); }
  using BaseDialog::init;
  virtual bool init(bool quiet);
  void initEvt() override;
  void onEnter() override;
  virtual void closeLayer();  // with its statistics and its ad

  bool onTouchBegan(const engine::Touch&) override { return true; }
  void onTouchEnded(const engine::Touch& touch) override;

 private:
  enum class Sign { free = 0, bought = 2, watched = 3 };  // the kinds of Logic::nt_newsign()

  void bindButtons();
  void initUI();
  void drawCell(int number, bool isFilled);
  void updateCostGemsOfBq(const MonthProgress& progress);
  void keepPeriodCurrent(const MonthProgress& progress);
  engine::Image* cell(int number) const;
  engine::Vec2 placeOfMarker(int number) const;

  bool maySign(const char* offlineTip) const;
  void loginAction();
  void onClickBq();
  void onClickVideoBq();
  // Shows what a sign has brought, and says whether it could.
  using Jump = std::function<void(int number, const ItemList& items, bool& hasJumped)>;
  Jump jumpAfter(Sign sign);
  void submit(Sign sign) { submit(sign, cells_, jumpAfter(sign)); }
  static void submit(Sign sign, const std::vector<ItemList>& cells, const Jump& jump);
  static Claim claimOf(Sign sign, ItemList goods);
  static void count(Sign sign);
  void loginActionNext(int number, const ItemList& items);
  static void celebrate(const ItemList& items);

  Ui ui_;
  std::vector<ItemList> cells_;
  engine::Node* marker_ = nullptr;
  bool offersVideo_ = false;  // once in an opening
  bool isJumping_ = false;
  bool mayAskSilently_ = true;  // not while it has asked, and never again after a failure
};
