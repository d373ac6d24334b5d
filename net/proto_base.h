#pragma once

#include <functional>
#include <string>

#include "net/serialization.h"

// The place of a request in the queue: a higher one is sent earlier.
enum NET_PRORITY : int {
  NET_PRORITY_NORMAL = 0,
  NET_PRORITY_ACTION = 1,  // the event activity
  NET_PRORITY_LOGIN = 2,
  NET_PRORITY_TIME = 3,  // the server's clock
};

// Base of every call to the game server. A request is a local of whoever sends it: send() makes the
// signed envelope at once, with the player and the session of this moment. Engine thread only.
//
// While nobody is logged in, only the login itself, the look-up of a social account and the server's
// clock are sent; everything else is dropped without a trace.
class ProtoBase {
 public:
  // Who sends. The game fills these in and empties them at the logout.
  static inline std::string id;                    // of the player
  static inline std::string wxid, wxname, wxhead;  // of the social account (wei xin)
  static inline std::string sessionkey;            // of the login: a secret

  // The device and the build, as the SDK knows them; init() fills them in, once at the start.
  static inline std::string lsn, imsi, imei, mmid, pid, pack, ver, m_model;
  static inline int isrt = 0;
  static void init();

  // Whether this command would be sent now; without one, whether there is a session.
  static bool mayBeSent(int cmd = 0);

  virtual ~ProtoBase() = default;

  int getCmd() const { return cmd_; }
  void setCmd(int cmd) { cmd_ = cmd; }
  int getTag() const { return tag_; }  // counts the requests
  void setTag(int tag) { tag_ = tag; }
  NET_PRORITY getPrority() const { return prority_; }
  void setPrority(NET_PRORITY prority) { prority_ = prority; }

  // With showWaiting, an indicator covers the screen until the answer is there.
  void send(bool showWaiting);
  // Called with 0 once the reply was handled; never when there is none, or one that says no. That can
  // be long after a screen has closed, so the function must hold what it uses.
  void send(std::function<void(int)> doneCallback, bool showWaiting);
  // Called by the indicator when the player closes it.
  void send(std::function<void()> waitFunction, bool showWaiting);

  // The envelope: one line of JSON.
  std::string toString();

  // Adds the members of the body, the same each time. False: the envelope has no body.
  virtual bool encode(JsonAllocator&, JsonValue& /*body*/) { return false; }

 protected:
  explicit ProtoBase(int cmd, NET_PRORITY prority = NET_PRORITY_NORMAL)
      : cmd_(cmd), tag_(s_gid++), prority_(prority) {}

  static void addText(JsonValue& object, const char* key, const std::string& text, JsonAllocator& allocator);

 private:
  static inline int s_gid = 0;

  int cmd_;
  int tag_;
  NET_PRORITY prority_;
};

namespace proto {

std::string md5str(const std::string& text);  // 32 lower-case digits

}  // namespace proto
