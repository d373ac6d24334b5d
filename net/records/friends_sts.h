#pragma once

#include <cstdint>
#include <map>
#include <string>

// Remembers for five hours which friends were sent a request or energy. Not kept over a restart.
class FriendsSts {
 public:
  static constexpr int64_t kPeriod = 18000;

  // Both take the seconds of one clock.
  void init(int64_t now) { resetTime = now + kPeriod; }
  void updata(int64_t now) {
    if (now < resetTime) return;
    flags.clear();
    init(now);
  }

  bool isSendAdd(const std::string& id) const {
    const auto found = flags.find(id);
    return found != flags.end() && found->second.sendAdd;
  }
  void setSendAdd(const std::string& id, bool flag) { flags[id].sendAdd = flag; }
  void setSendEnegy(const std::string& id, bool flag) { flags[id].sendEnegy = flag; }

  struct FriendsSt {
    bool sendAdd = false;
    bool sendEnegy = false;
  };
  std::map<std::string, FriendsSt> flags;
  int64_t resetTime = 0;
};
