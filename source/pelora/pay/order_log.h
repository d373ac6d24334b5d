#pragma once

#include <mutex>
#include <string>

namespace pelora::pay {

// A file with the outcome of every purchase, kept until the maker's server confirms that it has
// them. Records are joined by ";", their fields by "#". File errors are silent. Any thread.
class OrderLog {
 public:
  static OrderLog* getInstance();  // "ord.log" in the external storage; never destroyed

  explicit OrderLog(std::string path) : path_(std::move(path)) {}

  void recordOneLog(int payType, const std::string& payCode, int payPrice, int payResult,
                    const std::string& reasonCode);
  std::string readLog() const;  // up to the first zero byte
  void clearLog();

  void postToNet();  // runs posts() on a thread of its own, if there is a network
  void posts();      // blocks; what is recorded meanwhile stays for the next upload

 private:
  const std::string path_;
  mutable std::mutex fileMutex_;
  std::mutex uploadMutex_;  // one upload at a time
};

}  // namespace pelora::pay
