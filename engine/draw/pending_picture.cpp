/*
 * Decodes pictures on a few background threads, with the caller as a stand-by. start() puts a
 * picture on a shared stack, from which the threads take the newest. take() asks for the same
 * decoding, so it runs once, on whichever thread comes first.
 */
#include "engine/draw/pending_picture.h"

#include <algorithm>
#include <condition_variable>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

// The newest picture goes first: a screen loads ahead what it may need later, and then what it shows.
class PendingPicture::Decoders {
 public:
  // Never destroyed, as its threads never end.
  static Decoders& get() {
    static auto& instance = *new Decoders;
    return instance;
  }

  void add(std::weak_ptr<PendingPicture> picture) {
    const std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(picture));
    hasWork_.notify_one();
  }

 private:
  Decoders() {
    // hardware_concurrency() may be 0 when unknown, which gives one thread; 8 cores give three.
    const unsigned threads = std::clamp(std::thread::hardware_concurrency(), 2u, 4u) - 1;
    for (unsigned i = 0; i < threads; ++i) std::thread(&Decoders::work, this).detach();
  }

  void work() {
    while (true)
      if (const std::shared_ptr<PendingPicture> picture = next()) picture->decode();
  }

  std::shared_ptr<PendingPicture> next() {
    std::unique_lock lock(mutex_);
    hasWork_.wait(lock, [this] { return !waiting_.empty(); });
    // Null when the last holder has let go; work() then just takes the next one. The lock ends
    // with this method, so decoding does not block the stack.
    std::shared_ptr<PendingPicture> picture = waiting_.back().lock();
    waiting_.pop_back();
    return picture;
  }

  std::mutex mutex_;
  std::condition_variable hasWork_;
  std::vector<std::weak_ptr<PendingPicture>> waiting_;
};

std::shared_ptr<PendingPicture> PendingPicture::start(std::string bytes) {
  auto picture = std::make_shared<PendingPicture>(std::move(bytes));
  Decoders::get().add(picture);
  return picture;
}

std::optional<Picture> PendingPicture::take() {
  decode();
  // A moved-from optional still counts as filled, so it is emptied here and a second call gets
  // nothing.
  return std::exchange(picture_, std::nullopt);
}

void PendingPicture::decode() {
  // A second caller waits here until the first is done and then sees its picture_, so that needs
  // no mutex. The bytes are freed after decoding.
  std::call_once(decoded_, [this] { picture_ = decodePicture(std::exchange(bytes_, {})); });
}

}  // namespace engine
