/*
 * Builds the signed envelope of a request and hands it to the queue in Net. The player, session
 * and device fields are static, shared by all requests, and toString() reads them at the moment of
 * sending; the derived class adds its body through encode(). The send() overloads first ask
 * mayBeSent(), then differ only in which function they pass on.
 */
#include "net/proto_base.h"

#include <rapidjson/document.h>

#include <utility>

#include "framework/names/commands.h"
#include "net/net.h"
#include "net/net_settings.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/sys_config.h"

namespace proto {

std::string md5str(const std::string& text) { return pelora::md5Hex(text.c_str()); }

}  // namespace proto

void ProtoBase::init() {
  pelora::SysConfig& device = *pelora::SysConfig::getInstance();
  lsn = device.getLsn();
  imsi = device.getImsi();
  imei = device.getImei();
  mmid = device.getMmId();
  pid = device.getPrjId();
  pack = device.getPackageName();
  ver = device.getAppVersion();
  m_model = device.getModel();
  isrt = device.getIsrt();
}

void ProtoBase::addText(JsonValue& object, const char* key, const std::string& text,
                        JsonAllocator& allocator) {
  // The key is not copied, so it must outlive the document, as a literal does; the text is copied
  // into the allocator. It ends at its first zero byte.
  object.AddMember(rapidjson::StringRef(key), JsonValue(text.c_str(), allocator), allocator);
}

std::string ProtoBase::toString() {
  rapidjson::Document envelope(rapidjson::kObjectType);
  JsonAllocator& allocator = envelope.GetAllocator();
  const auto add = [&](const char* key, const std::string& text) { addText(envelope, key, text, allocator); };
  // The server knows this order.
  envelope.AddMember("cmd", cmd_, allocator);
  add("id", id);
  add("wxid", wxid);
  add("wxname", wxname);
  add("wxhead", wxhead);
  add("lsn", lsn);
  add("imsi", imsi);
  add("imei", imei);
  add("mmid", mmid);
  add("pid", pid);
  add("pack", pack);
  add("ver", ver);
  add("m_model", m_model);
  envelope.AddMember("isrt", isrt, allocator);
  add("sessionkey", sessionkey);

  // Without a body, the signature is made over this text, though the envelope has no such member.
  std::string signedText = "{}";
  JsonValue body(rapidjson::kObjectType);
  if (encode(allocator, body)) {
    // Has to come before AddMember(), which moves the body away and leaves a null behind.
    signedText = jsonText(body);
    envelope.AddMember("body", body, allocator);
  }
  // Proves that the body comes from the game.
  add("sign", proto::md5str(proto::md5str(netSettings().salt) + proto::md5str(signedText)));
  return jsonText(envelope);
}

bool ProtoBase::mayBeSent(int cmd) {
  return (!id.empty() && !sessionkey.empty()) || cmd == Command::login ||
         cmd == Command::socialAccountState || cmd == Command::serverTime;
}

// The type is spelled out because an empty {} would fit both overloads below.
void ProtoBase::send(bool showWaiting) { send(std::function<void(int)>(), showWaiting); }

void ProtoBase::send(std::function<void(int)> doneCallback, bool showWaiting) {
  if (mayBeSent(cmd_)) Net::getInstanse()->send(this, std::move(doneCallback), showWaiting);
}

void ProtoBase::send(std::function<void()> waitFunction, bool showWaiting) {
  if (mayBeSent(cmd_)) Net::getInstanse()->send(this, {}, std::move(waitFunction), showWaiting);
}
