#pragma once

#include <gtest/gtest.h>

#include "engine/base/background_work.h"
#include "host/server/sdk/sdk_server.h"
#include "source/pelora/core/aes_util.h"
#include "source/pelora/core/sdk_settings.h"

// Waits until all of the SDK's work in the background has ended or sleeps.
inline void settle() { ASSERT_TRUE(engine::BackgroundWork::waitFor(0, std::chrono::seconds(20))); }

// The SDK's servers, with the SDK's settings pointed at them for as long as this lives.
class ServedSdk : public host::SdkServer {
 public:
  explicit ServedSdk(host::SdkServerOptions options = {.filesFolder = "assets/loose"})
      : SdkServer(std::move(options)), earlier_(pelora::sdkSettings()) {
    pelora::SdkSettings& s = pelora::sdkSettings();
    s.configServer = s.channelServer = s.deviceInfoServer = s.statisticsServer = s.adReportServer =
        s.orderServer = s.realNameServer = s.cashServer = s.cashEventServer = address();
    s.promotionUrl = address() + promotionPath;
    s.signConstant = secrets().signConstant;
    s.cashSalt = secrets().cashSalt;
    AESUtil::getInstance()->setKey(secrets().aesKey);
    AESUtil::getInstance()->setIv(secrets().aesKey);
  }
  ~ServedSdk() {
    settle();
    pelora::sdkSettings() = earlier_;
  }

  std::string lastText(const std::string& path) const {
    const auto all = arrived(path, 1);
    return all.empty() ? "(nothing arrived)" : all.back().text;
  }

 private:
  const pelora::SdkSettings earlier_;
};
