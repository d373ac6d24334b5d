/*
 * Passes the game's requests to static methods of the Java activity and keeps the callbacks for
 * what comes back. A request does not wait for its answer: the callback is stored in a shared
 * slot, and a Notify function later calls whatever the slot then holds. A slot holds one callback,
 * so a new request replaces the one before it. Answering does not empty the slot, so a second
 * answer calls the same callback again.
 */
#include "framework/call_helper.h"

#include <utility>

#include "engine/base/log.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/sys_config.h"

namespace {

struct Callbacks {
  std::function<std::string()> shareUrl;
  CallHelper::Result share;
  CallHelper::Result login;
  CallHelper::UserInfoResult userInfo;
};

Callbacks& callbacks() {
  static Callbacks instance;
  return instance;
}

void callActivity(const char* method, engine::java::Arguments arguments = {}) {
  pelora::callJava("com/quimbel/game/GameActivity", method, arguments);
}

// Calls a copy, since the callback may wait for the next answer.
template <class Callback, class... Arguments>
void answer(Callback callback, const Arguments&... arguments) {
  // Runs on the copy, so a callback that starts a new share and thereby overwrites its own slot
  // does not destroy itself while it runs.
  if (callback) callback(arguments...);
}

}  // namespace

void CallHelper::openWebView(const std::string& url) { callActivity("openWebView", {url}); }
void CallHelper::openSq(const std::string& text) { callActivity("ktplayopen", {text}); }
void CallHelper::sqLogin(const std::string& playerId) { callActivity("ktplaylogin", {playerId}); }
void CallHelper::sqUpdataInfo(const std::string& name, const std::string& headPicture, int number) {
  callActivity("ktplayupdatainfo", {name, headPicture, number});
}

void CallHelper::umShare(const std::string& text, const std::string& picture, const std::string& query,
                         Result callback) {
  // Stored before Java is called, so that even an immediate answer finds this callback and not the
  // previous one.
  callbacks().share = std::move(callback);
  // The address is asked for anew at each share. The '?' is added in any case: query "k=1" gives
  // the address plus "?k=1", or just "?k=1" when no address function is set.
  const std::string address = callbacks().shareUrl ? callbacks().shareUrl() : "";
  callActivity("umShare",
               {pelora::SysConfig::getInstance()->getAppName(), text, picture, address + '?' + query});
}

void CallHelper::umShareCircle(const std::string& text, const std::string& picture, const std::string& query,
                               Result callback) {
  umShare(text, picture, query, std::move(callback));
}

void CallHelper::setShareUrl(std::function<std::string()> shareUrl) {
  callbacks().shareUrl = std::move(shareUrl);
}

void CallHelper::umShareInit() { callActivity("umShareInit"); }
void CallHelper::umShareInitA() { callActivity("umShareInitA"); }
void CallHelper::umShareInitB() { callActivity("umShareInitB"); }
void CallHelper::umShareInitC() { callActivity("umShareInitC"); }

void CallHelper::killSelf() {
  engine::log("the game asks to be ended");
  callActivity("killself");
}

void CallHelper::testApp(const std::string& text) {
  engine::log("test hook called");
  callActivity("testApp", {text});
}

// Only fills the slot; nothing is asked of the phone here.
void CallHelper::umLogin(Result callback) { callbacks().login = std::move(callback); }
void CallHelper::umGetUserinfo(UserInfoResult callback) { callbacks().userInfo = std::move(callback); }

void CallHelper::umShareNotify(bool success) { answer(callbacks().share, success); }
void CallHelper::umLoginNotify(bool success) {
  // A failure leaves the callback in its slot, so a later success still reaches it.
  if (success) answer(callbacks().login, success);
}
void CallHelper::umUserinfoNotify(bool success, const umuserinfo& info) {
  answer(callbacks().userInfo, success, info);
}
