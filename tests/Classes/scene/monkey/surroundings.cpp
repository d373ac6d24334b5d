/*
 * Plays the world around the player: the game's server, the SDK server, the answers of the phone
 * and rivals who share the server. Troubles are laid one over another and last until they run out
 * or endTrouble puts everything right. Rivals are created as they are needed and kept in rivals_,
 * where later acts and invitations find them. What happens is drawn from luck_.
 */
#include "tests/Classes/scene/monkey/surroundings.h"

#include "engine/base/log.h"
#include "host/server/sdk/sdk_server.h"
#include "logic/logic.h"
#include "tests/story/phone.h"

namespace {

using host::TestServer;
using phone::Answer;
using Trouble = TestServer::Trouble;

// These may be held or never answered. endTrouble goes through the same list, so a question added
// here is also set right there.
constexpr void (*kQuestions[])(Answer) = {phone::answerPayments, phone::answerVideos, phone::answerShares,
                                          phone::answerLogins, phone::answerFullScreenAds};
// These get only success, failure or no answer; they are never held.
constexpr void (*kQuestionsThatCannotWait[])(Answer) = {phone::answerProfiles, phone::answerAdLoads};
constexpr const char* kSdkPaths[] = {"/pay/unifiedorder/v2", "/pyGame", "/dhvm", "/AloneShareServlet"};
constexpr char kNetState[] = "Utils.get_net_state";

void note(const std::string& what) { engine::log(engine::LogLevel::info, "surroundings", what); }

}  // namespace

void Surroundings::changeTrouble() {
  // Lots 0 to 4 trouble the server, 5 to 8 the phone and 9 one SDK path, while 10 to 19 end it
  // all. What an earlier lot caused is not mended before the next is added.
  const int lot = luck_.below(20);
  note("trouble " + std::to_string(lot));
  if (lot < 5) return troubleServer();
  if (lot < 9) return troubleJava();
  if (lot < 10) return player_.sdkServer().fail(luck_.anyOf(kSdkPaths));
  endTrouble();
}

void Surroundings::troubleServer() {
  constexpr Trouble kTroubles[] = {Trouble::refused, Trouble::unreachable, Trouble::replyLost, Trouble::held};
  TestServer& server = player_.server();
  // Each chance applies to what the ones before have left: 4, 8 and 11 in a hundred for the first
  // three, and 77 for an ordinary trouble.
  if (luck_.oneIn(25)) {
    note("all sessions end");
    // Mended before the restart, so that an earlier trouble does not hide the ended sessions.
    server.mend();
    server.restart();
  } else if (luck_.oneIn(12)) {
    note("the server's clock jumps");  // far enough to ripen every tree
    server.advance(100 * 3600);
  } else if (luck_.oneIn(8)) {
    note("no network");
    // Phone and server have to agree: the phone reports no network while the server cannot be
    // reached.
    phone::answer(kNetState, "0");
    server.cause(Trouble::unreachable);
  } else {
    // A third of these troubles last until they are mended, the others for 1 to 5 commands.
    const Trouble trouble = luck_.anyOf(kTroubles);
    server.cause(trouble, TestServer::kEveryCommand,
                 luck_.oneIn(3) ? TestServer::kAlways : 1 + luck_.below(5));
  }
}

void Surroundings::troubleJava() {
  constexpr Answer kAnswers[] = {Answer::failure, Answer::cancel, Answer::none, Answer::held};
  // Each question draws its own answer, so payments may fail while videos are held.
  for (const auto answer : kQuestions) answer(luck_.anyOf(kAnswers));
  if (luck_.oneIn(3)) {
    const auto answer = luck_.anyOf(kQuestionsThatCannotWait);
    answer(luck_.oneIn(2) ? Answer::failure : Answer::none);
  }
}

void Surroundings::endTrouble() {
  player_.server().mend();
  phone::answer(kNetState, "1");
  for (const char* path : kSdkPaths) player_.sdkServer().restore(path);
  // New answers are set to success before the held ones are released, so that a question asked in
  // response is not held again and the loop below can finish. One released answer in four is still
  // a failure.
  for (const auto answer : kQuestions) answer(Answer::success);
  for (const auto answer : kQuestionsThatCannotWait) answer(Answer::success);
  while (phone::releaseAnswer(luck_.oneIn(4) ? Answer::failure : Answer::success)) continue;
}

void Surroundings::handSomethingIn() {
  constexpr int kSixYuan = 1;  // a price point
  const int lot = luck_.below(4);
  note("handed in " + std::to_string(lot));
  if (lot == 0) phone::tapPushMessage("5=3,103=200");
  if (lot == 1) phone::restorePurchase(kSixYuan, "9_1_102_5");
  if (lot == 2) phone::openInvitation(rivals_.empty() ? "77" : luck_.anyOf(rivals_).id());
  if (lot == 3) phone::wakeUp();
}

void Surroundings::letARivalAct() {
  constexpr int kMostRivals = 8;
  const std::string player = Logic::getInstance()->player.getId();
  // Without an id there is no player yet whom a rival could address.
  if (player.empty()) return;
  try {
    // With three rivals, indexes 0 to 2 let one of them act and 3 to 7 add a fourth. Once there
    // are eight, none is added.
    const auto index = static_cast<size_t>(luck_.below(kMostRivals));
    if (index < rivals_.size()) {
      // The server may have ended all sessions since this rival last acted, so he logs in again
      // first.
      rivals_[index].login();
      return act(rivals_[index], player);
    }
    host::Rival& rival = rivals_.emplace_back(player_.server(), "Rival " + std::to_string(rivals_.size()),
                                              host::RivalOptions{.levels = luck_.below(48), .treeLevel = 4});
    luck_.oneIn(3) ? rival.askToBeFriends(player) : rival.befriend(player);
  } catch (const std::runtime_error& refusal) {
    note(refusal.what());  // the server's rules hold for them too
  }
}

void Surroundings::act(host::Rival& rival, const std::string& player) {
  // Each act has one chance in ten. One that the server refuses throws, and letARivalAct catches
  // and notes it.
  const int lot = luck_.below(10);
  note("rival " + std::to_string(lot));
  if (lot == 0) rival.askForLives(player);
  if (lot == 1) rival.sendLife(player);
  if (lot == 2) rival.askForTreeHelp(player);
  if (lot == 3) rival.offerSeat(player);
  if (lot == 4) rival.writeOnBoard(player, "100%s 好", luck_.oneIn(2));
  if (lot == 5) rival.grabFruit(player);
  if (lot == 6) rival.comeByLinkOf(player);
  if (lot == 7) rival.answerMail(!luck_.oneIn(4));
  if (lot == 8) rival.foundTeam(1, "Pickers", player);
  if (lot == 9) luck_.oneIn(2) ? rival.startTeam() : rival.workForTeam();
}
