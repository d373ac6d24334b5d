#pragma once

#include <string>

#include "source/pelora/core/sys_config.h"

namespace pelora {

// The configuration as the app's Java class "Utils" and the system properties tell it. Most
// facts are read once, by init(); some identifiers only when they are first needed, since asking
// for them may need the player's consent; the state of the device at each call.
class SysConfigAndroid final : public SysConfig {
 public:
  void init() override;
  int getNetState() override;
  std::string getImei() override;
  std::string getOaid() override;
  std::string getDeviceId() override;
  std::string getLsn() override;
  std::string getCLsn() override;
  std::string getBaseStation() override;
  std::string getBuyChannel() override;
  std::string getBuyChannel2() override;
  bool isDebug() override;
  bool isUsb() override;
  void setAutoFlag(int flag) override;
  bool checkAppInstall(const std::string& packageName) override;
  int64_t getElapsedRealtime() override;
  void setClipboardText(const std::string& text) override;
  std::string getAdvertisingId() override;
  int getOrganicType() override;
  std::string getChargeStatus() override;  // "pluggedAC", "pluggedUSB", "pluggedWIRELESS", "pluggedNone"
  int getBatteryLevel() override;
  std::string getWifiSSID() override;
  int getMusicVolume() override;

 private:
  void readJava();
  void readProperties();
  std::string firstUse(std::string& field, const char* method);
};

}  // namespace pelora
