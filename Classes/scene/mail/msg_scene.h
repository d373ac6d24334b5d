#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/scene/common/base_dialog.h"

class Msg;

// The mail box: four pages of letters from other players, and two from the system (xt, xi tong). A cell that
// is done with stays in its list, hidden and without a size, until the lists are filled anew.
class MsgScene : public BaseDialog {
 public:
  // In the order of their tabs
  enum Page : int { friendRequests, livesAsked, livesGiven, treeHelp, posts, rewards };
  static constexpr int kPages = 6;

  static MsgScene* create() { return engine::createWith<MsgScene>(); }
  bool init() override;
  void initEvt() override;

  Page page() const { return page_; }
  engine::ListView* list(Page page) const { return lists_[page]; }
  int getVisibleCell(Page page) const;  // how many

  // --- msg_scene.cpp: the pages
  void showPage(Page page, bool animate);
  void moveLeft();  // by a swipe: to the next page of the group
  void moveRight();

  // --- friend_mail.cpp: answers all letters of the page that shows
  virtual void passall();
  virtual void refuseall();
  virtual void doall(int answer, Page page);  // a Msg::Answer

  // --- system_mail.cpp: collects a reward
  void getXtReward(int source, int level);  // of Logic::xtRewards
  void getXtReward(const std::string& postId);

 private:
  // --- msg_scene.cpp
  static bool isSystem(Page page) { return page >= posts; }
  void initUI();
  void initPageBtn();
  bool initList();  // whether Logic has a message that is not answered yet
  void refillWhenMailComes();
  void updateUI();
  void showGroup(Page first, Page last);
  void updateMsgNum();
  void updateEmptyView();
  static bool closeCell(engine::Node* cell);  // false for none, and for one that is closed already
  void listReSet(Page page);                  // after cells were closed
  void turnToNextPage(Page emptied);

  // --- friend_mail.cpp
  void listLetters();
  void answer(Page page, const Msg& message, int answer);
  void onAnswered(Page page, const std::string& messageId, const std::string& sender, int answer);
  void onAllAnswered();

  // --- system_mail.cpp
  void listSystemMail();
  static void markPostsRead();

  Ui ui_;
  Page page_ = friendRequests;
  std::array<engine::ListView*, kPages> lists_{};
  std::array<engine::Widget*, kPages> tabs_{};
  std::vector<std::string> answeredTogether_;  // ids of the messages
};
