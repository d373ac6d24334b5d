// What the operator has written, passed on to the game.

#include "framework/numbers.h"
#include "host/server/commands/commands.h"

namespace host {

namespace {

// Passes a settings list on unchanged. The name must exist in the settings, as at() throws for a
// missing key.
json listReply(const Call& call, const char* name) {
  return {{"result", kDone}, {"data", call.settings.at(name)}};
}

json mainButtons(const Call& call) { return listReply(call, "buttons"); }
json notices(const Call& call) { return listReply(call, "notices"); }
json giftWindows(const Call& call) { return listReply(call, "giftWindows"); }
json reviveOffers(const Call& call) { return listReply(call, "reviveOffers"); }

json switches(const Call& call) {
  constexpr int kSwitches = 30;
  const std::vector<int> off = call.settings.at("switchesOff");
  std::vector<int> states;
  // Switches are numbered from 1, and the position in the result is the number. With only 2 in the
  // list of those off, the result starts 1, 0, 1.
  for (int number = 1; number <= kSwitches; ++number)
    states.push_back(std::ranges::count(off, number) ? 0 : 1);
  return {{"result", joinNumbers(states)}, {"videolimit", numberIn(call.settings, "videosADay")}};
}

json shareSettings(const Call& call) {
  // A copy, so that the added "result" stays out of the settings.
  json share = call.settings.at("share");
  share["result"] = kDone;
  return share;
}

json turntable(const Call& call) {
  json prizes = call.settings.at("turntable");
  int cell = 0;
  // Cells are numbered from 1 in the order of the settings, replacing any "id" written there.
  // Reordering the prizes therefore renumbers them.
  for (json& prize : prizes) prize["id"] = ++cell;
  return {{"rsp", prizes}};
}

bool holdsReward(const json& post) { return numberIn(post, "type") == 3; }

// A post with a reward leaves the list once this player has claimed it; the others are sent each
// time for as long as they are in the settings.
json systemMail(const Call& call) {
  json posts = json::array();
  for (const json& post : call.settings.at("posts"))
    if (!holdsReward(post) || !call.db.number("SELECT 1 FROM claimed_posts WHERE player = ?1 AND post = ?2",
                                              {call.me, textIn(post, "id")}))
      posts.push_back(post);
  return {{"result", kDone}, {"list", posts}};
}

json takeMailReward(const Call& call) {
  const std::string id = call.text("id");
  // The id comes from the request, so it must match a post that is offered now and holds a reward.
  // Otherwise any text could end up in claimed_posts.
  const bool isOffered = std::ranges::any_of(call.settings.at("posts"), [&id](const json& post) {
    return holdsReward(post) && textIn(post, "id") == id;
  });
  // The insert is both the test and the claim: a repeated one is ignored, changes no row and so
  // reports not done. This rests on the table keeping a pair of player and post only once.
  const bool isTaken =
      isOffered && call.db.change("INSERT OR IGNORE INTO claimed_posts VALUES (?1, ?2)", {call.me, id});
  return result(isTaken ? kDone : kNotDone);
}

constexpr Route kOperator[] = {
    {Command::mainButtons, mainButtons},
    {Command::notices, notices},
    {Command::giftWindows, giftWindows},
    {Command::reviveOffers, reviveOffers},
    {Command::switches, switches},
    {Command::shareSettings, shareSettings},
    {Command::turntable, turntable},
    {Command::systemMail, systemMail},
    {Command::takeMailReward, takeMailReward},
};

}  // namespace

const Routes operatorRoutes = kOperator;

}  // namespace host
