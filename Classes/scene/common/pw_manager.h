#pragma once

#include <vector>

#include "framework/singleton.h"
#include "net/records/use_window_list.h"
#include "net/replies/config_rsp.h"

class BaseDialog;

// The kind of a gift window is its id divided by 10000.
namespace GiftKind {
constexpr int pack = 1;
constexpr int item = 2;  // stands for the item of the same id, whose stock counts against its limit
}  // namespace GiftKind

// The places in the game that ask for a gift window, and the value that each gives.
namespace GiftPosition {
constexpr int mainButton = 0;
constexpr int mainStart = 1;   // by itself, so many times a day
constexpr int leftLevel = 2;   // after so many failures in a row
constexpr int levelPage1 = 3;  // to levelPage4: the dialog around a level, by its state; the level
constexpr int levelPage2 = 4;
constexpr int levelPage3 = 5;
constexpr int levelPage4 = 6;
constexpr int signedIn = 7;
constexpr int levelFailed = 8;  // how often
constexpr int booster = 9;      // the booster that the player lacks
}  // namespace GiftPosition

// The gift windows (popup windows) of the shipped table and of the server: which one may show where and when,
// and how often each was used. All of it is saved. PopupWindowLayer shows one.
class PWManager : public CSingleton<PWManager> {
 public:
  // At the start, once the player is known. Only here do new windows get their counters, without which they
  // never show, and only here does a new day begin.
  void init();
  void saveConfig();

  // The server's windows wait until their pictures are on disk, then replace those with the same ids.
  void setNetConfig(const ConfigRsp* reply);
  bool mergeList();  // whether any was ready; then all is saved
  const ConfigRsp& pendingWindows() const { return pending_; }

  // Asking at GiftPosition::mainStart starts the display cycles.
  std::vector<int> getCanShowIds(int kind, int position, int value);
  int getCanShowId(int kind, int position, int value);  // the one of lowest priority, or -1
  // Opens that one on the running scene, or hands it to the main screen's queue. Null when there is none.
  BaseDialog* show(int kind, int position, int value, bool queue);
  // For the main screen's gift buttons, one at most for each. Starts their display cycles.
  std::vector<engine::Held<CfgWindowItem>> getMainCfgs();

  void showOneTimes(int id);  // counts an appearance of today; does not save
  void subOneTimes(int id);   // takes a use, and saves

  // Null when there is none.
  engine::Held<CfgWindowItem> getCfgById(int id) const { return local_.getCfgItemByGId(id); }
  engine::Held<UseWindowItem> getUseCfgById(int id) const { return uses_.getUseItemByGId(id); }
  static bool findItem(const std::vector<int>& list, int value);

 private:
  void load();
  bool synchroniseUses(int today);  // these two tell whether there is something to save
  bool rollDayOver(int today);

  ConfigRsp local_;    // the windows in force
  ConfigRsp pending_;  // those of the server whose pictures are missing
  UseWindowList uses_;
};
