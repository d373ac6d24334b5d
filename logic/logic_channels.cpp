/*
 * Decides which logins, sharing and codes this build offers, from the edition, the package name
 * and the social platforms that the SDK supports. The checks lean on each other: is_bindwx()
 * widens is_fx() to more channels, and wxopenEnable() needs is_gzh(), so a change to one moves the
 * other as well.
 */
#include <algorithm>

#include "framework/common_util.h"
#include "logic/logic.h"
#include "logic/packages.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/redeem/dhm.h"
#include "source/pelora/social/social_manager.h"

namespace {

using pelora::social::SocialType;

bool supports(SocialType type) { return pelora::sdkServices().supportsSocialLogin(static_cast<int>(type)); }

// The maker's own editions, which no sales channel has a say in.
bool isOwnPackage() {
  return isPackageOf("") || std::ranges::count(pelora::sdkSettings().editionPackages, packageName()) > 0;
}

}  // namespace

bool Logic::is_fx() const {
  // Facebook takes the place of WeChat here, and the package name has no say.
  if (isEn()) return IsNeedLogin() && supports(SocialType::facebook);
  return (isOwnPackage() || isPackageOf(".vivo")) && supports(SocialType::weChat);
}

bool Logic::is_bindwx() const {
  constexpr std::string_view kChannels[] = {".lenovo", ".youku",    ".iqiyi", ".yos",   ".leshi",
                                            ".tx",     kGameCenter, ".vivo",  ".jinli", ".coolpad",
                                            ".anzhi",  ".baidu",    ".mi",    ".mz"};
  // In the English edition this can be true through Facebook alone, because is_fx() does not ask
  // for WeChat there.
  return is_fx() ||
         ((isOwnPackage() || std::ranges::any_of(kChannels, isPackageOf)) && supports(SocialType::weChat));
}

bool Logic::is_dhm() {
  return isEn() ? pelora::MMChnlManager::getInstance()->getMMChnl()->fields().audit == 1
                : pelora::dhm::isEnable();
}

bool Logic::is_gzh() {
  constexpr std::string_view kForbidding[] = {"vivo", "huawei", "nearme.gamecenter", "jinli"};
  return std::ranges::none_of(kForbidding, packageHas) && mIsAli == 0;
}

bool Logic::wxopenEnable() { return !isEn() && supports(SocialType::weChat) && is_gzh(); }

void Logic::wxopen() {
  // The text is copied before the other application comes to the front, so it is ready to be
  // pasted there.
  pelora::SysConfig::getInstance()->setClipboardText(CommonUtil::getInstance()->getString("fx_name"));
  pelora::social::SocialManager::openApplication(SocialType::weChat);
}
