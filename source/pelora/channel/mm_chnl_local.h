#pragma once

#include <atomic>

#include "source/pelora/channel/mm_chnl.h"

namespace pelora {

// The channel configuration that needs no network: the app's "MMChnl.xml", and over it the last
// reply of the server, unless that file says "Debug" 1.
class MMChnlLocal : public MMChnl {
 public:
  bool genMMChnl() override;  // once it has succeeded it reads nothing again
  bool isValid() const { return valid_; }

  static void save(const std::string& text);  // a reply, for the next start

 private:
  std::atomic<bool> valid_ = false;
};

}  // namespace pelora
