#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/background_work.h"

namespace engine {

// One GET on its way, for HttpClient and Downloader. Its functions are called on the one thread that runs all
// transfers, which also destroys it.
struct Transfer {
  virtual ~Transfer() = default;
  virtual bool receive(std::string_view bytes) = 0;  // false ends it as failed
  virtual void progress(int64_t /*received*/, int64_t /*expected*/) {}
  // The status is 0 when no server answered, the error empty when the answer came whole.
  virtual void end(int status, const std::string& error) = 0;

  std::string url;
  long seconds = 0;                         // until it is given up; 0: never, as long as something arrives
  std::shared_ptr<std::atomic<bool>> gone;  // set: it stops within a second, without end()
  BackgroundWork work;
};

void startTransfer(std::unique_ptr<Transfer> transfer);

}  // namespace engine
