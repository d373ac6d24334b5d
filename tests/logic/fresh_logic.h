#pragma once

#include <memory>
#include <string>

#include "Classes/config/config_skin.h"
#include "Classes/config/config_tool.h"
#include "Classes/config/config_tree.h"
#include "engine/base/clock.h"
#include "engine/base/post.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "net/net.h"
#include "tests/framework/data_folder.h"

// Puts a new object into the place of the one instance.
template <class T>
T& renew() {
  T* instance = T::getInstance();
  std::destroy_at(instance);
  return *std::construct_at(instance);
}

// The central logic as it is before the first screen: nothing saved, nothing loaded, and clocks
// that stand still.
class FreshLogic {
 public:
  static constexpr int kNow = 1'600'000'000;

  FreshLogic() {
    engine::setTestClock(kNow * 1000LL);
    restart();
  }
  ~FreshLogic() {
    restart();
    renew<ConfigTool>();
    renew<ConfigTree>();
    renew<ConfigSkin>();
    screenHooks() = {};
    engine::useRealClock();
  }

  // As after a new start of the game: only what was saved is left.
  void restart() {
    Net::getInstanse()->forget();
    engine::dropPosted();
    DataFolder::restart();
    renew<Logic>();
  }

  // Tables of the game with these rows only, in place of the project's.
  void useTools(const std::string& rows) const { loadTable<ConfigTool>("config/ConfigTool.csv", rows); }
  void useTree(const std::string& rows) const { loadTable<ConfigTree>("config/ConfigTree.csv", rows); }
  void useSkins(const std::string& rows) const { loadTable<ConfigSkin>("config/ConfigDecoration.csv", rows); }

  Logic* operator->() const { return Logic::getInstance(); }

  DataFolder folder;

 private:
  template <class Table>
  void loadTable(const std::string& name, const std::string& rows) const {
    folder.put(name, "heading\nheading\n" + rows);
    renew<Table>().loadData();
  }
};
