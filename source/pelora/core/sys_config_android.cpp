#include "source/pelora/core/sys_config_android.h"

#include <atomic>
#include <optional>
#include <utility>

#include "engine/java/environment.h"
#include "engine/java/system_properties.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"

namespace pelora {

namespace {

using engine::java::clearException;

constexpr const char* tag = "SysConfigLog";
constexpr const char* text = "()Ljava/lang/String;";
constexpr const char* number = "()I";

// What the class offers without being asked for more; its log line tells at the start which
// methods a build lacks. Calls find their method by name.
struct Method {
  const char* name;
  const char* signature;
  const char* logName;  // null: not logged
};
constexpr Method methods[] = {
    {"get_net_state", number, "jmethodID_get_netState"},
    {"get_ext_path", text, "jmethodID_get_extpath"},
    {"get_wrt_path", text, "jmethodID_get_wrtpath"},
    {"get_imsi", text, "jmethodID_get_imsi"},
    {"get_imei", text, "jmethodID_get_imei"},
    {"get_oaid", text, "jmethodID_get_oaid"},
    {"get_androidid", text, "jmethodID_get_androidId"},
    {"get_uuid", text, "jmethodID_get_uuid"},
    {"get_lsn", text, "jmethodID_get_lsn"},
    {"get_c_lsn", text, "jmethodID_get_c_lsn"},
    {"get_uuid_lsn", text, "jmethodID_get_uuid_lsn"},
    {"get_deviceid", text, "jmethodID_get_deviceID"},
    {"get_mac", text, "jmethodID_get_macaddress"},
    {"get_mobile", text, "jmethodID_get_mobile"},
    {"getMoblieOperatorType", number, "jmethodID_get_mobile_operatorType"},
    {"get_appid", text, "jmethodID_get_appid"},
    {"get_appkey", text, "jmethodID_get_appkey"},
    {"get_prjid", text, "jmethodID_get_prjid"},
    {"get_mmid", text, "jmethodID_get_mmid"},
    {"getPayTimes", number, "jmethodID_get_paytimes"},
    {"get_package_name", text, "jmethodID_get_package"},
    {"get_appname", text, "jmethodID_get_appname"},
    {"get_app_ver", text, "jmethodID_get_version"},
    {"checkAppInstall", "(Ljava/lang/String;)Z", "jmethodID_get_app_installed"},
    {"getCountry", text, nullptr},
    {"getDeviceType", text, nullptr},
    {"getOrganicType", number, nullptr},
    {"getChargeStatus", number, "jmethodID_get_chargestatus"},
    {"getCurBatteryLev", number, "jmethodID_get_curbatterylev"},
    {"getWifiSSID", text, "jmethodID_get_wifissid"},
    {"getMusicVolume", number, "jmethodID_get_musicvolume"},
    {"getBaseStation", text, "jmethodID_get_basestation"},
    {"getBuyChannel", text, "jmethodID_get_buy_channel"},
    {"getBuyChannel2", text, "jmethodID_get_buy_channel2"},
    {"getChannel", text, "jmethodID_get_channel"},
    {"getSubChannel", text, "jmethodID_get_sub_channel"},
    {"getIsHarmonyOs", number, "jmethodID_get_is_harmonyos"},
    {"getDB", number, "jmethodID_get_is_debug_flag"},
    {"getAB", number, "jmethodID_get_is_usb_flag"},
    {"setAtFlag", "(I)V", "jmethodID_get_set_auto_flag"},
};

// A global reference to the class, found once for the process.
std::atomic<jclass> utils;

bool findUtils(JNIEnv* env) {
  if (utils) return true;
  const engine::java::LocalFrame frame(env);
  const jclass found = JniHelper::envfindClass(env, "com/quimbel/core/kinetic/common/param/Utils");
  if (!found) return false;
  for (const Method& method : methods) {
    const jmethodID id = env->GetStaticMethodID(found, method.name, method.signature);
    clearException(env);
    if (method.logName) logWithTag(tag, "%s = %p", method.logName, static_cast<void*>(id));
  }
  utils = static_cast<jclass>(env->NewGlobalRef(found));
  return true;
}

// Empty, 0 or false when thread, class or method is missing, or when the method throws.
template <class Result = void>
Result ask(const char* method, engine::java::Arguments arguments = {}) {
  return engine::java::callStatic<Result>(JniHelper::getEnv(), utils, method, arguments);
}
std::string askText(const char* method) { return ask<std::string>(method); }
int askNumber(const char* method) { return ask<int>(method); }

// The number itself, or nothing where askNumber() would give 0 for want of an answer.
std::optional<int> answerOf(const char* method) {
  JNIEnv* env = JniHelper::getEnv();
  if (!env || !utils) return std::nullopt;
  const jmethodID id = env->GetStaticMethodID(utils, method, number);
  if (clearException(env) || !id) return std::nullopt;
  const int answer = env->CallStaticIntMethod(utils, id);
  return clearException(env) ? std::nullopt : std::optional(answer);
}

// The same for a text. A null string is an answer, the empty one.
std::optional<std::string> textAnswerOf(const char* method) {
  JNIEnv* env = JniHelper::getEnv();
  if (!env || !utils) return std::nullopt;
  const engine::java::LocalFrame frame(env);
  const jmethodID id = env->GetStaticMethodID(utils, method, text);
  if (clearException(env) || !id) return std::nullopt;
  const auto answer = static_cast<jstring>(env->CallStaticObjectMethod(utils, id));
  return clearException(env) ? std::nullopt : std::optional(engine::java::toText(env, answer));
}

}  // namespace

void SysConfigAndroid::init() {
  if (m_inited) return;
  SysConfig::init();
  JNIEnv* env = JniHelper::getEnv();
  if (!env || !findUtils(env)) return;
  readJava();
  readProperties();
  m_osName = askNumber("getIsHarmonyOs") == 1 ? "HarmonyOS" : "Android";
  logWithTag(tag, "m_appid = %s", m_appid.c_str());
  logWithTag(tag, "m_prjid = %s", m_prjid.c_str());
  m_inited = true;
}

void SysConfigAndroid::readJava() {
  if (const auto folder = textAnswerOf("get_ext_path")) m_extPath = *folder + "/";
  if (const auto folder = textAnswerOf("get_wrt_path")) m_writablePath = *folder + "/";
  m_imsi = askText("get_imsi");
  m_androidId = askText("get_androidid");
  m_uuid = askText("get_uuid");
  m_uuidLsn = askText("get_uuid_lsn");
  m_mac = askText("get_mac");
  m_mobile = askText("get_mobile");
  m_operatorType = askNumber("getMoblieOperatorType");
  m_appid = askText("get_appid");
  m_appkey = askText("get_appkey");
  m_prjid = askText("get_prjid");
  m_mmid = askText("get_mmid");
  m_mmAppId.clear();
  m_payTimes = askNumber("getPayTimes");
  m_appVersion = askText("get_app_ver");
  m_packageName = askText("get_package_name");
  m_appName = askText("get_appname");
  m_country = askText("getCountry");
  if (const auto type = textAnswerOf("getDeviceType")) m_deviceType = std::string(type == "pad" ? "2" : "1");
  m_channel = askText("getChannel");
  m_subChannel = askText("getSubChannel");
}

void SysConfigAndroid::readProperties() {
  const auto read = [](std::string& field, const char* property) {
    if (std::string value = engine::java::systemProperty(property); !value.empty()) field = std::move(value);
  };
  read(m_model, "ro.product.model");
  read(m_sdkVersion, "ro.build.version.sdk");
  read(m_osVersion, "ro.build.version.release");
  read(m_manufacturer, "ro.product.manufacturer");

  // Each vendor keeps the version of its system in a property of its own. Some models tell the
  // vendor; the first name that is found anywhere in the model counts.
  constexpr std::pair<const char*, const char*> vendors[] = {
      {"huawei", "ro.build.version.emui"},
      {"mi", "ro.build.version.incremental"},
      {"oppo", "ro.build.version.opporom"},
      {"vivo", "ro.vivo.os.version"},
  };
  m_romVersion = "unkonw";
  for (const auto& [vendor, property] : vendors) {
    if (m_model.find(vendor) == std::string::npos) continue;
    read(m_romVersion, property);
    break;
  }
}

// Java is asked without the lock: it may take its time, or call back.
std::string SysConfigAndroid::firstUse(std::string& field, const char* method) {
  if (std::string known = stored(field); !known.empty()) return known;
  std::string answer = askText(method);
  const std::lock_guard lock(m_mutex);
  if (field.empty()) field = std::move(answer);
  return field;
}

std::string SysConfigAndroid::getImei() { return firstUse(m_imei, "get_imei"); }
std::string SysConfigAndroid::getOaid() { return firstUse(m_oaid, "get_oaid"); }
std::string SysConfigAndroid::getDeviceId() { return firstUse(m_deviceId, "get_deviceid"); }
std::string SysConfigAndroid::getLsn() { return firstUse(m_lsn, "get_lsn"); }
std::string SysConfigAndroid::getCLsn() { return firstUse(m_clsn, "get_c_lsn"); }

int SysConfigAndroid::getOrganicType() {
  {
    const std::lock_guard lock(m_mutex);
    if (m_organicType != -1) return m_organicType;
  }
  const int answer = answerOf("getOrganicType").value_or(-1);
  const std::lock_guard lock(m_mutex);
  return m_organicType = answer;
}

int SysConfigAndroid::getNetState() { return askNumber("get_net_state"); }
std::string SysConfigAndroid::getBaseStation() { return askText("getBaseStation"); }
std::string SysConfigAndroid::getBuyChannel() { return askText("getBuyChannel"); }
std::string SysConfigAndroid::getBuyChannel2() { return askText("getBuyChannel2"); }
bool SysConfigAndroid::isDebug() { return askNumber("getDB") > 0; }
bool SysConfigAndroid::isUsb() { return askNumber("getAB") > 0; }
int SysConfigAndroid::getBatteryLevel() { return askNumber("getCurBatteryLev"); }
std::string SysConfigAndroid::getWifiSSID() { return askText("getWifiSSID"); }
int SysConfigAndroid::getMusicVolume() { return askNumber("getMusicVolume"); }

std::string SysConfigAndroid::getChargeStatus() {
  switch (askNumber("getChargeStatus")) {
    case 1:
      return "pluggedAC";
    case 2:
      return "pluggedUSB";
    case 4:
      return "pluggedWIRELESS";
    default:
      return "pluggedNone";
  }
}

void SysConfigAndroid::setAutoFlag(int flag) { ask("setAtFlag", {flag}); }
bool SysConfigAndroid::checkAppInstall(const std::string& packageName) {
  return ask<bool>("checkAppInstall", {packageName});
}
int64_t SysConfigAndroid::getElapsedRealtime() { return ask<int64_t>("getElapsedRealtime"); }
void SysConfigAndroid::setClipboardText(const std::string& text) { ask("setStringToPasterBoard", {text}); }
std::string SysConfigAndroid::getAdvertisingId() { return ask<std::string>("getAdvertisingId"); }

}  // namespace pelora
