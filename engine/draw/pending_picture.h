#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "engine/draw/picture.h"

namespace engine {

// The bytes of a picture file, which a spare core turns into pixels while the engine thread goes on.
// One that nobody holds any more is not decoded.
class PendingPicture {
 public:
  static std::shared_ptr<PendingPicture> start(std::string bytes);
  explicit PendingPicture(std::string bytes) : bytes_(std::move(bytes)) {}

  // Once. It waits for a thread that has begun, and else does the work itself.
  std::optional<Picture> take();

 private:
  class Decoders;
  void decode();

  std::once_flag decoded_;
  std::string bytes_;
  std::optional<Picture> picture_;
};

}  // namespace engine
