#include "source/pelora/channel/mm_chnl.h"

#include <boost/property_tree/ptree.hpp>
#include <cstdlib>
#include <variant>

#include "source/pelora/core/log.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/xml_text.h"

namespace pelora {
namespace {

using boost::property_tree::ptree;
using Fields = ChannelFields;

constexpr struct {
  const char* key;
  std::variant<int Fields::*, int64_t Fields::*, std::string Fields::*> member;
} typedKeys[] = {
    {"update", &Fields::update},
    {"mm", &Fields::mm},
    {"zunel", &Fields::zunel},
    {"more", &Fields::more},
    {"gift", &Fields::gift},
    {"audit", &Fields::audit},
    {"headline", &Fields::headline},
    {"bonus", &Fields::bonus},
    {"activity", &Fields::activity},
    {"wxshare", &Fields::wxshare},
    {"timestamp", &Fields::timestamp},
    {"timesegment", &Fields::timesegment},
    {"giftSequence", &Fields::giftSequence},
    {"adSequence", &Fields::adSequence},
    {"giftDelay", &Fields::giftDelay},
    {"freeBtn", &Fields::freeBtn},
    {"lottery", &Fields::lottery},
    {"wxpay", &Fields::wxpay},
    {"wxred", &Fields::wxred},
    {"ad", &Fields::ad},
    {"apiGet", &Fields::apiGet},
    {"apiResp", &Fields::apiResp},
};

void convert(const std::string& text, int& field) { stringToValue(text, field); }
void convert(const std::string& text, int64_t& field) { field = std::strtoll(text.c_str(), nullptr, 10); }
void convert(const std::string& text, std::string& field) { field = text; }

// "organicType" 1 keeps red packets to players whom no advertising has brought.
std::string redPacket(const std::optional<std::string>& cash, const std::optional<std::string>& organicType) {
  if (!cash) return "";
  const bool isOn = cash == "1" && (organicType != "1" || SysConfig::getInstance()->getOrganicType() == 1);
  return isOn ? "1" : "0";
}

}  // namespace

std::optional<std::string> MMChnl::getValue(const std::string& key) const {
  std::unique_lock lock(mutex_);
  const auto stored = [this](const std::string& name) {
    const auto found = values_.find(name);
    return found == values_.end() ? std::nullopt : std::optional(found->second);
  };
  if (key != "redpacket") return stored(key);
  const auto cash = stored("cash"), organicType = stored("organicType");
  lock.unlock();  // Java may be asked
  return redPacket(cash, organicType);
}

std::optional<int> MMChnl::getNumber(const std::string& key) const {
  const auto text = getValue(key);
  if (!text) return std::nullopt;
  int number = 0;
  convert(*text, number);
  return number;
}

ChannelFields MMChnl::fields() const {
  const std::lock_guard lock(mutex_);
  return fields_;
}

std::string MMChnl::getXmlString() const {
  const std::lock_guard lock(mutex_);
  return xml_;
}

bool MMChnl::parse(const std::string& text) {
  if (text.empty()) return false;
  ptree document;
  try {
    document = xmlToPtree(text);
  } catch (const std::exception&) {  // then it has no "response"
  }
  const auto response = document.get_child_optional("response");
  const std::lock_guard lock(mutex_);
  xml_ = text;
  if (!response) return false;
  values_.clear();
  return takeKeys(*response);
}

bool MMChnl::parseNode(const ptree& response) {
  const std::lock_guard lock(mutex_);
  return takeKeys(response);
}

bool MMChnl::takeKeys(const ptree& response) {
  for (const auto& [name, child] : response) {
    if (!name.starts_with('<')) values_[name] = child.data();  // else a comment, or the attributes
  }
  int resultCode = 0;
  if (const auto found = values_.find("resultCode"); found != values_.end())
    convert(found->second, resultCode);
  if (resultCode != 0) {
    logWithTag(channelLogTag, "init MMChnlNet Fail, resultCode = %d", resultCode);
    return false;
  }
  for (const auto& typed : typedKeys) {
    const auto found = values_.find(typed.key);
    if (found == values_.end()) continue;
    std::visit([&](auto member) { convert(found->second, fields_.*member); }, typed.member);
  }
  return true;
}

}  // namespace pelora
