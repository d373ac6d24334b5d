#pragma once

#include <string>

namespace pelora {

// What differs between builds and what no code should hold: it is filled in when the library
// loads, and nobody changes it afterwards (tests do, while nothing else runs).
struct SdkSettings {
  // Each server as scheme, host and port, without "/" at the end. A request to one that is empty
  // fails as it would without a network.
  std::string configServer;           // clock, update check, redeem codes, prizes, order log, share texts
  std::string serviceServer;          // the pages of the customer service
  std::string channelServer;          // the channel configuration
  std::string overseasChannelServer;  // the same for the channels abroad
  std::string deviceInfoServer;       // identifiers that became known late
  std::string statisticsServer;       // reports of ad events
  std::string adReportServer;         // reports on the ad configuration
  std::string orderServer;            // ids of orders
  std::string realNameServer;         // the identity check
  std::string cashServer;             // red packets and withdrawals
  std::string secondCashServer;       // the same, when the Java side asks for the other domain
  std::string cashEventServer;        // customer events
  std::string storeServer;            // the app store's pages, to which a share of the English edition leads
  std::string shareImageServer;       // the picture of such a share
  std::string promotionUrl;           // the whole address of the cross-promotion configuration
  std::string adApiServer;            // of the maker's own ad source, unless the channel names one
  std::string socialPictureServer;    // the head pictures of Facebook accounts

  std::string aesKey;              // 16 bytes, shared with the configuration server
  std::string signConstant;        // 8 digits, shared with whoever recomputes generateSign()
  std::string cashSalt;            // 8 characters, shared with the cash servers
  std::string package;             // the product's id; sales channels add ".vivo" and the like
  std::string editionPackages[2];  // ids of its two other editions
  std::string hdPackage;           // the one of them that is for large screens
  std::string aliPackage;          // part of the id of every edition for that store
  std::string huaweiPackage;       // id of the edition for that one
  std::string certificateFile;     // certificate authorities to trust; empty: those of the platform
};

SdkSettings& sdkSettings();

}  // namespace pelora
