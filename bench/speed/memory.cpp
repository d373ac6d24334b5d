#include <malloc.h>
#include <unistd.h>

#include <fstream>

#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/shop/shop_layer.h"
#include "bench/speed/meter.h"
#include "bench/speed/roads.h"
#include "engine/base/text_format.h"
#include "engine/java/call.h"
#include "tests/host/server/test_server.h"
#include "tests/story/levels.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"

namespace speed {
namespace {

constexpr double kMegabyte = 1 << 20;

// With the pictures, which a software driver keeps there.
double heapInUse() {
  const struct mallinfo2 heap = ::mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / kMegabyte;
}

// Of the whole process, which holds Java and the servers too. What the allocator only keeps in reserve is
// given back first.
double resident() {
  ::malloc_trim(0);
  double size = 0, pages = 0;
  std::ifstream("/proc/self/statm") >> size >> pages;
  return pages * static_cast<double>(::sysconf(_SC_PAGESIZE)) / kMegabyte;
}

void playRound(Player& player, int level) {
  player.tap(ButtonId::shop);
  player.waitFor<ShopLayer>();
  player.tap("close_0");
  player.waitUntilGone<ShopLayer>();
  main_screen::clearPopups(player);

  openStartDialog(player, level);
  tapStart(player);
  levels::waitForStart(player);
  levels::playHint(player);
  levels::win(player);
  player.waitFor<GameStateLayer>(levels::kUntilDialog);
  player.wait(3);  // the stars
  player.waitUntil("he is back on the main screen", [&player] {
    if (player.sees("btn_guanbi")) player.tapAt(Player::middleOf(player.node("btn_guanbi")));
    return player.showing<MainScene>() != nullptr;
  });
  player.wait(1);
  main_screen::clearPopups(player);

  // What only the test and the phone's stand-in keep
  engine::java::call("java/lang/System", "gc");
  player.server().forgetArrivals();
  phone::forgetCalls();
}

void reportGrowth(const std::string& what, double early, double late) {
  report(what + ", from round 5 to 50", (late / early - 1) * 100, 5, "%",
         engine::fillText("%.1f MB, then %.1f MB", {early, late}));
}

TEST(Memory, AfterFiftyRoundsOfShopLevelAndWin) {
  // The reserve at the top of another thread's arena can't be given back, and swings by 20 MB with the last
  // picture that was decoded there.
  ::mallopt(M_ARENA_MAX, 1);
  playTimed({.passed = kVeteran, .neighbours = true}, [](Player& player) {
    // The first five rounds see all that the others do.
    const auto playRounds = [&player](int count) {
      for (int round = 0; round < count; ++round) playRound(player, 11 + round % 5);
    };
    main_screen::enter(player);
    playRounds(5);
    const double earlyHeap = heapInUse(), earlyResident = resident();
    playRounds(45);
    reportGrowth("heap in use", earlyHeap, heapInUse());
    reportGrowth("resident memory", earlyResident, resident());
  });
}

}  // namespace
}  // namespace speed
