#include "source/pelora/core/sys_config.h"

#include <algorithm>
#include <boost/property_tree/ptree.hpp>
#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <string_view>

#include "engine/base/clock.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sys_config_android.h"
#include "source/pelora/core/xml_text.h"

namespace pelora {

namespace {

// The countries in the order in which the maker counts them.
constexpr std::string_view countries[] = {"US", "CA", "MX", "AU", "NZ", "JP", "CN", "SG", "HK", "TW", "ID",
                                          "IN", "RU", "TR", "IL", "ZA", "SA", "AE", "GB", "DK", "SE", "CH",
                                          "NO", "LU", "MT", "CY", "DE", "FR", "AT", "BG", "EE", "SK", "BE",
                                          "CZ", "LV", "LT", "NL", "ES", "IT", "SI", "GR", "IE", "PL", "PT",
                                          "FI", "RO", "HU", "KR", "TH", "IS", "HR", "AL"};
constexpr std::string_view defaultCountry = "CN";

constexpr int64_t day = 24 * 60 * 60 * 1000;

}  // namespace

SysConfig* SysConfig::getInstance() {
  // Never destroyed: background threads ask it while the process ends.
  static SysConfig* const instance = [] {
    auto* config = new SysConfigAndroid;
    config->init();
    return config;
  }();
  return instance;
}

void SysConfig::init() {
  for (std::string* field : {&m_subChannel, &m_oaid, &m_idfa, &m_imei, &m_reservedId, &m_androidId, &m_lsn,
                             &m_clsn, &m_uuidLsn, &m_deviceId, &m_manufacturer, &m_romVersion}) {
    field->clear();
  }
  m_operatorType = 0;
  m_osName = "win32";
  log("SysConfig   init");

  const std::string text = FileUtils::getInstance()->getStringFromFile("ConfigPelora.xml");
  if (text.empty()) return;
  try {
    m_supportGames = xmlToPtree(text).get<std::string>("ConfigPelora.SupportGames");
  } catch (const boost::property_tree::ptree_error&) {
    // A broken file, or one without the list, is the same as none.
  }
}

std::string SysConfig::getUniqueId() {
  const std::lock_guard lock(m_mutex);
  for (const std::string* id : {&m_imei, &m_oaid, &m_androidId}) {
    if (!id->empty()) return *id;
  }
  return m_uuid;
}

int SysConfig::getCountryIndex() {
  const std::lock_guard lock(m_mutex);
  if (m_countryIndex == -1) m_countryIndex = calcCountryIndex();
  return m_countryIndex;
}

int SysConfig::calcCountryIndex() const {
  auto found = std::ranges::find(countries, m_country);
  if (found == std::end(countries)) found = std::ranges::find(countries, defaultCountry);
  return 2 * static_cast<int>(found - std::begin(countries)) + 1;
}

std::string SysConfig::toJson() {
  const std::pair<const char*, std::string> members[] = {
      {"lsn", getLsn()},          {"imsi", getImsi()},          {"mobile", getMobile()},
      {"zunelPrjId", getPrjId()}, {"zunelAppId", getAppId()},   {"zunelAppKey", getAppKey()},
      {"mmChannel", getMmId()},   {"version", getAppVersion()}, {"packageName", getPackageName()},
  };
  std::string json;
  for (const auto& [key, value] : members) {
    json += json.empty() ? "{" : ",";
    json += std::string("\"") + key + "\" : \"" + value + "\"";
  }
  return json + "}";
}

void SysConfig::setIdfa(const std::string& idfa) {
  const std::lock_guard lock(m_mutex);
  m_idfa = idfa;
}

std::string SysConfig::getTimeString() {
  const engine::LocalTime now = engine::localTime();
  char text[64];
  std::snprintf(text, sizeof text, "%04d%02d%02d%02d%02d%02d", now.year, now.month, now.day, now.hour,
                now.minute, now.second);
  return text;
}

bool SysConfig::isNewUser() {
  FileUtils* files = FileUtils::getInstance();
  const std::string path = files->getWritablePath() + "launch_time.txt";
  const int64_t first = std::strtoll(files->getStringFromFile(path).c_str(), nullptr, 10);
  const int64_t now = engine::wallMillis();
  if (first != 0) return first > now - day;
  files->writeStringToFile(std::to_string(now), path);
  return true;
}

std::string SysConfig::stored(const std::string& field) const {
  const std::lock_guard lock(m_mutex);
  return field;
}

}  // namespace pelora
