/*
 * Fills the popup queue with empty dialogs and reads back the order in which they appear. Nothing
 * shows until showOneWindow is called; from then on closing one window brings the next, until the
 * queue is empty or four have been shown.
 */
#include "Classes/scene/common/pop_window_manager.h"

#include "Classes/scene/common/base_dialog.h"
#include "tests/story/story.h"

namespace {

using testing::ElementsAre;

struct Window : BaseDialog {};

PopWindowManager& queue() { return *PopWindowManager::getInstance(); }

// The order doubles as the tag, which is how closeAll can tell the windows apart.
Window* enqueue(int order) {
  Window* window = engine::createWith<Window>();
  window->popNextWindows();
  queue().addWindowToMainScene(window, static_cast<PopWindowManager::PopWindowOrder>(order), 1, order);
  return window;
}

// Closes what comes until nothing does, and gives the orders.
std::vector<int> closeAll(Player& player) {
  std::vector<int> orders;
  while (Window* window = player.showing<Window>()) {
    EXPECT_EQ(BaseDialog::dialogCounts, 1);
    orders.push_back(window->tag());
    window->closeLayer();
    player.wait(0.35f);
  }
  return orders;
}

TEST(PopupQueue, WindowsFollowEachOtherByOrderFourAtATime) {
  play([](Player& player) {
    for (const int order : {8, 3, 12, 3, 1, 4}) enqueue(order);
    player.frame(2);
    EXPECT_FALSE(player.showing<Window>());
    queue().showOneWindow();
    // The second 3 is dropped as a duplicate, and 12 has to wait because it would be the fifth.
    EXPECT_THAT(closeAll(player), ElementsAre(1, 3, 4, 8));

    enqueue(8);  // the last one shown: refused, so the count stays too
    queue().showOneWindow();
    // Window 12 still waits, but the four are used up until the queue accepts a new window.
    EXPECT_FALSE(player.showing<Window>());
    enqueue(3);
    queue().showOneWindow();
    EXPECT_THAT(closeAll(player), ElementsAre(3, 12));
  });
}

TEST(PopupQueue, ClearingFreesWhatWaitsAndLeavesWhatShows) {
  play([](Player& player) {
    enqueue(1);
    const engine::Held<Window> waiting = enqueue(2);
    queue().showOneWindow();
    player.frame();
    queue().clearWindows();
    // Only the test's own reference is left, so the queue has let go of its one.
    EXPECT_EQ(waiting->referenceCount(), 1);
    // Order 1 was the last one shown and would be refused, but clearing has made the queue forget
    // that too.
    enqueue(1);
    EXPECT_THAT(closeAll(player), ElementsAre(1, 1));
  });
}

}  // namespace
