#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>

namespace pelora {

// The keys of a channel configuration that have a type and a default. Each keeps its value until an
// accepted configuration names it. Those without a comment are the Java side's.
struct ChannelFields {
  int update = 10800;  // seconds from one fetch to the next that is allowed
  int mm = 1;
  int zunel = 0;  // the first pay type; the key holds the whole list
  int more = 0;
  int gift = 0;
  int audit = 0;         // 1: the English edition offers redeem codes
  std::string headline;  // of the notice
  std::string bonus;
  std::string activity;
  int wxshare = 0;
  int64_t timestamp = 0;
  std::string timesegment;
  std::string giftSequence;  // the gifts' flags, with commas between
  std::string adSequence;
  int giftDelay = -1;  // seconds until those flags count; below 0: the payment's default
  int freeBtn = 0;
  int lottery = 0;  // not 0: the turntable is offered
  int wxpay = 0;
  int wxred = 0;
  int ad = 1;
  std::string apiGet;
  std::string apiResp;  // where the statistics go in place of the usual address
};

// The channel configuration: the switches that the maker sets for each sales channel, as XML whose
// element "response" has one child for each key. Readers get it from MMChnlManager. Any thread: a
// reader sees it as it was before a parse or as it is after, and gets copies.
class MMChnl {
 public:
  enum class Type { local, net };  // of an MMChnlNet only: net

  explicit MMChnl(Type type = Type::local) : type(type) {}
  virtual ~MMChnl() = default;

  // Nothing when the key is absent. "redpacket" is worked out from "cash" and "organicType" and is
  // never absent.
  std::optional<std::string> getValue(const std::string& key) const;
  std::optional<int> getNumber(const std::string& key) const;  // what the value begins with, else 0
  ChannelFields fields() const;
  std::string getXmlString() const;  // what was last given to parse(), also when it was refused

  // Replaces all keys. A "resultCode" other than 0 refuses the text: the keys are replaced all the
  // same, but the typed fields stay.
  bool parse(const std::string& text);
  // The same for the children of an element, but they are added to the keys that are there.
  bool parseNode(const boost::property_tree::ptree& response);

  virtual int fourceUpdate() { return 0; }    // one fetch from the network
  virtual bool genMMChnl() { return false; }  // gets a configuration, in the subclass's way

  const Type type;

 private:
  bool takeKeys(const boost::property_tree::ptree& response);

  mutable std::mutex mutex_;  // guards all three
  ChannelFields fields_;
  std::string xml_;
  std::map<std::string, std::string> values_;
};

inline constexpr const char* channelLogTag = "MMChannelLog";

}  // namespace pelora
