/*
 * Opens web pages, an email and a download by handing each request to the Java side through
 * callJava. The openers of web pages drop an empty address, while email and download requests are
 * passed on as they come. The feedback page's address is built here and goes through
 * openActivityWeb.
 */
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"

namespace pelora {

void CoreManager::openUrl(const std::string& url) {
  if (!url.empty()) callJava(coreClass, "openUrl", {url});
}

void CoreManager::openInnerUrl(const std::string& url) {
  if (!url.empty()) callJava(coreClass, "openInnerUrl", {url});
}

void CoreManager::openDialogWeb(const std::string& url, const std::string& text) {
  if (!url.empty()) callJava(coreClass, "openDialogWeb", {url, text});
}

void CoreManager::openActivityWeb(const std::string& url, const std::string& text) {
  if (!url.empty()) callJava(coreClass, "openActivityWeb", {url, text});
}

void CoreManager::openEmail(const std::string& first, const std::string& second) {
  callJava(coreClass, "openEmail", {first, second});
}

void CoreManager::downloadApp(const std::string& url) { callJava(coreClass, "downloadApp", {url}); }

void CoreManager::openQuestionFeedback() {
  SysConfig* config = SysConfig::getInstance();
  const std::string query =
      "appid=" + config->getAppId() + "&pid=" + config->getPrjId() + "&lsn=" + config->getLsn();
  // Encoded as one value, the query keeps its own "&" signs from splitting the page's parameters.
  openActivityWeb(
      sdkSettings().serviceServer + "/feedback/questionFeedback.html?value=" + base64Encode(query), "");
}

}  // namespace pelora
