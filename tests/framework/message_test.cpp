/*
 * Checks how messages posted through MainHandler reach the receivers registered with
 * MessageDispatcher. Sending only queues: nothing is delivered until engine::runPosted() runs, and
 * then the receivers are called in order of registration. Receivers register and unregister
 * themselves by their lifetime and write into one shared list of calls, so that list shows who got
 * which message and when. The actions hung on them change the message or the registrations in the
 * middle of a delivery.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/base/post.h"
#include "framework/main_handler.h"
#include "framework/message_dispatcher.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Notes its letter and the message's id, then does what the test wants.
class Receiver : public MessageDelegator {
 public:
  Receiver(char letter, std::vector<std::string>& calls) : letter_(letter), calls_(calls) {
    MessageDispatcher::getInstance()->addDelegator(this);
  }
  ~Receiver() override { MessageDispatcher::getInstance()->removeDelegator(this); }
  void msgHandler(Message* message) override {
    calls_.push_back(letter_ + std::to_string(message->what));
    // The action is taken out before it runs, so it acts on one message only; later ones are just
    // noted.
    if (then) std::exchange(then, nullptr)(message);
  }
  std::function<void(Message*)> then;

 private:
  char letter_;
  std::vector<std::string>& calls_;
};

struct MessageTest : testing::Test {
  // The queue outlives a test, so leftovers of an earlier one are dropped before they could reach
  // these receivers.
  MessageTest() { engine::dropPosted(); }
  std::vector<std::string> calls;
  MessageDispatcher* dispatcher = MessageDispatcher::getInstance();
};

TEST_F(MessageTest, ReachesAllReceiversInOrderInALaterFrame) {
  Receiver a('a', calls), b('b', calls);
  dispatcher->addDelegator(&a);  // twice is once
  MainHandler::sendEmptyMessage(1);
  std::thread([] { MainHandler::sendEmptyMessage(2); }).join();
  EXPECT_THAT(calls, IsEmpty());
  engine::runPosted();
  EXPECT_THAT(calls, ElementsAre("a1", "b1", "a2", "b2"));
}

TEST_F(MessageTest, WhatAReceiverChangesTheNextOnesSeeAndTheRestIsFreed) {
  struct Record : engine::Counted {
    explicit Record(int& deaths) : deaths(deaths) {}
    ~Record() override { ++deaths; }
    int& deaths;
  };
  int deaths = 0;
  Receiver a('a', calls), b('b', calls);
  a.then = [&](Message* message) {
    message->obj = nullptr;
    // Clearing obj released the only reference, so the record of the first message dies here. The
    // second message keeps its record until it has been delivered.
    EXPECT_EQ(deaths, 1);
  };
  b.then = [&](Message* message) { EXPECT_FALSE(message->obj); };
  for (int i = 0; i < 2; ++i) {
    auto message = MainHandler::obtainMessage(7, -400, -1, nullptr);
    message->obj = engine::Held<Record>::adopt(new Record(deaths));
    EXPECT_EQ(message->extra, int64_t{-1});
    MainHandler::sendMessage(std::move(message));
  }
  engine::runPosted();
  EXPECT_EQ(deaths, 2);
}

TEST_F(MessageTest, AReceiverRemovedByAnEarlierOneIsNotCalled) {
  Receiver a('a', calls);
  auto b = std::make_unique<Receiver>('b', calls);
  Receiver c('c', calls);
  a.then = [&](Message*) { b.reset(); };
  // c leaves during its own call and is removed once more by its destructor.
  c.then = [&](Message*) { dispatcher->removeDelegator(&c); };
  MainHandler::sendEmptyMessage(1);
  MainHandler::sendEmptyMessage(2);
  engine::runPosted();
  EXPECT_THAT(calls, ElementsAre("a1", "c1", "a2"));
}

TEST_F(MessageTest, ReceiversAddedWhileAMessageIsDeliveredGetTheNext) {
  Receiver a('a', calls), b('b', calls);
  std::unique_ptr<Receiver> late;
  a.then = [&](Message*) {
    late = std::make_unique<Receiver>('l', calls);
    dispatcher->addDelegator(&a);  // before its removal, and still registered afterwards
    dispatcher->removeDelegator(&a);
  };
  MainHandler::sendEmptyMessage(1);
  MainHandler::sendEmptyMessage(2);
  engine::runPosted();
  // Message 2 finds a behind late: a was taken out and registered anew after it.
  EXPECT_THAT(calls, ElementsAre("a1", "b1", "b2", "l2", "a2"));
}

}  // namespace
