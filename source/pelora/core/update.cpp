#include "source/pelora/core/update.h"

#include <atomic>
#include <boost/property_tree/ptree.hpp>
#include <mutex>

#include "engine/java/environment.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/thread_pool.h"

namespace pelora {
namespace {

struct Record {
  std::mutex mutex;
  AppUpdateInfo info;
};

// Never destroyed: a check may still be running while the process ends.
Record& record() {
  static auto& instance = *new Record;
  return instance;
}

// A global reference to the core's bridge class, which check() leaves for the next report:
// threads of the pool can't find the app's classes themselves.
std::atomic<jclass> bridge{nullptr};

void findBridge() {
  JNIEnv* env = JniHelper::getEnv();
  if (bridge || !env) return;
  const engine::java::LocalFrame frame(env);
  const jclass found = JniHelper::envfindClass(env, coreClass);
  if (!found) return;
  const auto reference = static_cast<jclass>(env->NewGlobalRef(found));
  jclass none = nullptr;
  if (!bridge.compare_exchange_strong(none, reference)) env->DeleteGlobalRef(reference);
}

void report(const engine::java::TextMap& answer) {
  log("Update  111  ");
  JNIEnv* env = JniHelper::getEnv();
  // Whoever takes the reference frees it, so that two reports at once don't share it.
  const jclass where = env ? bridge.exchange(nullptr) : nullptr;
  if (!where) return;
  engine::java::callStatic(env, where, "doUpdate", {answer});
  env->DeleteGlobalRef(where);
}

// All in one step: no reader gets one reply's version with another one's address.
void keep(const boost::property_tree::ptree& response) {
  std::lock_guard lock(record().mutex);
  AppUpdateInfo& info = record().info;
  for (const auto& [name, member] : response) {
    const std::string& value = member.data();
    if (name == "version") info.version = value;
    if (name == "downurl") info.downurl = value;
    if (name == "tips") info.tips = value;
    if (name == "flag") {
      int flag = 0;
      stringToValue(value, flag);
      if (flag >= 0 && flag <= 2) info.flag = flag;
    }
  }
}

void request() {
  SysConfig& device = *SysConfig::getInstance();
  const std::string url = sdkSettings().configServer + "/upac/v1?p=" + device.getPackageName() +
                          "&v=" + device.getAppVersion() + "&imei=" + device.getImei() +
                          "&lsn=" + device.getLsn() + "&pid=" + device.getPrjId();
  log("%s", url.c_str());
  const http::response response = http::get(url);
  if (response.status != 200 || response.body.empty()) return;
  try {
    engine::java::TextMap answer;
    const boost::property_tree::ptree reply = stringToPtree(response.body);
    const boost::property_tree::ptree& members = reply.get_child("response");
    keep(members);
    for (const auto& [name, member] : members) answer[name] = member.data();
    if (!answer.empty()) report(answer);
  } catch (const boost::property_tree::ptree_error& error) {
    log("Update: the server's answer makes no sense: %s", error.what());
  }
}

}  // namespace

void Update::check() {
  findBridge();
  ThreadPool::getInstance()->addTask(request);
}

AppUpdateInfo Update::getUpdateInfo() {
  std::lock_guard lock(record().mutex);
  return record().info;
}

}  // namespace pelora
