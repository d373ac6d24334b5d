#include "source/pelora/core/sleep.h"

#include <algorithm>
#include <condition_variable>
#include <list>
#include <mutex>
#include <optional>

#include "engine/base/background_work.h"

namespace pelora {
namespace {

using std::chrono::milliseconds;

struct Sleeper {
  milliseconds length;
  std::optional<bool> result;  // set by a test that ends the sleep
};

struct Sleepers {
  std::mutex mutex;
  std::condition_variable changed;
  std::list<Sleeper> held;
  bool areHeld = false;
  bool areStopped = false;
};

// Never destroyed: threads sleep while the process ends.
Sleepers& sleepers() {
  static auto& instance = *new Sleepers;
  return instance;
}

// Waits for a held sleep of this length and gives it the result, if there is one to give.
bool meet(milliseconds length, std::optional<bool> result) {
  Sleepers& all = sleepers();
  std::unique_lock lock(all.mutex);
  auto found = all.held.end();
  const bool isFound = all.changed.wait_for(lock, std::chrono::seconds(10), [&] {
    found = std::ranges::find_if(all.held, [&](const Sleeper& s) { return s.length == length && !s.result; });
    return found != all.held.end();
  });
  if (!isFound || !result) return isFound;
  found->result = result;
  all.changed.notify_all();
  all.changed.wait(lock, [&] {
    return std::ranges::none_of(all.held, [](const Sleeper& s) { return s.result.has_value(); });
  });
  return true;
}

void set(bool Sleepers::*flag, bool value) {
  const std::lock_guard lock(sleepers().mutex);
  sleepers().*flag = value;
  sleepers().changed.notify_all();
}

}  // namespace

bool sleepFor(milliseconds length) {
  std::optional<engine::BackgroundWork::Rest> rest(std::in_place);
  Sleepers& all = sleepers();
  const auto end = std::chrono::steady_clock::now() + length;
  std::unique_lock lock(all.mutex);
  if (all.areHeld) {
    const auto sleeper = all.held.insert(all.held.end(), {length, std::nullopt});
    all.changed.notify_all();
    all.changed.wait(lock, [&] { return sleeper->result || !all.areHeld || all.areStopped; });
    const std::optional<bool> result = sleeper->result;
    all.held.erase(sleeper);
    all.changed.notify_all();
    if (result) {
      rest.reset();  // under the lock: when the test goes on, this counts as work again
      return *result;
    }
  }
  return !all.changed.wait_until(lock, end, [&] { return all.areStopped; });
}

void stopSleeping() { set(&Sleepers::areStopped, true); }

HeldSleeps::HeldSleeps() { set(&Sleepers::areHeld, true); }
HeldSleeps::~HeldSleeps() { set(&Sleepers::areHeld, false); }

bool HeldSleeps::await(milliseconds length) { return meet(length, std::nullopt); }
bool HeldSleeps::end(milliseconds length) { return meet(length, true); }
bool HeldSleeps::interrupt(milliseconds length) { return meet(length, false); }

}  // namespace pelora
