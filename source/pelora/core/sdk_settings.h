#pragma once

#include <string>

namespace pelora {

// What differs between builds and what no code should hold: the launch fills it in before it
// starts the SDK, and nobody changes it afterwards (tests do, while nothing else runs).
struct SdkSettings {
  std::string configServer;        // scheme and host, without "/" at the end: clock, update check
  std::string serviceServer;       // the same for the pages of the customer service
  std::string aesKey;              // 16 bytes, shared with the configuration server
  std::string signConstant;        // 8 digits, shared with whoever recomputes generateSign()
  std::string package;             // the product's id; sales channels add ".vivo" and the like
  std::string editionPackages[2];  // ids of its two other editions
  std::string aliPackage;          // part of the id of every edition for that store
  std::string huaweiPackage;       // id of the edition for that one
  std::string certificateFile;     // certificate authorities to trust; empty: those of the platform
};

SdkSettings& sdkSettings();

}  // namespace pelora
