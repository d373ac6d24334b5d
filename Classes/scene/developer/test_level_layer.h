#pragma once

#include <deque>
#include <string>

#include "Classes/scene/common/base_dialog.h"

class EditBox;

// For developers: starts any level by its id, and remembers the ids that were typed. It stays open below the
// level.
class TestLevelLayer : public BaseDialog {
 public:
  static TestLevelLayer* create() { return engine::createWith<TestLevelLayer>(); }
  bool init() override;

 private:
  void updateListUI();  // from what is stored
  void saveHistory() const;
  void onClickStart();
  void onClickDeleteItem(const std::string& entry);

  Ui ui_;
  EditBox* input_ = nullptr;
  std::deque<std::string> history_;  // the newest first
};
