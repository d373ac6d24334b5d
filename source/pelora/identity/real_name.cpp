/*
 * Asks the identity service for an age and hands it to Java as text. Both Java entry points end in
 * ask(), which sends the device's parameters and the request's own fields in one GET request and
 * lets parseAge() unpack the reply. A failed request, an unreadable reply and a missing age all
 * give the same "0", so a caller can't tell them apart.
 */
#include "source/pelora/identity/real_name.h"

#include <jni.h>

#include <boost/property_tree/ptree.hpp>

#include "engine/java/environment.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/native_names.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/value_request.h"

namespace pelora::realname {
namespace {

constexpr const char* noAge = "0";

std::string ask(const RequestFields& fields) {
  // Joined before the encoding, so that the server finds a single list inside the value:
  // prjid=...&appid=... up to handle=query.
  const http::response response = http::get(withValue(sdkSettings().realNameServer + "/realAuth/v2",
                                                      getCommonParams() + "&" + joinAsPairs(fields)));
  // The body of any other status is not looked at.
  if (response.status != 200) return noAge;
  log("s_body = %s ", response.body.c_str());
  const std::string age = parseAge(response.body);
  log("ret = %s ", age.c_str());
  return age;
}

}  // namespace

// The "handle" field tells the two requests apart: "query" goes with the device's parameters
// alone, "auth" also brings a name and a card number.
std::string checkCardID() { return ask({{"handle", "query"}}); }

std::string certification(const std::string& name, const std::string& cardid) {
  return ask({{"name", name}, {"cardid", cardid}, {"handle", "auth"}});
}

std::string getCommonParams() {
  SysConfig& device = *SysConfig::getInstance();
  return joinAsPairs({{"prjid", device.getPrjId()},
                      {"appid", device.getAppId()},
                      {"imei", device.getImei()},
                      {"lsn", device.getLsn()},
                      {"mac", device.getMac()}});
}

std::string parseAge(const std::string& reply) {
  try {
    // The reply is JSON within JSON: "body" holds the Base64 of a second object, which has the
    // age. {"body":"eyJhZ2UiOiIxOCJ9"} unpacks to {"age":"18"} and gives "18". A ptree_error from
    // either layer ends in the catch below.
    return stringToPtree(base64Decode(stringToPtree(reply).get("body", ""))).get("age", noAge);
  } catch (const boost::property_tree::ptree_error&) {
    return noAge;
  }
}

}  // namespace pelora::realname

// The request runs on the Java thread that calls, which waits for the answer.
extern "C" JNIEXPORT jstring JNICALL
Java_com_quimbel_core_kinetic_jni_CoreNative_nativeCheckCardID(JNIEnv* env, jclass) {
  return engine::java::toJava(env, pelora::realname::checkCardID());
}
PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_CoreNative, androidx_appcompat_app_nat_tq_CoNat,
                   nativeCheckCardID);

extern "C" JNIEXPORT jstring JNICALL Java_com_quimbel_core_kinetic_jni_CoreNative_nativeCertification(
    JNIEnv* env, jclass, jstring name, jstring cardid) {
  using pelora::JniHelper;
  return engine::java::toJava(env, pelora::realname::certification(JniHelper::jstring2string(env, name),
                                                                   JniHelper::jstring2string(env, cardid)));
}
PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_CoreNative, androidx_appcompat_app_nat_tq_CoNat,
                   nativeCertification);
