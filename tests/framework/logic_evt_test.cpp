/*
 * Tests an event bus whose listeners are called by order and may change the bus while it is
 * calling them. Listeners made by listen() append their name to one string, so a comparison shows
 * who was called and in what sequence. The later tests remove listeners, dispatch again or drop
 * the last reference to a screen from inside a callback, and the last one posts events from
 * another thread.
 */
#include "framework/logic_evt.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/base/post.h"

namespace {

constexpr int kEvent = 200051;

struct LogicEvtTest : testing::Test {
  // A listener that notes its name, then does what the test wants.
  int listen(const std::string& name, int order = 0, std::function<int()> then = {}, void* target = nullptr) {
    // Hands back the id of the listener, which the tests need to remove it. The value 0 is what
    // the listener hears when the event brings none of its own.
    return bus.addEventListener(kEvent, 0, name, target, order,
                                [this, name, then](int, int, int, const std::string&) {
                                  calls += name;
                                  return then ? then() : 0;
                                });
  }
  std::string dispatched() {
    calls.clear();
    bus.dispatchEvent(kEvent, 0);
    return calls;
  }

  std::string calls;
  LogicEvt bus;
};

TEST_F(LogicEvtTest, HigherOrdersComeFirstAndEqualOnesAsAdded) {
  EXPECT_EQ(listen("a"), 1);
  EXPECT_EQ(listen("b", 5), 2);
  EXPECT_EQ(listen("c"), 3);
  EXPECT_EQ(listen("d", -1), 4);
  EXPECT_EQ(listen("e", 5), 5);
  // Both listeners of order 5 come first, then the two of order 0, and -1 last; equal ones keep
  // the sequence of adding.
  EXPECT_EQ(dispatched(), "beacd");
}

TEST_F(LogicEvtTest, PassesItsOwnValuesOrThoseOfTheEvent) {
  std::vector<std::string> heard;
  bus.addEventListener(kEvent, 3, "own", nullptr, [&](int type, int value, int param, std::string name) {
    heard.push_back(std::to_string(type) + ' ' + std::to_string(value) + ' ' + std::to_string(param) + ' ' +
                    name);
    return 0;
  });
  // An empty function must be skipped, as calling it would throw.
  bus.addEventListener(kEvent, 0, "", nullptr, {});  // never called
  bus.dispatchEvent(kEvent, 1);
  bus.dispatchEvent(kEvent, 2, 7, "text");
  bus.dispatchEvent(kEvent + 1, 1);
  // An event without parameter and name passes on those given at registration, 3 and "own". The
  // third dispatch has another type and reaches nobody.
  EXPECT_THAT(heard, testing::ElementsAre("200051 1 3 own", "200051 2 7 text"));
}

TEST_F(LogicEvtTest, AListenerThatReturnsOneIsDone) {
  listen("a", 0, [] { return 1; });
  // Any answer other than 1 keeps the listener; 2 stands for these here.
  listen("b", 0, [] { return 2; });
  EXPECT_EQ(dispatched(), "ab");
  EXPECT_EQ(dispatched(), "b");
  bus.resetEvent();
  EXPECT_EQ(dispatched(), "b");
}

TEST_F(LogicEvtTest, RemovesByIdOrderAndTarget) {
  int screen = 0;
  const int a = listen("a");
  listen("b", 0, {}, &screen);
  listen("c", 9);
  listen("d", 9);
  listen("e");
  // Most of these listeners have no target, and null must not be taken as a match for them.
  bus.removeAllEventListenersForTarget(nullptr);
  EXPECT_EQ(dispatched(), "cdabe");
  bus.removeEventListener(kEvent, a);
  // An unknown id is ignored.
  bus.removeEventListener(kEvent, 99);
  EXPECT_EQ(dispatched(), "cdbe");
  bus.removeAllEventListenersForTarget(&screen);
  EXPECT_EQ(dispatched(), "cde");
  bus.removeEventListenerByorder(kEvent, 9);
  EXPECT_EQ(dispatched(), "e");
  bus.removeAllEventListeners();
  EXPECT_EQ(dispatched(), "");
}

TEST_F(LogicEvtTest, ASingleListenerTakesThePlaceOfThoseOfItsOrder) {
  const auto single = [&](const char* name) {
    bus.addEventListenerSingleByorder(kEvent, 0, name, nullptr, 100,
                                      [&](int, int, int, const std::string& own) {
                                        calls += own;
                                        return 1;
                                      });
  };
  listen("x");
  single("a");
  single("b");
  // The second call replaced "a", which had the same order of 100, while "x" at order 0 is left
  // alone.
  EXPECT_EQ(dispatched(), "bx");
}

// What screens do in their callbacks: tear each other and themselves down, open new ones, raise
// the same event again, clean up.
TEST_F(LogicEvtTest, CallbacksMayChangeTheListsTheyAreCalledFrom) {
  int screen = 0;
  int id = 0;
  bool first = true;
  // The id is captured by reference because it is known only after listen() returns.
  id = listen("a", 9, [&] {
    // Lets the body run once, even if the dispatch inside it should come back to this listener.
    if (!std::exchange(first, false)) return 0;
    bus.removeEventListener(kEvent, id);
    bus.removeAllEventListenersForTarget(&screen);
    listen("new", 8);
    bus.resetEvent();
    bus.dispatchEvent(kEvent, 0);
    return 0;
  });
  listen("gone", 0, {}, &screen);
  listen("b");
  // After "a" the inner dispatch calls "new" and "b". The outer one then goes on with "b" alone:
  // "gone" has been removed, and "new" was added after it began.
  EXPECT_EQ(dispatched(), "anewbb");
  EXPECT_EQ(dispatched(), "newb");

  listen("z", 1, [&] {
    bus.removeAllEventListeners();
    return 1;
  });
  // Removing everything from within "z" also stops the running dispatch before it gets to "b".
  EXPECT_EQ(dispatched(), "newz");
  EXPECT_EQ(dispatched(), "");
}

TEST_F(LogicEvtTest, ACallbackMayHoldTheLastReferenceToAScreenThatSignsOff) {
  const std::function<void()> endings[] = {[&] { bus.resetEvent(); }, [&] { bus.removeAllEventListeners(); },
                                           [&] { bus.removeAllEventListenersForEvent(kEvent); },
                                           [&] { dispatched(); }};
  for (const auto& ending : endings) {
    int owner = 0;
    bool isGone = false;
    // The pointer frees nothing; its deleter stands for a screen's destructor that signs off from
    // the bus.
    std::shared_ptr<void> screen(&owner, [&](void* target) {
      bus.removeAllEventListenersForTarget(target);
      isGone = true;
    });
    // The callback holds the last reference. Its listener is removed at once, but the callback
    // itself may linger until the bus cleans up, and then the deleter calls back into the bus in
    // the middle of that.
    bus.removeEventListener(kEvent, listen("a", 0, [screen = std::move(screen)] { return 0; }));
    // These belong to the same screen, so the nested sign-off has real entries to remove from the
    // list being cleaned.
    for (int i = 0; i < 3; ++i) listen("b", 0, {}, &owner);
    ending();
    EXPECT_TRUE(isGone);
    EXPECT_EQ(dispatched(), "");
  }
}

TEST_F(LogicEvtTest, DelayedEventsComeInALaterFrameInOrder) {
  // Clears what earlier tests may have left in the shared queue.
  engine::dropPosted();
  std::vector<int> values;
  bus.addEventListener(kEvent, 0, "own", nullptr, [&](int, int value, int param, const std::string& name) {
    values.push_back(value);
    EXPECT_EQ(name, value == 1 ? "own" : "text");
    EXPECT_EQ(param, value == 1 ? 0 : 7);
    return 0;
  });
  // Joining the thread before the next call fixes the sequence of the two events.
  std::thread([&] { bus.dispatchEventDelay(kEvent, 1); }).join();
  bus.dispatchEventDelay(kEvent, 2, 7, "text");
  // Nothing is delivered until the queue is run, which happens on this thread.
  EXPECT_TRUE(values.empty());
  engine::runPosted();
  EXPECT_THAT(values, testing::ElementsAre(1, 2));
}

}  // namespace
