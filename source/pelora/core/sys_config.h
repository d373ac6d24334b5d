#pragma once

#include <cstdint>
#include <mutex>
#include <string>

namespace pelora {

// The facts about the device, the app's build and its sales channel, and a few live questions to
// the device. There is one configuration, reached through getInstance(), which fills it from the
// platform on the first call. Texts are empty and numbers 0 when the platform does not tell. The
// meaning of the numbers is the Java side's. Any thread.
class SysConfig {
 public:
  static SysConfig* getInstance();

  SysConfig() = default;
  SysConfig(const SysConfig&) = delete;
  SysConfig& operator=(const SysConfig&) = delete;

  virtual void init();
  virtual int getNetState() = 0;  // 0: no network

  // Both end with "/".
  virtual std::string getExtPath() { return m_extPath; }
  virtual std::string getWritablePath() { return m_writablePath; }

  virtual std::string getUuid() { return m_uuid; }
  virtual std::string getImsi() { return m_imsi; }
  virtual std::string getImei() { return stored(m_imei); }
  virtual std::string getReservedId() { return m_reservedId; }
  virtual std::string getOaid() { return stored(m_oaid); }
  virtual std::string getAndroidId() { return m_androidId; }
  virtual std::string getIdfa() { return stored(m_idfa); }
  virtual std::string getDeviceId() { return stored(m_deviceId); }
  // The first identifier that is known by now: IMEI, OAID, Android id, else the uuid.
  virtual std::string getUniqueId();
  virtual std::string getLsn() { return stored(m_lsn); }
  virtual std::string getCLsn() { return stored(m_clsn); }
  virtual std::string getMac() { return m_mac; }
  virtual std::string getMobile() { return m_mobile; }
  virtual std::string getModel() { return m_model; }
  virtual int getOperatorType() { return m_operatorType; }
  virtual std::string getBaseStation() { return ""; }
  virtual std::string getBuyChannel() { return ""; }
  virtual std::string getBuyChannel2() { return ""; }
  virtual std::string getSubChannel() { return m_subChannel; }
  virtual bool isDebug() { return false; }
  virtual bool isUsb() { return false; }
  virtual void setAutoFlag(int) {}
  virtual std::string getSdkVersion() { return m_sdkVersion; }
  virtual std::string getRomVersion() { return m_romVersion; }
  virtual std::string getOsVersion() { return m_osVersion; }
  virtual std::string getManufacturer() { return m_manufacturer; }
  virtual std::string getAppId() { return m_appid; }
  virtual std::string getAppKey() { return m_appkey; }  // a credential: never log it
  virtual std::string getPrjId() { return m_prjid; }
  virtual std::string getMmId() { return m_mmid; }
  virtual std::string getMmAppId() { return m_mmAppId; }
  virtual int getPayTimes() { return m_payTimes; }
  virtual std::string getPackageName() { return m_packageName; }
  virtual std::string getAppName() { return m_appName; }
  virtual std::string getAppVersion() { return m_appVersion; }
  virtual std::string getCountry() { return m_country; }
  virtual std::string getDeviceType() { return m_deviceType; }  // "2" for a tablet, else "1"
  // The place of the country in the maker's list, worked out once.
  virtual int getCountryIndex();
  virtual bool checkAppInstall(const std::string& /*packageName*/) { return true; }
  virtual bool getIsrt() { return false; }
  virtual int64_t getElapsedRealtime() = 0;  // milliseconds since the device started
  // The build's and the device's identifiers as one line of JSON. It holds the app key: for
  // requests, not for logs.
  virtual std::string toJson();
  virtual void setClipboardText(const std::string&) {}
  virtual std::string getAdvertisingId() { return ""; }
  virtual void setIdfa(const std::string& idfa);
  virtual int getOrganicType() { return m_organicType; }
  virtual std::string getChargeStatus() = 0;
  virtual int getBatteryLevel() = 0;
  virtual std::string getWifiSSID() = 0;
  virtual int getMusicVolume() = 0;
  virtual std::string getOsName() { return m_osName; }

  std::string getSupportGames() { return m_supportGames; }
  std::string getChannel() { return m_channel; }
  std::string getTimeString();  // now, as 14 digits from the year to the second
  bool isNewUser();             // within a day after the first launch

 protected:
  ~SysConfig() = default;

  int calcCountryIndex() const;
  // The fields that are filled after init(), on whichever thread asks first, are read and
  // written under the lock.
  std::string stored(const std::string& field) const;

  mutable std::mutex m_mutex;
  bool m_inited = false;
  std::string m_extPath;
  std::string m_writablePath;
  std::string m_uuid;
  std::string m_imsi;
  std::string m_imei;
  std::string m_reservedId;  // nothing fills it
  std::string m_oaid;
  std::string m_androidId;
  std::string m_idfa;
  std::string m_lsn;
  std::string m_clsn;
  std::string m_uuidLsn;
  std::string m_deviceId;
  std::string m_mac;
  std::string m_mobile;
  std::string m_model;
  int m_operatorType = 0;
  std::string m_sdkVersion;
  std::string m_romVersion;
  std::string m_manufacturer;
  std::string m_appid;
  std::string m_appkey;
  std::string m_prjid;
  std::string m_mmid;
  std::string m_mmAppId;
  std::string m_channel;
  std::string m_subChannel;
  std::string m_packageName;
  std::string m_appName;
  std::string m_appVersion;
  std::string m_osVersion;
  std::string m_osName;
  int m_payTimes = 0;
  int m_organicType = -1;  // -1: not asked yet
  std::string m_country;
  std::string m_deviceType;
  std::string m_supportGames;
  int m_countryIndex = -1;  // -1: not worked out yet
};

}  // namespace pelora
