// What the server does with requests that no game sends, with its files, and when it can't start.

#include <httplib.h>

#include <future>

#include "host/server/game_server.h"
#include "source/pelora/core/encoding.h"
#include "tests/host/server/server_fixture.h"

namespace {

using testing::HasSubstr;

// Ann comes in with one level passed, which counts as 3 stars when a later test reads her data
// back.
class ServerWire : public ServerFixture {
 protected:
  httplib::Client client() const { return httplib::Client("127.0.0.1", server.port()); }
  // 0 stands for no response at all, so a connection that was cut can't be taken for an HTTP
  // status.
  static int statusOf(const httplib::Result& response) { return response ? response->status : 0; }
  // SQLite may keep a change in the -wal file until a checkpoint moves it into the main one, so
  // only both together show whether something was written. A file that isn't there counts as
  // empty.
  std::string bytesOnDisk() const {
    return engine::readFile(dataFile).value_or("") + engine::readFile(dataFile + "-wal").value_or("");
  }

  Rival ann{server, "Ann", {.levels = 1}};
};

TEST_F(ServerWire, AnswersOnlyWhatIsSigned) {
  // An envelope is Base64 around JSON text, so it is unpacked here to be changed and packed again
  // before it is posted.
  const std::string rename = pelora::base64Decode(ann.envelope(Command::rename, R"({"name":"Anna"})"));
  std::string forged = rename;
  forged.replace(forged.find("Anna"), 4, "Evil");
  for (const std::string& text : {forged, std::string("[]"), std::string("{"), std::string()})
    EXPECT_EQ(ann.post(pelora::base64Encode(text)).error, -400) << text;

  // A second body behind the signature
  ann.post(pelora::base64Encode(rename.substr(0, rename.size() - 1) + R"(,"body":{"name":"Evil"}})"));
  // She began as Ann, so Anna shows two things: the signed rename was carried out, and the body
  // added behind it was not.
  EXPECT_EQ(ann.login().text("info/name"), "Anna");
  EXPECT_THAT(ann.send(1036), IsRefused());
}

TEST_F(ServerWire, TurnsAwayWhatIsTooDeepOrTooLarge) {
  // The brackets balance, so only the depth of 100,000 speaks against this text. A parser that
  // calls itself for each level could run out of stack on it.
  const std::string deep = R"({"task":)" + std::string(100'000, '[') + std::string(100'000, ']') + '}';
  EXPECT_EQ(ann.post(ann.envelope(Command::submitDailyTasks, deep)).error, -400);

  // The 1,048,576 letters grow by another third in Base64.
  const std::string large =
      ann.envelope(Command::serverTime, R"({"x":")" + std::string(1 << 20, 'x') + "\"}");
  EXPECT_EQ(statusOf(client().Post("/hlsdata", large, "text/plain")), 413);
  httplib::Client packing = client();
  // A long repetition packs into very little, so the size on the wire says nothing about the size
  // after unpacking.
  packing.set_compress(true);
  EXPECT_NE(statusOf(packing.Post("/hlsdata", large, "text/plain")), 200);
  // Without a length given beforehand the body goes in chunks, and the server can learn its size
  // only while reading.
  const auto inChunks = [&large](size_t, httplib::DataSink& sink) {
    sink.write(large.data(), large.size());
    sink.done();
    return true;
  };
  EXPECT_NE(statusOf(client().Post("/hlsdata", inChunks, "text/plain")), 200);
  EXPECT_EQ(statusOf(client().Get('/' + std::string(5000, 'a'))), 414);
  // After all these refusals the server must still answer an ordinary request.
  EXPECT_EQ(ann.send(Command::serverTime).error, 0);
}

TEST_F(ServerWire, RefusesNumbersThatNoGameHasAndKeepsNothingOfTheRequest) {
  // The numbers include the greatest 32-bit and the greatest unsigned 64-bit integer. Both
  // submitData bodies also carry a plain gold of 7 in front of the record, to show whether a
  // refused request is carried out in part.
  const std::pair<int, std::string> cases[] = {
      {Command::levelPassed, R"({"lv":2,"star":2147483647})"},
      {Command::levelPassed, R"({"lv":2,"star":3,"score":18446744073709551615})"},
      {Command::levelPassed, R"({"lv":0,"star":3})"},
      {Command::levelPassed, R"({"lv":2,"star":-1})"},
      {Command::levelPassed, R"({"lv":2,"star":"3"})"},
      {Command::submitData, R"({"gold":7,"passrec":"2#3#10,3#99999999999#1"})"},
      {Command::submitData, R"({"gold":7,"passrec":"2#3#10,3#4#1"})"},
      {Command::rename, R"({"name":"A\u0000B"})"},
      {Command::fruitInfo, R"({"optid":"10001' OR 1=1 --"})"},
  };
  for (const auto& [command, body] : cases)
    EXPECT_THAT(ann.send(command, JsonText::of(body)), IsRefused()) << body;
  // A new login reads what was stored: still the 3 stars of her one level, and gold 0 instead of
  // 7.
  const JsonText info = ann.login().at("info");
  EXPECT_EQ(info.number("star"), 3);
  EXPECT_EQ(info.number("gold"), 0);
}

TEST_F(ServerWire, HasNoFaultWithAnyCommandAndTheWorstValues) {
  Rival bob(server, "Bob");
  // Only friends may do some things to each other, so without this the commands could be refused
  // before they look at the values.
  ann.befriend(bob.id());
  const std::string id = '"' + bob.id() + '"';
  for (const std::string& value : {std::string("2147483647"), std::string("-2147483648"), std::string("1"),
                                   id, std::string(R"("#,#%s'")"), std::string("[null]")}) {
    // The object stays open while each key gets the same raw JSON value, be it number, text or
    // array. The closing brace is added when it is sent.
    std::string body = R"({"optid":)" + id;
    for (const char* key :
         {"lv",     "type", "rtype", "page", "pos", "id",  "state",  "msgid",   "gid",     "taskid",
          "treelv", "life", "task",  "name", "str", "num", "reward", "giftget", "subdata", "fee_str"})
      body += std::string(",\"") + key + "\":" + value;
    for (int command = Command::none; command <= Command::takeMailReward; ++command) {
      if (command == Command::cleanUserData) continue;
      const int error = ann.send(command, JsonText::of(body + '}')).error;
      // A refusal is a fair answer here. Below 0 there was no usable reply, as with -400, and 500
      // or more counts as a fault of the server.
      EXPECT_TRUE(error >= 0 && error < 500) << command << " with " << value << ": " << error;
    }
  }
}

TEST_F(ServerWire, WritesNothingForARead) {
  // A day later, whatever is renewed daily would be due, so a read that stores such a renewal
  // would be noticed.
  server.advance(kDay);
  const std::string before = bytesOnDisk();
  for (const int command :
       {Command::serverTime, Command::getData, Command::levelRank, Command::starRank, Command::friendList,
        Command::mailList, Command::fruitInfo, Command::skins, Command::boardPage, Command::treeState,
        Command::teamTasks, Command::juiceRank, Command::juiceMedal, Command::sideLevels,
        Command::signInState, Command::dailyTasks, Command::activityRank, Command::systemMail})
    ann.ask(command, about(ann));
  // Compared as a bool, because EXPECT_EQ would print the whole database on failure.
  EXPECT_TRUE(bytesOnDisk() == before);
  // The counter-check: signing in does write, so the comparison is able to see a change.
  ann.ask(Command::sign);
  EXPECT_FALSE(bytesOnDisk() == before);
}

TEST_F(ServerWire, SharesItsFileWithASecondServer) {
  const host::TestServer second({.dataFile = dataFile});
  const auto addPlayers = [](const host::TestServer& to) {
    for (int i = 0; i < 10; ++i) Rival(to, "");
  };
  auto meanwhile = std::async(std::launch::async, addPlayers, std::cref(second));
  addPlayers(server);
  // Waits for the other thread and rethrows here what it threw. The 21 ranks below are ten players
  // from each server and Ann.
  meanwhile.get();
  EXPECT_EQ(ann.ask(Command::starRank).size("data"), 21U);
}

TEST_F(ServerWire, ServesTheOperatorsPicturesAndNothingElse) {
  // Only the path from /files on is used, with this server's own port. Any status but 200 gives an
  // empty text.
  const auto download = [&](const std::string& address) {
    const httplib::Result response = client().Get(address.substr(address.find("/files")));
    return statusOf(response) == 200 ? response->body : "";
  };
  EXPECT_THAT(download(ann.ask(Command::systemMail).text("list/0/picurl")), testing::StartsWith("\x89PNG"));
  for (const char* name :
       {"operator.jsonc", "../operator/post_turntable.png", "..%2F..%2F..%2Fassets%2FTileMap%2Ftop.png"})
    EXPECT_EQ(download(std::string("/files/") + name), "") << name;

  server.offerFile("window.png", "bytes");
  server.setOperatorData(R"({"giftWindows": [{"id": 10009, "picture_url": "{files}/window.png"}]})");
  EXPECT_EQ(download(ann.ask(Command::giftWindows).text("data/0/picture_url")), "bytes");
}

TEST_F(ServerWire, RefusesOperatorDataThatTheGameCannotUse) {
  // Eight entries with a prob_free of 13 add up to 104, while prob_diamond stays at 100.
  std::string tooMuch = R"({"turntable": [{"prob_free": 13, "prob_diamond": 100})";
  for (int i = 1; i < 8; ++i) tooMuch += R"(, {"prob_free": 13})";
  for (const std::string& changes :
       {tooMuch + "]}", std::string(R"({"turntable": []})"), std::string("{"),
        std::string(R"({"posts": null})"), std::string(R"({"activity": {"cycles": 0}})")})
    EXPECT_THROW(server.setOperatorData(changes), std::runtime_error) << changes;
  // Refused data changes nothing: the eight entries from before are still in force.
  EXPECT_EQ(ann.ask(Command::turntable).size("rsp"), 8U);
}

TEST_F(ServerWire, SaysWhyItCannotStart) {
  folder.put("other.db", "This is no database, and it must stay as it is.");
  const std::string other = engine::files().writableFolder() + "other.db";
  const std::pair<host::ServerOptions, std::string> cases[] = {
      {{}, "salt"},
      {{.salt = "s", .port = 70000}, "port 70000"},
      {{.salt = "s", .englishPort = server.port()}, "taken"},
      {{.salt = "s", .dataFile = other + "/below.db"}, "below.db: "},
      {{.salt = "s", .dataFile = other}, "other.db: "},
      {{.salt = "s", .operatorFile = "missing.jsonc"}, "missing.jsonc: "},
  };
  for (const auto& [options, problem] : cases) {
    // The constructor doesn't throw. A failed start shows in port 0 and in the text of problem(),
    // which has to name the setting or file at fault.
    const host::GameServer failed(options);
    EXPECT_EQ(failed.port(), 0);
    EXPECT_THAT(failed.problem(), HasSubstr(problem));
  }
  EXPECT_THAT(*engine::readFile(other), HasSubstr("must stay"));
}

TEST_F(ServerWire, BeginsAnewWithoutTheRecordsThatAreDamaged) {
  constexpr size_t kPage = 4096;
  const std::string file = engine::files().writableFolder() + "damaged.db";
  // One byte at the very start, a few bytes within the first page, and everything from the second
  // page on, up to 100 pages, with the first page left whole.
  const std::pair<size_t, size_t> damages[] = {{0, 1}, {105, 8}, {kPage, 100 * kPage}};  // from, length
  for (const auto& [from, length] : damages) {
    SCOPED_TRACE(from);
    // Both temporaries live until the end of this statement, so Bob is stored and the server is
    // gone before the file is read.
    Rival(host::TestServer({.dataFile = file}), "Bob");
    std::string bytes = engine::readFile(file).value_or("");
    // The length is cut at the end of the file, so the damage never makes it longer.
    bytes.replace(from, length, std::min(length, bytes.size() - from), 'x');
    ASSERT_TRUE(engine::writeFile(file, bytes));
    {
      const host::TestServer again({.dataFile = file});
      Rival bob(again, "Bob");
      EXPECT_THAT(bob.ask(Command::mailList).each("", "msgid"), IsEmpty());
    }
    // The damaged file is kept beside the new one, byte for byte.
    EXPECT_EQ(engine::readFile(file + ".damaged"), bytes);
  }
}

TEST(ServerProgram, StartsFromAnyFolderOrSaysWhyNot) {
  const auto firstLine = [](const std::string& salt, const std::string& arguments) {
    // The inner shell prints its process number and then becomes the program through exec, so that
    // number is the program's own. The single quotes keep the outer shell from filling in $$
    // itself.
    const std::string command = "cd / && GAME_SERVER_SALT=" + salt +
                                " sh -c 'echo $$; exec " GAME_SERVER_PROGRAM " " + arguments + "' 2>&1";
    std::FILE* output = popen(command.c_str(), "r");
    char process[32] = "", line[200] = "";
    const bool hasSpoken =
        std::fgets(process, sizeof process, output) && std::fgets(line, sizeof line, output);
    // This has to come before pclose(), which waits for the process to end and would wait forever
    // for a server that is listening.
    if (hasSpoken) kill(std::stoi(process), SIGTERM);
    pclose(output);
    return std::string(line);
  };
  EXPECT_THAT(firstLine("s", "--port 0 --english-port 0"), HasSubstr("listening on port"));
  EXPECT_THAT(firstLine("s", "--port 70000"), HasSubstr("65535"));
  EXPECT_THAT(firstLine("", "--port 0"), HasSubstr("GAME_SERVER_SALT"));
}

}  // namespace
