#include "source/pelora/core/sdk_settings.h"

namespace pelora {

SdkSettings& sdkSettings() {
  // Never destroyed: background threads read it while the process ends.
  static auto& settings = *new SdkSettings;
  return settings;
}

}  // namespace pelora
