/*
 * Replaces the plain global operator new and delete by ones on top of malloc and free that keep
 * two atomic counters, whose difference is what is still alive.
 */
#include "tests/board/long_play/allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

namespace {
std::atomic<int64_t> made{0};
std::atomic<int64_t> freed{0};
}  // namespace

int64_t allocationsMade() { return made; }
int64_t allocationsAlive() { return made - freed; }

// Not inlined: the compiler would take malloc and free for a mismatched pair.
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept {
  made.fetch_add(1, std::memory_order_relaxed);
  return std::malloc(size);
}
[[gnu::noinline]] void* operator new(size_t size) {
  if (void* memory = operator new(size, std::nothrow)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
  // Deleting null frees nothing, so counting it would make the number alive too low.
  if (memory) freed.fetch_add(1, std::memory_order_relaxed);
  std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { operator delete(memory); }
