/*
 * Tests Net's queue against a local server that notes each text and gives a prepared answer.
 * Replies wait as posted functions until waitFor() or runUntil() runs them, and then arrive in the
 * Inbox as messages. By holding the server's answers back with isHeld_, a test can fill the queue
 * behind a request that is on its way. Net, the settings and the screen hooks are global, so the
 * fixture resets them after each test.
 */
#include "net/net.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include <atomic>
#include <mutex>
#include <set>

#include "logic/screen_hooks.h"
#include "net/net_settings.h"
#include "net/replies/account_replies.h"
#include "net/requests/account_requests.h"
#include "net/requests/tree_requests.h"
#include "source/pelora/core/encoding.h"
#include "tests/net/inbox.h"
#include "tests/source/pelora/core/log_lines.h"
#include "tests/source/pelora/core/loopback_server.h"
#include "tests/source/pelora/core/no_threads.h"

namespace {

using namespace std::chrono_literals;

// Compresses in one call. The 1000 bytes on top cover the headers and text that does not shrink.
// Adding 16 to windowBits makes zlib write gzip instead of its own format.
std::string packed(const std::string& text, int windowBits = MAX_WBITS) {
  std::string out(text.size() + 1000, '\0');
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  stream.avail_in = static_cast<uInt>(text.size());
  stream.next_out = reinterpret_cast<Bytef*>(out.data());
  stream.avail_out = static_cast<uInt>(out.size());
  deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, windowBits, 8, Z_DEFAULT_STRATEGY);
  deflate(&stream, Z_FINISH);
  out.resize(stream.total_out);
  deflateEnd(&stream);
  return out;
}

// The form in which the server sends its replies: compressed, then as Base64.
std::string wire(const std::string& json) { return pelora::base64Encode(packed(json)); }

// By default a good reply to 1101, the command that send() uses, so a test need only state what
// differs.
struct Answer {
  std::string body = wire(R"({"cmd":1101,"error":0,"body":{"time":7}})");
  int status = 200;
};

// A server that says what the test wants. The texts that it gets need not be envelopes.
class NetTest : public testing::Test {
 protected:
  NetTest() {
    server_.server.Post("/.*", [this](const httplib::Request& request, httplib::Response& response) {
      const std::string text = pelora::base64Decode(request.body);
      {
        std::lock_guard lock(mutex_);
        // Noted before the wait below, so got() shows a request whose answer is still held back.
        got_.push_back(text);
      }
      while (isHeld_) std::this_thread::sleep_for(1ms);
      // Read on the server's thread without the mutex, so a test must fill answers_ before it
      // sends.
      const auto special = answers_.find(text);
      const Answer answer = special == answers_.end() ? Answer() : special->second;
      response.status = answer.status;
      response.set_content(answer.body, "text/plain");
    });
    server_.server.set_keep_alive_max_count(1);
    server_.start();
    netSettings().server = {"127.0.0.1", server_.port()};
  }
  ~NetTest() override {
    // Must come first: a handler that is still held would keep the server from stopping.
    isHeld_ = false;
    net_.forget();
    netSettings() = {};
    // The hooks and the posted functions may refer to locals of the test or to this fixture.
    screenHooks() = {};
    engine::dropPosted();
  }

  // Sends the text as it is, without the envelope that a real request has, so that tests can tell
  // requests apart by it.
  void send(const std::string& text, int prority = 0, bool showWaiting = false, int cmd = 1101) {
    net_.send(
        cmd, text, 0, [this](int) { ++called_; }, {}, showWaiting, static_cast<NET_PRORITY>(prority));
  }
  std::vector<std::string> got() {
    std::lock_guard lock(mutex_);
    return got_;
  }

  std::atomic<bool> isHeld_{false};
  std::map<std::string, Answer> answers_;  // by what is sent
  Inbox inbox_;
  Net& net_ = *Net::getInstanse();
  int called_ = 0;

 private:
  std::mutex mutex_;
  std::vector<std::string> got_;
  LoopbackServer<> server_;  // stops before the rest goes
};

TEST_F(NetTest, BringsAReplyBackAsItsRecord) {
  send("the envelope");
  ASSERT_TRUE(inbox_.waitFor(1));
  EXPECT_EQ(got(), std::vector<std::string>{"the envelope"});
  Message& message = inbox_.messages[0];
  EXPECT_EQ(message.what, 1101);
  EXPECT_EQ(message.code, 0);
  const auto* time = dynamic_cast<TimeRsp*>(message.obj.get());
  ASSERT_TRUE(time);
  EXPECT_EQ(time->time, 7);
  // Net does not call it but passes it on with the message; called_ would be 2 here if it did.
  message.callback(0);
  EXPECT_EQ(called_, 1);
}

