#pragma once

#include <functional>
#include <string>

#include "source/pelora/share/share_info.h"

namespace pelora::share {

// As Java reports them; other values may come too.
enum class ShareRetCode { failure = 0, success = 1, cancel = 2 };
enum class InviteRetCode { failure = 0, success = 1, cancel = 2 };

// The server's text for a share. What it did not send is empty.
struct WXShareData {
  std::string resultCode;
  std::string resultMsg;
  std::string url;
  std::string title;
  std::string content;
};

// Shares and invitations. A callback runs on the Java thread that brings the answer, and hears
// every later answer of its kind until the next request replaces it.
class ShareManager {
 public:
  using ShareCallback = std::function<void(ShareRetCode, std::string reason)>;
  using InviteCallback = std::function<void(InviteRetCode, std::string reason)>;

  static void provideService();  // fills its operations of sdkServices()
  static void init();

  static bool isShareAvailable(const ShareInfo& info);
  static void share(const ShareInfo& info, const ShareCallback& callback);
  static bool inviteEnable(const ShareInfo& info);
  static void invite(const ShareInfo& info, const InviteCallback& callback);

  // Asks the configuration server, and blocks for up to 3 seconds. WX is WeChat.
  static WXShareData getWXShare(int level, int score);
};

}  // namespace pelora::share
