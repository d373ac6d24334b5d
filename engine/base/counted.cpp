#include "engine/base/counted.h"

#include <vector>

namespace engine {
namespace {

// Never destroyed: an object may still be released after the engine has ended.
std::vector<const Counted*>& autoreleased() {
  static auto& objects = *new std::vector<const Counted*>;
  return objects;
}

}  // namespace

void Counted::release() const noexcept {
  if (count_.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
  // What runs inside the destructor may hold the object once more and let it go: that must not
  // delete it again.
  count_.store(1 << 30, std::memory_order_relaxed);
  delete this;
}

void Counted::autorelease() const { autoreleased().push_back(this); }

void drainAutoreleased() {
  // A destructor may create and autorelease further objects.
  while (!autoreleased().empty()) {
    std::vector<const Counted*> batch;
    batch.swap(autoreleased());
    for (const Counted* object : batch) object->release();
  }
}

}  // namespace engine