TEST_F(NetTest, SendsLittleWithoutASession) {
  for (const char* id : {"", "1001"})
    for (const char* key : {"", "key"}) {
      inbox_.messages.clear();
      const size_t before = got().size();
      ProtoBase::id = id;
      ProtoBase::sessionkey = key;
      FruitShouReq().send(false);
      Login().send(false);
      WxDataReq().send([](int) {}, false);
      TimeReq().send([] {}, true);
      // Both parts are needed: with only one of them the harvest, 1053, is dropped and the other
      // three requests still go.
      const bool hasSession = *id && *key;
      ASSERT_TRUE(inbox_.waitFor(hasSession ? 4 : 3));
      std::set<std::string> commands;
      // Eleven characters reach just to the end of the number, as in {"cmd":1053.
      for (size_t i = before; i < got().size(); ++i) commands.insert(got()[i].substr(0, 11));
      EXPECT_EQ(commands.contains("{\"cmd\":1053"), hasSession);
      EXPECT_EQ(commands.size(), inbox_.messages.size());
    }
  // The fixture does not reset these.
  ProtoBase::id = ProtoBase::sessionkey = "";
}

TEST_F(NetTest, SendsByPriority) {
  // The digits are the requests by their order of sending. A new one goes before the first that is
  // less urgent, or right behind it if that one is already on its way. In {0, 3, 0, 2} the last
  // request finds request 0 less urgent but on its way, so it lands before request 1: 0312.
  const struct {
    std::vector<int> priorities;  // in the order of sending
    std::string arriving;
  } cases[] = {
      {{0, 0, 3}, "021"},
      {{0, 3, 0, 2}, "0312"},  // overtakes a more urgent one behind the request on its way
      {{3, 3, 3}, "012"},
      {{2, 2, 0, 1, 0}, "01324"},
  };
  size_t before = 0;
  for (const auto& [priorities, arriving] : cases) {
    // Keeps the first request on its way until the others are in the queue.
    isHeld_ = true;
    for (size_t i = 0; i < priorities.size(); ++i) send(std::to_string(i), priorities[i]);
    isHeld_ = false;
    ASSERT_TRUE(inbox_.waitFor(before + priorities.size()));
    std::string order;
    for (const std::string& text : got()) order += text;
    // got() and the inbox go on growing over the cases. Each text is one digit, so before counts
    // both characters and replies.
    EXPECT_EQ(order.substr(before), arriving);
    before += priorities.size();
  }
}

TEST_F(NetTest, TellsEachFailureInItsOwnWay) {
  // Marks replies that are dropped without a message.
  constexpr int kNothing = -1;
  const std::string deep = std::string(200000, '[') + std::string(200000, ']');
  // The JSON has 9 characters and the spaces fill it up to 524287, the longest text that is still
  // read. One more space, 524288, and the reply is dropped.
  const std::string longest = "{\"cmd\":5}" + std::string(524287 - 9, ' ');
  // Where the HTTP answer itself is bad, the message has the code -400 and no callback. A reply
  // without "error" is told as -1. A reply goes by its own command, so 1060 arrives as 1060 though
  // 1101 was asked.
  const struct {
    const char* what;
    Answer answer;
    int cmd;
    int error = 0;
    bool hasRecord = false;
    bool hasCallback = true;
  } cases[] = {
      {"error page", {"sorry", 500}, 1101, -400, false, false},
      {"empty", {""}, 1101, -400, false, false},
      {"no Base64", {"<html>"}, kNothing},
      {"cut", {pelora::base64Encode(packed(std::string(1000, '7')).substr(0, 12))}, kNothing},
      {"too long", {wire(longest + ' ')}, kNothing},
      {"as long as allowed", {wire(longest)}, 5, -1},
      {"gzip", {pelora::base64Encode(packed(R"({"cmd":5})", 16 + MAX_WBITS))}, 5, -1},
      {"no JSON", {wire("{")}, kNothing},
      {"no object", {wire("[]")}, kNothing},
      {"deep", {wire(R"({"cmd":1003,"error":0,"body":)" + deep + "}")}, 1003, 0, true},
      {"error", {wire(R"({"cmd":1101,"error":5,"body":{"time":7}})")}, 1101, 5},
      {"session error", {wire(R"({"cmd":200002,"error":0,"body":{}})")}, 200002, 0},
      {"command without a record", {wire(R"({"cmd":1036,"error":0,"body":{}})")}, 1036, 0},
      {"no body", {wire(R"({"cmd":1101,"error":0})")}, 1101, 0},
      {"refused by the record", {wire(R"({"cmd":1001,"error":0,"body":{"info":7}})")}, 1001, 0},
      {"another command", {wire(R"({"cmd":1060,"error":0,"body":{"time":1,"numb":2}})")}, 1060, 0, true},
  };
  for (const auto& expected : cases) answers_[expected.what] = expected.answer;
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.what);
    inbox_.messages.clear();
    send(expected.what);
    // Its reply must be the last message, and the only one when the first reply was dropped, so
    // the wait below needs no fixed delay.
    send("the next one");  // which no failure holds up
    const size_t told = expected.cmd == kNothing ? 0 : 1;
    ASSERT_TRUE(inbox_.waitFor(told + 1));
    EXPECT_EQ(inbox_.messages.size(), told + 1);
    EXPECT_EQ(inbox_.messages.back().what, 1101);
    if (told == 0) continue;
    const Message& message = inbox_.messages[0];
    EXPECT_EQ(message.what, expected.cmd);
    EXPECT_EQ(message.code, expected.error);
    EXPECT_EQ(static_cast<bool>(message.obj), expected.hasRecord);
    EXPECT_EQ(static_cast<bool>(message.callback), expected.hasCallback);
  }
}

