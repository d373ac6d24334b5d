/*
 * Redeems a code: use() has request() run on another thread, and request() asks the server and
 * reads price, message and state from the reply's first node. When no reply came the state is
 * noAnswer; a reply that can't be read leaves it at -1.
 */
#include "source/pelora/redeem/dhm.h"

#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/redeem/claim.h"

namespace pelora::dhm {
namespace {

// "100", or items with their counts: "5:2,7:1". Of an item that comes twice, the first counts.
void readPrice(const std::string& text, DhmData& data) {
  // One colon anywhere makes it a list: "5:2" fills priceMap and leaves price at 0.
  if (text.find(':') == text.npos) {
    stringToValue(text, data.price);
    return;
  }
  for (const std::string& item : split(text, ",")) {
    const std::vector<std::string> parts = split(item, ":");
    // An item like "7" or "5:2:1" is skipped without spoiling the others.
    if (parts.size() != 2) continue;
    int count = 0;
    stringToValue(parts[1], count);
    data.priceMap.emplace(parts[0], count);
  }
}

}  // namespace

bool isEnable() { return true; }

void use(const std::string& code, const std::function<void(DhmData)>& callback) {
  claim::start([code] { return request(code); }, callback);
}

DhmData request(const std::string& code) {
  SysConfig& device = *SysConfig::getInstance();
  const auto reply = claim::ask("/dhvm", joinWithHashes({device.getLsn(), device.getImsi(), device.getAppId(),
                                                         device.getPrjId(), device.getMmId(), code}));
  DhmData data;
  if (!reply) data.state = DhmData::noAnswer;
  // front() needs at least one node, so an empty document has to leave before it.
  if (!reply || reply->empty()) return data;
  const boost::property_tree::ptree& root = reply->front().second;  // whatever its name, a comment too
  readPrice(root.get("price", ""), data);
  data.msg = root.get("msg", "");
  data.state = root.get("state", -1);
  return data;
}

}  // namespace pelora::dhm
