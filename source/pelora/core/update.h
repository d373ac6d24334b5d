#pragma once

#include <string>

namespace pelora {

struct AppUpdateInfo {
  std::string version;
  std::string downurl;
  std::string tips;
  int flag = 0;  // 1: the player must update, 2: may update, 0: nothing new
};

// Asks the configuration server whether there is a newer version of the app. Any thread.
class Update {
 public:
  // Returns at once. The answer goes to the Java side, and what it says stays for
  // getUpdateInfo(); without an answer nothing happens.
  static void check();
  static AppUpdateInfo getUpdateInfo();
};

}  // namespace pelora