// Or a command whose row was forgotten would look like one that the server never answers.
TEST_F(NetTest, WarnsOfRepliesThatNobodyKnows) {
  // 1097 and 200002 give no record either, but they are known; only 1999 is to be logged.
  const std::map<int, bool> warnings = {{1101, false}, {1097, false}, {200002, false}, {1999, true}};
  for (const auto& [cmd, expected] : warnings) {
    SCOPED_TRACE(cmd);
    answers_["?"].body = wire(R"({"error":0,"body":{},"cmd":)" + std::to_string(cmd) + "}");
    inbox_.messages.clear();
    const LogLines log;
    send("?");
    ASSERT_TRUE(inbox_.waitFor(1));
    EXPECT_EQ(log.has("unknown command"), expected);
  }
}

TEST_F(NetTest, ReportsSilentServersAndMissingOnes) {
  netSettings().timeout = 1;
  // The server takes the request but does not answer, so only the timeout can end it.
  isHeld_ = true;
  send("");
  ASSERT_TRUE(inbox_.waitFor(1));
  EXPECT_EQ(inbox_.messages[0].code, -400);

  // Names under .invalid are reserved and do not resolve.
  netSettings().server.host = "no-such-host.invalid";
  send("");
  ASSERT_TRUE(inbox_.waitFor(2));
  EXPECT_EQ(inbox_.messages[1].code, -400);
  EXPECT_EQ(inbox_.messages[1].what, 1101);
}

TEST_F(NetTest, AnswersForTheServerWhileThePhoneHasNoThread) {
  send("before");
  ASSERT_TRUE(inbox_.waitFor(1));  // by now the server has its own threads
  {
    const NoThreads none;
    send("not sent");
    send("neither");
    // Net itself must answer with -400 and the command of each request, or the game would wait for
    // replies that cannot come.
    ASSERT_TRUE(inbox_.waitFor(3));
  }
  for (const size_t lost : {1, 2}) {
    EXPECT_EQ(inbox_.messages[lost].what, 1101);
    EXPECT_EQ(inbox_.messages[lost].code, -400);
  }
  send("after");
  ASSERT_TRUE(inbox_.waitFor(4));
  // The two lost requests are not sent later, and the queue works again once threads can be had.
  EXPECT_EQ(got(), (std::vector<std::string>{"before", "after"}));
}

TEST_F(NetTest, CleanEndsAllRequestsQuietly) {
  int indicators = 0;
  // Set to 1 and not counted up, so that repeated starts do no harm; the 0 at the end then shows
  // that it was cancelled exactly once.
  screenHooks().startIndicator = [&](const auto&) { indicators = 1; };
  screenHooks().cancelIndicator = [&] { --indicators; };
  isHeld_ = true;
  send("on its way", 0, true);
  send("waits", 0, true);
  send("waits too");
  // Only a request that has reached the server is sure to be on its way; clean() removes the rest
  // from the queue.
  ASSERT_TRUE(runUntil([&] { return got().size() == 1; }));
  net_.clean();
  EXPECT_EQ(indicators, 1);  // until the server has answered the first one
  send("after it");
  isHeld_ = false;
  ASSERT_TRUE(inbox_.waitFor(1));
  EXPECT_EQ(got(), (std::vector<std::string>{"on its way", "after it"}));
  // Only "after it" is told; the request that was on its way gets its reply without a message.
  EXPECT_EQ(inbox_.messages.size(), 1U);
  EXPECT_EQ(indicators, 0);
}

