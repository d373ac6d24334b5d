#pragma once

#include <atomic>
#include <functional>

#include "source/pelora/channel/mm_chnl.h"

namespace pelora {

// How a fetch came out, as the Java side is told (CoreManager::configLoadCallback).
enum class ChannelLoad { accepted, running, tooEarly, noNetwork, httpFailed, refused };
void reportChannelLoad(ChannelLoad result);

// The preference with the earliest time of the next fetch, in seconds since 1970.
inline constexpr const char* channelNextTimeKey = "mmc_c_nextTime";

// The channel configuration that fills itself from the maker's server. Any thread.
class MMChnlNet : public MMChnl {
 public:
  // The function is called when a request had to be made without any identifier of the device.
  explicit MMChnlNet(std::function<void()> onUnknownDevice);

  // Builds and keeps the address of all later fetches, which also hands in the time played. Empty
  // as long as the Java side does not know where the player came from (the buy id).
  std::string makeUrl();

  // Whether a loop of fetches may start now; if not, the Java side is told why. Whoever gets true
  // has claimed the loop and must call genMMChnl().
  bool canUpdate();
  bool genMMChnl() override;  // fetches until a reply is accepted or the tries are used up; blocks

  enum Fetch { accepted = 0, noNetwork = -1, refused = -2, httpFailed = -3 };
  int fourceUpdate() override;  // a Fetch; blocks

  bool isValid() const { return valid_; }  // a reply has been accepted, at any time
  std::string acceptedText() const;        // the last such reply

 private:
  std::string url() const;
  bool fetchUntilAccepted();
  void accept(const std::string& text);

  const std::function<void()> onUnknownDevice_;
  std::mutex fetchMutex_;          // one fetch at a time
  mutable std::mutex textsMutex_;  // guards the next two, and is not held during a request
  std::string url_;
  std::string acceptedText_;
  std::atomic<bool> valid_ = false;
  std::atomic<int64_t> nextTime_ = 0;
  std::atomic<bool> running_ = false;
};

}  // namespace pelora
