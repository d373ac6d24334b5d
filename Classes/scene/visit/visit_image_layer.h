#pragma once

#include <memory>

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/visit/composer.h"
#include "Classes/scene/visit/paged_list.h"
#include "Classes/scene/visit/visit_feed.h"
#include "net/replies/board_replies.h"

// The panel that slides up from the bottom of a visit: the feed, the friend's board, and who grabbed there.
// It begins lowered.
class VisitImageLayer : public EvtLayer {
 public:
  static VisitImageLayer* create() { return engine::createWith<VisitImageLayer>(); }
  bool init() override;
  void initEvt() override;

  void MoveUp() { slide(true); }
  void MoveDown() { slide(false); }
  void moveAway();  // off the screen

 private:
  enum class Tab { feed, messages, grabs };

  void addLists();
  void slide(bool up);
  void showTab(Tab tab);
  void showTip();
  void compose(Composer::Kind kind, const char* statistic);
  void addRecording();

  std::string friendId_;
  Ui ui_;
  bool isUp_ = false;
  Tab curTab_ = Tab::feed;
  VisitFeed feed_;
  std::unique_ptr<PagedList<LybGetRsp>> messages_;
  std::unique_ptr<PagedList<GrabRecordRsp>> grabs_;
};
