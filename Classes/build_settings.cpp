/*
 * Collects the settings of a build from the environment and from "settings.cfg", and writes them
 * into the settings objects of the SDK and the network. valueOf decides between the two sources
 * for every caller. readBuildSettings binds names to the strings they fill, fills them in one loop
 * and then splits the two game servers into host and port.
 */
#include "Classes/build_settings.h"

#include <cstdlib>
#include <string>

#include "engine/files/property_list.h"
#include "framework/numbers.h"
#include "net/net_settings.h"
#include "source/pelora/core/sdk_settings.h"

namespace {

// Pairs a name with the string that it fills. The target is a reference, so it must outlive the
// table.
struct Setting {
  const char* name;
  std::string& target;
};

// "host" or "host:port"
void readServer(const std::string& text, NetSettings::Server& server) {
  // The last colon divides the text. "host:8080" gives the host "host" and the port 8080; without
  // a colon the whole text is the host and the port keeps its earlier value.
  const size_t colon = text.rfind(':');
  server.host = text.substr(0, colon);
  if (colon != text.npos) server.port = leadingInt(text.substr(colon + 1));
}

std::string valueOf(const char* name, const engine::ValueMap& file) {
  const char* value = std::getenv(name);
  // A variable that is set but empty still counts as set, so the file is not asked then.
  return value ? value : valueAt(file, name).asText();
}

}  // namespace

// Reads the property list anew at each call, which suits single lookups; readBuildSettings reads
// it once for all names.
std::string buildSetting(const char* name) { return valueOf(name, engine::readPropertyList("settings.cfg")); }

std::array<std::string, 3> supportContacts() {
  return {buildSetting("GAME_CONTACT_GROUP"), buildSetting("GAME_CONTACT_PHONE"),
          buildSetting("GAME_CONTACT_ACCOUNT")};
}

void readBuildSettings() {
  pelora::SdkSettings& sdk = pelora::sdkSettings();
  NetSettings& net = netSettings();
  // These two arrive as one text each and are taken apart after the loop, so they need a place of
  // their own first.
  std::string server, serverEn;
  const Setting settings[] = {
      {"GAME_SERVER", server},  // host, or host:port
      {"GAME_SERVER_EN", serverEn},
      {"GAME_SERVER_SALT", net.salt},
      {"GAME_CONFIG_SERVER", sdk.configServer},
      {"GAME_SERVICE_SERVER", sdk.serviceServer},
      {"GAME_CHANNEL_SERVER", sdk.channelServer},
      {"GAME_OVERSEAS_CHANNEL_SERVER", sdk.overseasChannelServer},
      {"GAME_DEVICE_INFO_SERVER", sdk.deviceInfoServer},
      {"GAME_STATISTICS_SERVER", sdk.statisticsServer},
      {"GAME_AD_REPORT_SERVER", sdk.adReportServer},
      {"GAME_ORDER_SERVER", sdk.orderServer},
      {"GAME_REAL_NAME_SERVER", sdk.realNameServer},
      {"GAME_CASH_SERVER", sdk.cashServer},
      {"GAME_SECOND_CASH_SERVER", sdk.secondCashServer},
      {"GAME_CASH_EVENT_SERVER", sdk.cashEventServer},
      {"GAME_STORE_SERVER", sdk.storeServer},
      {"GAME_SHARE_IMAGE_SERVER", sdk.shareImageServer},
      {"GAME_PROMOTION_URL", sdk.promotionUrl},
      {"GAME_AD_API_SERVER", sdk.adApiServer},
      {"GAME_SOCIAL_PICTURE_SERVER", sdk.socialPictureServer},
      {"GAME_AES_KEY", sdk.aesKey},
      {"GAME_SIGN_CONSTANT", sdk.signConstant},
      {"GAME_CASH_SALT", sdk.cashSalt},
      {"GAME_PACKAGE", sdk.package},
      {"GAME_EDITION_PACKAGE_1", sdk.editionPackages[0]},
      {"GAME_EDITION_PACKAGE_2", sdk.editionPackages[1]},
      {"GAME_HD_PACKAGE", sdk.hdPackage},
      {"GAME_ALI_PACKAGE", sdk.aliPackage},
      {"GAME_HUAWEI_PACKAGE", sdk.huaweiPackage},
      {"GAME_CERTIFICATES", sdk.certificateFile},
  };
  const engine::ValueMap file = engine::readPropertyList("settings.cfg");
  // Every target is overwritten, also with an empty string when neither source has the name, so
  // values set earlier do not survive.
  for (const Setting& setting : settings) setting.target = valueOf(setting.name, file);
  readServer(server, net.server);
  readServer(serverEn, net.serverEn);
}
