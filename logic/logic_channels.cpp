#include <algorithm>

#include "logic/logic.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"

bool Logic::is_fx() const {
  constexpr int kChinese = 1;
  constexpr int kEnglish = 3;
  const auto& supports = pelora::sdkServices().supportsSocialLogin;
  if (isEn()) return IsNeedLogin() && supports(kEnglish);
  const pelora::SdkSettings& build = pelora::sdkSettings();
  const std::string package = pelora::SysConfig::getInstance()->getPackageName();
  const std::string offering[] = {build.package, build.editionPackages[0], build.package + ".vivo",
                                  build.editionPackages[1]};
  return std::ranges::count(offering, package) > 0 && supports(kChinese);
}

bool Logic::is_share() const {
  constexpr int kSharing = 27;
  if (isAli()) return false;
  const std::string package = pelora::SysConfig::getInstance()->getPackageName();
  if (package != pelora::sdkSettings().package + ".nearme.gamecenter" && !is_fx()) return false;
  return buttonControl.isOpen(kSharing) && !getShareUrl().empty();
}

std::string Logic::getShareUrl() const {
  return pelora::sdkServices().channel.value("shareurl").value_or("");
}
