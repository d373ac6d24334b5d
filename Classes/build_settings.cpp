#include "Classes/build_settings.h"

#include <cstdlib>
#include <string>

#include "engine/files/property_list.h"
#include "framework/numbers.h"
#include "net/net_settings.h"
#include "source/pelora/core/sdk_settings.h"

namespace {

struct Setting {
  const char* name;
  std::string& target;
};

// "host" or "host:port"
void readServer(const std::string& text, NetSettings::Server& server) {
  const size_t colon = text.rfind(':');
  server.host = text.substr(0, colon);
  if (colon != text.npos) server.port = leadingInt(text.substr(colon + 1));
}

}  // namespace

void readBuildSettings() {
  pelora::SdkSettings& sdk = pelora::sdkSettings();
  NetSettings& net = netSettings();
  std::string server, serverEn;
  const Setting settings[] = {
      {"GAME_SERVER", server},  // host, or host:port
      {"GAME_SERVER_EN", serverEn},
      {"GAME_SERVER_SALT", net.salt},
      {"GAME_CONFIG_SERVER", sdk.configServer},
      {"GAME_SERVICE_SERVER", sdk.serviceServer},
      {"GAME_AES_KEY", sdk.aesKey},
      {"GAME_SIGN_CONSTANT", sdk.signConstant},
      {"GAME_PACKAGE", sdk.package},
      {"GAME_EDITION_PACKAGE_1", sdk.editionPackages[0]},
      {"GAME_EDITION_PACKAGE_2", sdk.editionPackages[1]},
      {"GAME_ALI_PACKAGE", sdk.aliPackage},
      {"GAME_HUAWEI_PACKAGE", sdk.huaweiPackage},
      {"GAME_CERTIFICATES", sdk.certificateFile},
  };
  const engine::ValueMap file = engine::readPropertyList("settings.cfg");
  for (const Setting& setting : settings) {
    const char* value = std::getenv(setting.name);
    setting.target = value ? value : valueAt(file, setting.name).asText();
  }
  readServer(server, net.server);
  readServer(serverEn, net.serverEn);
}
