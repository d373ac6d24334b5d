#pragma once

#include <map>
#include <set>
#include <string>

#include "Classes/scene/common/base_dialog.h"

class EditBox;
namespace engine {
class CheckBox;
}

// Finds new friends: by their id, among the players whom the server proposes, or on the social platform.
class HyAddScene : public BaseDialog {
 public:
  enum Tab { kById = 1, kProposed, kSocial };  // where there is no social tab, it opens on the first

  // Null, after a tip, when the list of friends is full or there is no network.
  static HyAddScene* create(int tab) { return engine::createWith<HyAddScene>(tab); }
  static void open(int z = 0);  // on the running scene, as every screen does it

  ~HyAddScene() override;
  using BaseDialog::init;
  virtual bool init(int tab);
  void initEvt() override;
  int evtListener(int event, int value, int param, const std::string& text) override;
  void update(float) override;

 private:
  void initUI();
  void showTab(int tab);
  void askTypedId();

  bool initList();  // false while the server has proposed nobody
  void askProposed(const std::string& id, const Ui& row);

  void initFbList();
  void fillSocialSlot(const Ui& slot, const std::string& key, const std::string& name,
                      const std::string& url);
  void select(const std::string& key, bool isSelected);
  void fbHySelect(bool all);
  void inviteSelection();

  Ui ui_;
  EditBox* idBox_ = nullptr;
  std::string lastTyped_;
  std::map<std::string, engine::CheckBox*> socialTicks_;  // by the key of each who is listed
  std::set<std::string> selection_;
};
