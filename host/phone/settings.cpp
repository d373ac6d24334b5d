#include <cstdlib>

#include "host/phone/phone.h"
#include "host/server/sdk/sdk_server.h"

namespace host {
namespace {

void set(const char* name, const std::string& value) { setenv(name, value.c_str(), 1); }

void bypassProxies() {
  const std::string thisMachine = "127.0.0.1,localhost";
  const char* listed = std::getenv("no_proxy");
  if (!listed) listed = std::getenv("NO_PROXY");
  const std::string others = listed ? listed : "";
  if (others == "*" || others.starts_with(thisMachine)) return;
  set("no_proxy", others.empty() ? thisMachine : thisMachine + "," + others);
}

}  // namespace

void useGameServer(int port, const std::string& salt, int englishPort) {
  set("GAME_SERVER", "127.0.0.1:" + std::to_string(port));
  set("GAME_SERVER_EN", "127.0.0.1:" + std::to_string(englishPort != 0 ? englishPort : port));
  set("GAME_SERVER_SALT", salt);
  bypassProxies();
}

void useSdkServer(const SdkServer* server) {
  const std::string address = server ? server->address() : "";
  for (const char* name :
       {"GAME_CONFIG_SERVER", "GAME_SERVICE_SERVER", "GAME_CHANNEL_SERVER", "GAME_OVERSEAS_CHANNEL_SERVER",
        "GAME_DEVICE_INFO_SERVER", "GAME_STATISTICS_SERVER", "GAME_AD_REPORT_SERVER", "GAME_ORDER_SERVER",
        "GAME_REAL_NAME_SERVER", "GAME_CASH_SERVER", "GAME_SECOND_CASH_SERVER", "GAME_CASH_EVENT_SERVER"}) {
    set(name, address);
  }
  set("GAME_PROMOTION_URL", address.empty() ? "" : address + SdkServer::promotionPath);
  const SdkSecrets& secrets = server ? server->secrets() : SdkSecrets::ofThisProcess();
  set("GAME_AES_KEY", secrets.aesKey);
  set("GAME_SIGN_CONSTANT", secrets.signConstant);
  set("GAME_CASH_SALT", secrets.cashSalt);
  // The package that the Java side names. Only the product's own offers login and sharing.
  set("GAME_PACKAGE", "com.quimbel.game");
  set("GAME_DIAGNOSTIC_CODE", "47385964");  // typed as a gift code, it shows the identifiers of the build
  // A made-up support, unless a real one is named
  setenv("GAME_CONTACT_GROUP", "100200300", 0);
  setenv("GAME_CONTACT_PHONE", "555-0100", 0);
  setenv("GAME_CONTACT_ACCOUNT", "KoalaOrchard", 0);
  bypassProxies();
}

}  // namespace host
