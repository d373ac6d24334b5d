#pragma once

#include <memory>
#include <string>

#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/visit/composer.h"
#include "Classes/scene/visit/paged_list.h"
#include "net/replies/board_replies.h"

// The player's own message board (lyb, liu yan ban): the messages, who grabbed fruit, and who grabbed most.
// What it has shown counts as read.
class LybScene : public BaseDialog {
 public:
  static LybScene* create(const std::string& ownerId) { return engine::createWith<LybScene>(ownerId); }
  using BaseDialog::init;
  virtual bool init(const std::string& ownerId);

 private:
  enum class Tab { messages, grabs, rank };

  void initUI();
  void addLists();
  void open();
  void showtab(Tab tab);
  void compose(Composer::Kind kind, const char* statistic);

  std::string ownerId_;
  Ui ui_;
  Tab curTab_ = Tab::messages;
  std::unique_ptr<PagedList<LybGetRsp>> messages_;
  std::unique_ptr<PagedList<GrabRecordRsp>> grabs_;
};
