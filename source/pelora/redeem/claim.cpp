/*
 * Asks the configuration server and keeps three outcomes apart: no value for any status but 200,
 * an empty tree for a reply that can't be parsed, and otherwise the parsed document.
 */
#include "source/pelora/redeem/claim.h"

#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/http.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/core/xml_text.h"

namespace pelora::claim {

std::optional<boost::property_tree::ptree> ask(const char* path, const std::string& text) {
  const http::response response =
      http::get(withValue(sdkSettings().configServer + path, text), http::options{.timeout = 10});
  if (response.status != 200) return std::nullopt;
  try {
    return xmlToPtree(response.body);
  } catch (const std::exception&) {
    return boost::property_tree::ptree();
  }
}

}  // namespace pelora::claim
