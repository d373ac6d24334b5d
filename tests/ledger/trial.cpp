#include "tests/ledger/trial.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>

#include "framework/names/commands.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/ledger/deeds.h"
#include "tests/ledger/home.h"
#include "tests/ledger/troubles.h"
#include "tests/story/child_process.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

// These accounts have players already: one is further than he, and one is not.
constexpr std::pair<const char*, int> kOtherAccounts[] = {{"maya", 20}, {"finn", 5}};

// A newcomer has yet to learn how to harvest, which comes after level 8.
Start firstStart(bool isNewcomer) {
  const auto prepare = [](host::TestServer& server) {
    Bookings::offerGifts(server);
    for (const auto& [account, levels] : kOtherAccounts)
      host::Rival(server, account, {.levels = levels, .treeLevel = 1 + levels / 12, .wxid = account});
  };
  if (isNewcomer) return {.passed = 7, .tutorial = true, .server = prepare};
  return {.passed = 14, .diamonds = 500, .fruit = 3000, .server = prepare};
}

Start laterStart(const std::string& account) {
  const auto prepare = [account] {
    if (!account.empty()) phone::setSocialAccount(account);
  };
  return {.atTitle = true, .server = Bookings::offerGifts, .phone = prepare};
}

// The store reports what was paid while the game was closed, and the title shows by then.
void restoreOrders(Ledger& ledger) {
  constexpr int kSixYuan = 1;
  for (; !ledger.orders().empty(); ledger.closeOrder(true))
    phone::restorePurchase(kSixYuan, ledger.orders().front());
}

// One run of the game, in which the ledger is at hand.
void run(Story& story, const Start& start, const std::function<void(Player&, Ledger&)>& act) {
  story.play(start, [&](Player& player) {
    Ledger ledger = Ledger::of(story.recall("ledger"));
    const auto keep = [&story](const Ledger* written) { story.remember("ledger", written->text()); };
    const std::unique_ptr<const Ledger, decltype(keep)> keeper(&ledger, keep);  // also when he is killed
    restoreOrders(ledger);
    act(player, ledger);
    ledger.read(player.server().takeAnswers());
  });
}

void act(Player& player, Ledger& ledger, const std::string& text) {
  const Deed& deed = deedOf(text);
  if (deed.needsHome) comeHome(player, ledger);
  // Whoever has logged out and meets no server is a stranger, and what he does goes with his next login.
  if (deed.needsHome && logic().player.getId().empty()) return;
  deed.act(player, ledger, argumentOf(text));
  player.frame(20);
  ledger.read(player.server().takeAnswers());
}

void expectAll(Player& player, Ledger& ledger, const std::string& when) {
  troubles::end(player, ledger);
  comeHome(player, ledger);
  player.letPass(60);
  comeHome(player, ledger);
  logic().nt_friendlist();  // as on the way to his friends, the side line, the activity and his team
  logic().nt_FxDataGet();
  logic().nt_FxPassGet();
  logic().nt_HdActivityConfig();
  logic().nt_tasklist();
  player.frame(20);
  comeHome(player, ledger);
  ledger.read(player.server().takeAnswers());
  if (const std::string wrong = ledger.check(); !wrong.empty()) player.fail(when + ": " + wrong);
}

void expectThatTheGameGoesOn(Player& player, Ledger& ledger) {
  player.server().forgetArrivals();
  player.letPass(11 * 60);
  if (player.server().arrivals(Command::submitData).empty())
    player.fail("nothing was uploaded in 11 minutes");
  if (!player.server().arrivals(Command::login).empty()) player.fail("he was logged in once more");
  logic().nt_login();
  expectAll(player, ledger, "after a second login");
}

// Of the game, on the same phone.
void installAnew(const Story& story) {
  for (const auto& entry : std::filesystem::directory_iterator(story.dataFolder()))
    if (entry.path().filename() != "device_id.txt") std::filesystem::remove_all(entry.path());
}

void live(const Life& life) {
  Story story;
  const auto phoneAccount = [&story] { return Ledger::of(story.recall("ledger")).phoneAccount(); };
  Start start = firstStart(!life.empty() && life.front() == kNewcomer);
  for (auto deed = life.begin();; start = laterStart(phoneAccount())) {
    const auto end =
        std::find_if(deed, life.end(), [](const std::string& text) { return deedOf(text).endsRun; });
    run(story, start, [&](Player& player, Ledger& ledger) {
      if (!start.atTitle) {
        main_screen::enter(player);
        ledger.check();
        for (const auto& [account, levels] : kOtherAccounts) ledger.addAccount(account, levels);
      }
      std::for_each(deed, end, [&](const std::string& text) { act(player, ledger, text); });
      if (end != life.end()) return act(player, ledger, *end);
      troubles::end(player, ledger);
      const std::set<std::string> done(deed, end);
      for (const std::string& text : done)
        if (deedOf(text).isClaim) act(player, ledger, text);
      expectAll(player, ledger, "at once");
      expectThatTheGameGoesOn(player, ledger);
    });
    if (end == life.end()) break;
    story.away(secondsOf(argumentOf(*end)));
    deed = end + 1;
  }
  run(story, laterStart(phoneAccount()),
      [](Player& player, Ledger& ledger) { expectAll(player, ledger, "after a restart"); });
  installAnew(story);
  run(story, laterStart(phoneAccount()), [](Player& player, Ledger& ledger) {
    ledger.noteNewPhone();
    expectAll(player, ledger, "on a new installation");
  });
}

}  // namespace

std::string faultOf(const Life& life) {
  const std::string report = std::filesystem::temp_directory_path() / ("life-" + std::to_string(::getpid()));
  const std::string ending = runInChild([&] {
    ::dup2(::open(report.c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0600), STDOUT_FILENO);
    live(life);
  });
  std::ifstream file(report);
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  std::filesystem::remove(report);
  return ending.empty() ? "" : text.empty() ? "the life " + ending : text;
}

// Half of it at first, and at last each deed by itself
Life shortened(Life life) {
  for (size_t length = life.size() / 2; length > 0; length /= 2) {
    for (size_t start = 0; start < life.size();) {
      Life shorter = life;
      const auto from = shorter.begin() + static_cast<std::ptrdiff_t>(start);
      shorter.erase(from, from + static_cast<std::ptrdiff_t>(std::min(length, life.size() - start)));
      if (faultOf(shorter).empty())
        start += length;
      else
        life = shorter;
    }
  }
  return life;
}
