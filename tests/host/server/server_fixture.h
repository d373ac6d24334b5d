/*
 * Gives server tests a TestServer whose time moves only when a test sets or advances it, helpers
 * that read a player's lists, and matchers for replies.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/files/file_source.h"
#include "tests/framework/data_folder.h"
#include "tests/host/server/rival.h"

using host::JsonText;
using host::Rival;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

constexpr int64_t kHour = 3600, kDay = 24 * kHour;
// This is 04:00 UTC on a Monday, so that calendar runs at UTC+8.
constexpr int64_t kMondayNoon = 1'600'056'000;  // by the server's calendar

// A server with a database on disk, whose clock stands.
class ServerFixture : public testing::Test {
 protected:
  explicit ServerFixture(bool neighbours = false) : server({.neighbours = neighbours, .dataFile = dataFile}) {
    server.setTime(kMondayNoon);
  }

  static JsonText about(const Rival& player) { return {{"optid", player.id()}}; }
  static std::vector<std::string> mailTypes(Rival& player) {
    return player.ask(Command::mailList).each("", "type");
  }
  static std::vector<std::string> friendsOf(Rival& player) {
    return player.ask(Command::friendList).each("", "name");
  }

  // The order matters: server takes dataFile as it is built, and is destroyed before the folder.
  DataFolder folder;
  const std::string dataFile = engine::files().writableFolder() + "server.db";
  host::TestServer server;
};

// A refusal is an answer: no reply at all (-400) or an ended session does not count.
MATCHER(IsRefused, "") { return arg.error != 0 && arg.error != -400 && arg.command != Command::sessionEnded; }
MATCHER_P(HasResult, result, "") {
  *result_listener << "error " << arg.error << ", " << arg.body.json();
  return arg.error == 0 && arg.result() == result;
}
