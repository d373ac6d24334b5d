#include "source/pelora/pay/order_log.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/files/file_source.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/random.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/signing.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/thread_pool.h"
#include "source/pelora/core/value_request.h"

namespace pelora::pay {
namespace {

std::string bytesOf(const std::string& path) { return engine::readFile(path).value_or(""); }

std::string upToZero(const std::string& bytes) { return bytes.substr(0, bytes.find('\0')); }

bool isConfirmed(const http::response& reply) {
  const std::string opening = "<ResultCode>";
  const size_t start = reply.body.find(opening);
  const size_t end = reply.body.find("</ResultCode>");
  if (reply.status != 200 || start == std::string::npos || end == std::string::npos) return false;
  const size_t code = start + opening.size();
  return reply.body.substr(code, end < code ? std::string::npos : end - code) == "1";
}

}  // namespace

OrderLog* OrderLog::getInstance() {
  static OrderLog* const instance = [] {
    const std::string folder = SysConfig::getInstance()->getExtPath();
    return new OrderLog(folder.empty() ? "" : folder + "ord.log");
  }();
  return instance;
}

void OrderLog::recordOneLog(int payType, const std::string& payCode, int payPrice, int payResult,
                            const std::string& reasonCode) {
  SysConfig& device = *SysConfig::getInstance();
  const std::string facts = joinWithHashes(
      {device.getTimeString(), device.getLsn(), device.getImsi(), device.getPrjId(), device.getMmId(),
       device.getAppId(), std::to_string(payType), payCode, std::to_string(payPrice),
       std::to_string(payResult), reasonCode, device.getImei(), device.getMac()});
  const int number = randomNumber();
  const std::string record = joinWithHashes({facts, std::to_string(number), generateSign(facts, number)});

  const std::lock_guard lock(fileMutex_);
  std::error_code error;
  const bool isFirst = std::filesystem::file_size(path_, error) == 0 || error;
  std::ofstream(path_, std::ios::binary | std::ios::app) << (isFirst ? "" : ";") << record;
}

std::string OrderLog::readLog() const {
  const std::lock_guard lock(fileMutex_);
  return upToZero(bytesOf(path_));
}

void OrderLog::clearLog() {
  const std::lock_guard lock(fileMutex_);
  engine::writeFile(path_, "");
}

void OrderLog::postToNet() {
  const int network = SysConfig::getInstance()->getNetState();
  if (network >= 1 && network <= 4) runInThread([this] { posts(); });
}

void OrderLog::posts() {
  const std::lock_guard upload(uploadMutex_);
  std::unique_lock file(fileMutex_);
  const std::string before = bytesOf(path_);
  file.unlock();

  const std::string text = upToZero(before);
  if (text.empty()) return;
  if (!isConfirmed(http::post(sdkSettings().configServer + "/pyGame", valueParameter(text)))) return;

  file.lock();
  const std::string now = bytesOf(path_);
  // What was recorded meanwhile follows after a ";".
  if (now.starts_with(before)) engine::writeFile(path_, now.substr(std::min(before.size() + 1, now.size())));
}

}  // namespace pelora::pay
