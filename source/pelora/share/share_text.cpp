/*
 * Fetches the text for a share from the configuration server, on the caller's thread. The query
 * joins the device's identity with the level and score, and five fields are picked from the JSON
 * reply. A status other than 200, a parse error or a document without members gives a record with
 * empty fields.
 */
#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/http.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/share/share_manager.h"

namespace pelora::share {

WXShareData ShareManager::getWXShare(int level, int score) {
  SysConfig& device = *SysConfig::getInstance();
  const std::string query = joinAsPairs({{"pid", device.getPrjId()},
                                         {"lsn", device.getLsn()},
                                         {"imsi", device.getImsi()},
                                         {"chlid", device.getMmId()},
                                         {"appid", device.getAppId()},
                                         {"imei", device.getImei()},
                                         {"level", std::to_string(level)},
                                         {"score", std::to_string(score)}});
  const http::response reply =
      http::get(withValue(sdkSettings().configServer + "/AloneShareServlet", query), {.timeout = 3});
  if (reply.status != 200) return {};
  try {
    // The result is the reply's first member, whatever its name.
    const boost::property_tree::ptree document = stringToPtree(reply.body);
    // front() on a tree without children is undefined, so this check must stay ahead of text().
    if (document.empty()) return {};
    // A missing key reads as "": the reply {"a":{"title":"Hi"}} gives the title "Hi" and leaves
    // the other four fields empty.
    const auto text = [&](const char* key) { return document.front().second.get(key, ""); };
    return {text("resultCode"), text("resultMsg"), text("url"), text("title"), text("content")};
  } catch (const boost::property_tree::ptree_error&) {
    return {};
  }
}

}  // namespace pelora::share
