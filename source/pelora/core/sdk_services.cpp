#include "source/pelora/core/sdk_services.h"

namespace pelora {

SdkServices& sdkServices() {
  // Never destroyed: Java and background threads ask while the process ends.
  static auto& services = *new SdkServices;
  return services;
}

}  // namespace pelora
