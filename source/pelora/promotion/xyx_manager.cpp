/*
 * Keeps three configurations and decides which one counts. init() reads the saved copy and the
 * app's own; downloadRemoteConfig() fetches another on a pool thread and passes its text to the
 * main thread, where takeDownload() checks it, saves it for the next run and fills remoteConfig_.
 * getXYXConfig() prefers the remote one, then the saved, then the local. A download may run before
 * init(), but the getters give null until init() has read its files.
 */
#include "source/pelora/promotion/xyx_manager.h"

#include "engine/files/file_source.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/thread_pool.h"
#include "source/pelora/core/value_request.h"

namespace pelora {
namespace {

constexpr const char* tag = "XYXManager";
constexpr const char* configFile = "XYXConfig.xml";

void reportLoad(bool isLoaded) { CoreManager::configLoadCallback(2, isLoaded ? 0 : 4); }

// "a/Name.png" is "name". Without a folder or an extension there is none.
std::string itemNameOf(const std::string& path) {
  const size_t slash = path.rfind('/'), dot = path.rfind('.');
  // The dot must come after the last slash: in "a.b/Name" it belongs to the folder, and the result
  // is "".
  if (slash == path.npos || dot == path.npos || dot < slash) return "";
  std::string name = path.substr(slash + 1, dot - slash - 1);
  for (char& c : name) {
    // Only A to Z change, whatever the locale; the bytes of other characters stay as they are.
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  }
  return name;
}

}  // namespace

XYXManager* XYXManager::getInstance() {
  static auto* const instance = new XYXManager;
  return instance;
}

void XYXManager::provideService() {
  auto& service = sdkServices().crossPromotion;
  service.init = [] { getInstance()->init(); };
  service.configText = [] {
    const XYXConfig* config = getInstance()->getXYXConfig();
    return config ? config->getConfigString() : "";
  };
  // The address is read when the service is called, not when it is registered, so a setting made
  // in between still counts.
  service.downloadRemoteConfig = [] { getInstance()->downloadRemoteConfig(sdkSettings().promotionUrl); };
  service.exposure = &exposure;
}

XYXManager::XYXManager() {
  FileUtils& files = *FileUtils::getInstance();
  const std::string folder = files.getWritablePath();
  if (folder.empty()) return;  // no device: nothing is saved
  files.createDirectory(folder + "XYX/");
  savedConfigPath_ = folder + "XYX/" + configFile;
}

void XYXManager::init() {
  // Threads that call meanwhile wait here for the first one, so getXYXConfig() is not null once
  // init() has returned, on whichever thread.
  std::call_once(initOnce_, [this] {
    XYXConfig::startDay();
    loadConfig(configFile);
    // Set last, because the getters hand out the configurations as soon as this is true. A thread
    // that sees true also sees what was loaded before.
    initialized_ = true;
  });
}

void XYXManager::loadConfig(const std::string& localFile) {
  FileUtils& files = *FileUtils::getInstance();
  // A saved copy that can't be parsed is deleted, so the next run doesn't stumble over it again.
  if (files.isFileExist(savedConfigPath_) && !savedConfig_.load(savedConfigPath_))
    files.removeFile(savedConfigPath_);
  if (!localConfig_.load(localFile)) logWithTag(tag, "Local Config load Failed!");
}

XYXConfig* XYXManager::getXYXConfig() {
  if (!initialized_) return nullptr;
  // Only the remote configuration can still change after init(). The pointer may be used without
  // the lock, since parse() leaves a loaded configuration as it is.
  const std::lock_guard lock(remoteMutex_);
  return remoteConfig_.loaded ? &remoteConfig_ : savedConfig_.loaded ? &savedConfig_ : &localConfig_;
}

void XYXManager::downloadRemoteConfig(const std::string& url) {
  ThreadPool::getInstance()->addTask([this, url] {
    SysConfig& device = *SysConfig::getInstance();
    const std::string address = withValue(url, joinAsPairs({{"pid", device.getPrjId()},
                                                            {"lsn", device.getLsn()},
                                                            {"imsi", device.getImsi()},
                                                            {"cha_id", device.getChannel()},
                                                            {"imei", device.getImei()},
                                                            {"appid", device.getAppId()},
                                                            {"gamelist", device.getSupportGames()}}));
    logWithTag(tag, "url  %s", address.c_str());
    const http::response response = http::get(address);
    if (response.status != 200) return reportLoad(false);
    logWithTag(tag, "body: %s", response.body.c_str());
    // Copied through c_str(), so the text ends at the first zero byte if the body contains one.
    runOnMainThread([this, text = std::string(response.body.c_str())] { takeDownload(text); });
  });
}

// The text is tried on a throwaway configuration first: once remoteConfig_ is loaded, its own
// parse() returns true for any text and could not tell a bad one.
void XYXManager::takeDownload(const std::string& text) {
  // A hotel's login page comes with status 200 too, and must not replace the saved copy.
  if (!XYXConfig().parse(text)) return reportLoad(false);
  if (!savedConfigPath_.empty()) engine::writeFile(savedConfigPath_, text);
  {
    const std::lock_guard lock(remoteMutex_);
    remoteConfig_.parse(text);
  }
  reportLoad(true);
}

void XYXManager::exposure(const std::string& reportUrl, const std::string& itemPath) {
  if (reportUrl.empty()) return;
  // With the item "ads/Star.png" the report's address ends in "?t=star&k=" and the value of
  // getPrjId().
  const std::string address =
      reportUrl + "?t=" + itemNameOf(itemPath) + "&k=" + SysConfig::getInstance()->getPrjId();
  ThreadPool::getInstance()->addTask([address, reportUrl] {
    if (http::get(address).status == 200) logWithTag(tag, "exposure OK:%s", reportUrl.c_str());
  });
}

}  // namespace pelora