TEST_F(NetTest, WhatIsKeptGoesBeforeAllLaterRequestsAndNobodyHearsOfIt) {
  isHeld_ = true;
  send("on its way");
  ASSERT_TRUE(runUntil([&] { return got().size() == 1; }));
  net_.clean();
  send("upload");
  send("another");
  // From here on clean() leaves "upload" and "another" in the queue, while "ended", which is sent
  // later, is still removed despite its priority.
  net_.keepQueued();
  send("ended", 3);
  net_.clean();
  send("later");
  // Its priority takes it past "later" but not past the two that are kept.
  send("login", 2);
  isHeld_ = false;
  ASSERT_TRUE(inbox_.waitFor(2));
  EXPECT_EQ(got(), (std::vector<std::string>{"on its way", "upload", "another", "login", "later"}));
  EXPECT_EQ(inbox_.messages.size(), 2U);
}

TEST_F(NetTest, DropsAReplyThatWasReadBeforeTheClean) {
  send("");
  ASSERT_TRUE(runUntil([&] { return got().size() == 1; }));
  // Nothing runs posted functions meanwhile, so clean() meets a reply that has been read but not
  // delivered.
  std::this_thread::sleep_for(200ms);  // without a frame, so the reply waits for the next one
  net_.clean();
  send("after it");
  ASSERT_TRUE(inbox_.waitFor(1));
  // Had the old reply come through, it would have ended the wait, most likely before the second
  // text arrived.
  EXPECT_EQ(got().size(), 2U);
}

TEST_F(NetTest, ShowsTheIndicatorUntilTheLastRequestThatWantsIt) {
  std::vector<std::string> seen;
  std::function<void()> closed;
  screenHooks().startIndicator = [&](std::function<void()> function) {
    closed = std::move(function);
    seen.push_back("start");
  };
  screenHooks().cancelIndicator = [&] {
    seen.push_back("end after " + std::to_string(inbox_.messages.size()));
  };
  isHeld_ = true;
  bool wasClosed = false;
  net_.send(
      1101, "", 0, {}, [&] { wasClosed = true; }, true, NET_PRORITY_NORMAL);
  // Does what closing the indicator on the screen would do; the request's own function must hear
  // of it.
  closed();
  EXPECT_TRUE(wasClosed);
  send("quiet");
  send("shown", 0, true);
  send("quiet");
  isHeld_ = false;
  ASSERT_TRUE(inbox_.waitFor(4));
  // One start for each of the two requests that want it. The end comes with the third reply, that
  // of "shown"; the quiet request behind it does not prolong the indicator.
  EXPECT_EQ(seen, (std::vector<std::string>{"start", "start", "end after 3"}));
}

TEST(NetUrl, GoesByTheCommand) {
  // The address keeps its %s, to be filled in with the host. The last row, with 0 in it, goes to
  // the general service.
  const struct {
    const char* service;
    std::vector<int> commands;
  } cases[] = {
      {"userinfo", {1001, 1002, 1019, 1020, 1046, 1048, 1050, 1064, 1070, 1090, 1099, 1101}},
      {"sharefriend", {1003, 1009, 1028, 1030, 1067, 1069, 1091}},
      {"leveldata", {1018, 1023, 1026, 1049, 1077, 1092, 1096}},
      {"skinfruit", {1051, 1063, 1072}},
      {"eventgift", {1065, 1066, 1071, 1073, 1076, 1078, 1079, 1085}},
      {"hlstask", {1080, 1084, 1086, 1089}},
      {"actdata", {1104, 1111}},
      {"hlsdata", {0, 1000, 1010, 1017, 1021, 1024, 1027, 1031, 1045, 1097, 1098, 1102, 1103, 1112, 1114}},
  };
  for (const auto& [service, commands] : cases)
    for (const int cmd : commands) EXPECT_EQ(Net::getUrl(cmd), std::string("http://%s/") + service) << cmd;
}

}  // namespace
