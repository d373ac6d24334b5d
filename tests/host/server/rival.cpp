/*
 * Plays another player by sending signed requests to the server over HTTP. send() wraps a body in
 * an envelope, signs and posts it, then unpacks the reply; ask() does the same but throws on a
 * refusal, and the game actions are built on these two. Login comes first, because the id and
 * session key it stores go into the envelopes that follow. The server is held by reference and
 * must outlive the Rival.
 */
#include "tests/host/server/rival.h"

#include <httplib.h>
#include <zlib.h>

#include <stdexcept>

#include "source/pelora/core/encoding.h"

namespace host {

namespace {

// The "type" by which befriend() knows a request for friendship among the letters.
constexpr int kFriendRequest = 1;

std::string md5(const std::string& text) { return pelora::md5Hex(text.c_str()); }

// The reply is Base64 around zlib data, whose full size is not known beforehand, so the room grows
// until the text fits: 100 packed bytes are tried with 201, 804, then 3216. The + 1 keeps the room
// above zero for empty input. Only a lack of room is tried again; other errors throw.
std::string unpack(const std::string& received) {
  const std::string packed = pelora::base64Decode(received);
  std::string text;
  for (uLongf room = 2 * packed.size() + 1;; room *= 4) {
    text.resize(room);
    // uncompress() overwrites size with the length it wrote, so each round sets it anew.
    uLongf size = room;
    const int status = uncompress(reinterpret_cast<Bytef*>(text.data()), &size,
                                  reinterpret_cast<const Bytef*>(packed.data()), packed.size());
    if (status == Z_OK) return text.substr(0, size);
    if (status != Z_BUF_ERROR) throw std::runtime_error("the reply can't be unpacked");
  }
}

}  // namespace

Rival::Rival(const TestServer& server, const std::string& name, RivalOptions options)
    : server_(server), name_(name), options_(std::move(options)) {
  static std::atomic<int> devices = 0;
  // Counted across the whole process, so that rivals made without a device get different ones:
  // rival-1, rival-2 and so on.
  if (options_.device.empty()) options_.device = "rival-" + std::to_string(++devices);
  login();
  if (!name.empty()) ask(Command::rename, {{"name", name}});
  // With no levels and the default tree there is nothing to report. Otherwise two levels with the
  // default stars and score give "1#3#10000,2#3#10000,".
  if (options_.levels == 0 && options_.treeLevel == 1) return;
  std::string results;
  for (int level = 1; level <= options_.levels; ++level)
    results += std::to_string(level) + '#' + std::to_string(options_.stars) + '#' +
               std::to_string(options_.score) + ',';
  ask(Command::submitData, {{"treelv", options_.treeLevel},
                            {"treelength", options_.levels},
                            {"treespeed", options_.levels},
                            {"passrec", results}});
}

// Cuts the closing brace off head and appends body and sign: {"cmd":5} and {} become
// {"cmd":5,"body":{},"sign":"..."}. Head needs at least one member, or the comma would follow its
// opening brace. The sign is computed from the exact text of the body, so that text goes in
// unchanged.
std::string Rival::sign(std::string head, const std::string& body) {
  head.pop_back();
  return pelora::base64Encode(head + ",\"body\":" + body + ",\"sign\":\"" +
                              md5(md5(TestServer::kSalt) + md5(body)) + "\"}");
}

std::string Rival::envelope(int command, const std::string& body) const {
  // The rival model makes TestServer pass the request straight on, without recording its arrival
  // or applying a trouble meant for the game.
  const JsonText head{{"cmd", command},           {"id", id_},
                      {"wxid", options_.wxid},    {"wxname", name_},
                      {"wxhead", options_.head},  {"lsn", options_.device},
                      {"pack", options_.package}, {"m_model", TestServer::kRivalModel},
                      {"sessionkey", sessionKey_}};
  return sign(head.json(), body);
}

ServerReply Rival::post(const std::string& envelope) const {
  httplib::Client client("127.0.0.1", isEnglish_ ? server_.englishPort() : server_.port());
  client.set_read_timeout(60);
  client.set_tcp_nodelay(true);
  const httplib::Result response = client.Post("/hlsdata", envelope, "application/x-www-form-urlencoded");
  // The result() of an empty body is 0, so only the -400 tells this from a success.
  if (!response || response->status != 200) return {0, -400, {}};
  const JsonText reply = JsonText::of(unpack(response->body));
  return {static_cast<int>(reply.number("cmd")), static_cast<int>(reply.number("error")), reply.at("body")};
}

ServerReply Rival::send(int command, const JsonText& body) { return post(envelope(command, body.json())); }

JsonText Rival::ask(int command, const JsonText& body) {
  const ServerReply reply = send(command, body);
  if (reply.error != 0 || reply.result() != 0)
    throw std::runtime_error(name_ + "'s command " + std::to_string(command) + ' ' + body.json() +
                             " ended with error " + std::to_string(reply.error) + " and result " +
                             std::to_string(reply.result()));
  return reply.body;
}

JsonText Rival::login() {
  const JsonText reply = ask(Command::login);
  id_ = reply.text("info/id");
  sessionKey_ = reply.text("sessionkey");
  return reply;
}

// --- Friends ---

// He says yes in the player's place, with the player's own session.
void Rival::befriend(const std::string& player) {
  askToBeFriends(player);
  // The copy takes the player's id and session key instead of logging in, and *this stays who he
  // is. The player must have logged in to this server before, or there is no key to take.
  Rival other = *this;
  other.id_ = player;
  other.sessionKey_ = server_.sessionKeyOf(player);
  const JsonText mail = other.ask(Command::mailList);
  for (size_t i = 0; i < mail.size(); ++i)
    if (const JsonText letter = mail.at(std::to_string(i));
        letter.text("id") == id_ && letter.number("type") == kFriendRequest)
      other.ask(Command::answerMail, {{"msgid", letter.text("msgid")}, {"state", 0}});
}

void Rival::askToBeFriends(const std::string& player) { ask(Command::addFriend, {{"optid", player}}); }
void Rival::askForLives(const std::string& player) { ask(Command::askForLives, {{"optid", player}}); }
void Rival::sendLife(const std::string& player) { ask(Command::sendLives, {{"optid", player}}); }
void Rival::askForTreeHelp(const std::string& player) { ask(Command::askForTreeHelp, {{"optid", player}}); }

void Rival::offerSeat(const std::string& player, int seat) {
  ask(Command::inviteToTreeHouse, {{"optid", player}, {"pos", seat}});
}

// The list is read once, so letters that come in meanwhile are neither answered nor counted. State
// 0 says yes, 1 says no.
int Rival::answerMail(bool yes) {
  const std::vector<std::string> letters = ask(Command::mailList).each("", "msgid");
  for (const std::string& msgid : letters)
    ask(Command::answerMail, {{"msgid", msgid}, {"state", yes ? 0 : 1}});
  return static_cast<int>(letters.size());
}

void Rival::comeByLinkOf(const std::string& player) { ask(Command::bindInviter, {{"optid", player}}); }

// The text travels as Base64, unlike player names and team messages.
void Rival::writeOnBoard(const std::string& player, const std::string& text, bool isPrivate) {
  ask(Command::writeOnBoard,
      {{"optid", player}, {"str", pelora::base64Encode(text)}, {"priv", isPrivate ? 1 : 0}});
}

int Rival::grabFruit(const std::string& player) {
  return static_cast<int>(ask(Command::grabFruit, {{"optid", player}}).number("numb"));
}

// --- Scores ---

void Rival::passLevel(int level, int stars, int score) {
  ask(Command::levelPassed, {{"lv", level}, {"star", stars}, {"score", score}});
}

void Rival::passSideLineMap(int map, int score) {
  ask(Command::submitSideLevel, {{"lv", map}, {"score", score}});
}

void Rival::collectJuice(int total) {
  ask(Command::juiceData);
  ask(Command::submitJuiceData, {{"juice", total}, {"totaljuice", total}});
}

void Rival::scoreInActivity(int score) {
  const JsonText activity = ask(Command::activityConfig).at("data");
  // Cycles count from 1, and rewardcycle is in days: with 7 days, and 10 days after the start,
  // 864000 / 604800 + 1 = 2. An activity must be there, since a rewardcycle of 0 would divide by
  // zero.
  const int64_t cycle =
      (server_.time() - activity.number("timebegin")) / (activity.number("rewardcycle") * 86400) + 1;
  ask(Command::submitActivityScore, {{"actionid", activity.number("id")}, {"id", cycle}, {"score", score}});
}

// --- Teams ---

std::string Rival::foundTeam(int task, const std::string& name, const std::string& invited) {
  return ask(Command::createTeam, {{"taskid", task}, {"name", name}, {"optid", invited}}).text("group/id");
}

void Rival::joinTeam(const std::string& team) { ask(Command::joinTeam, {{"gid", team}}); }

void Rival::startTeam() { ask(Command::startTeamTask, {{"gid", ask(Command::teamTasks).text("group/id")}}); }

// The amount goes out as ptime, as pjx and as three counts, so the caller need not know which of
// them the stage wants. This uses send(), because the credit that ends a task is answered with a
// result other than 0, at which ask() would throw. Without a running task both ids are sent as 0.
void Rival::workForTeam(int amount, const std::string& message) {
  const JsonText task = ask(Command::teamTasks).at("ing");
  const std::string each = std::to_string(amount);
  const ServerReply reply = send(Command::submitTeamProgress, {{"taskid", task.number("id")},
                                                               {"subid", task.number("subid")},
                                                               {"ptime", amount},
                                                               {"pjx", amount},
                                                               {"pstage", each + '#' + each + '#' + each},
                                                               {"value", std::min(amount, 100)},
                                                               {"msg", message}});
  if (reply.error != 0) throw std::runtime_error(name_ + " is in no team that has started");
}

}  // namespace host
