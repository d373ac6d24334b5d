/*
 * Drives touches, keys, typed text and custom events through the real stage and checks who hears
 * them and in which order. Touches, keys and text wait for the next frame; custom events run at
 * once. The fixture's touch() therefore runs a frame after each phase, while tests that need
 * several touches in one frame call Input directly. Listeners append marks to heard, and take()
 * returns and empties it, so each check sees only what is new. The stage is shared, so the fixture
 * restarts it before and after each test.
 */
#include <gtest/gtest.h>

#include "engine/input/custom_events.h"
#include "engine/input/layer.h"
#include "engine/input/text_input.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

class InputTest : public testing::Test {
 protected:
  InputTest() {
    Stage::restart();
    scene = Scene::create();
    Stage::get().scenes.run(scene.get());
    frame();
  }
  ~InputTest() override { Stage::restart(); }

  void frame() { Stage::get().frame(1 / 60.0f); }
  void touch(TouchPhase phase, Vec2 point = {}, int finger = 0) {
    Input::get().touch(phase, finger, point);
    frame();
  }
  void tap() {
    touch(TouchPhase::began);
    touch(TouchPhase::ended);
  }

  // Writes "name" and the first letter of each phase into heard.
  Held<TouchListener> listener(const std::string& name, bool claims, bool swallows) {
    auto made = Held<TouchListener>::adopt(new TouchListener);
    made->swallows = swallows;
    // The result decides the rest: after false this listener hears no later phase of the touch.
    // The name is captured by copy because the handlers outlive this call.
    made->began = [this, name, claims](const Touch&) {
      heard += name + "b ";
      return claims;
    };
    made->moved = [this, name](const Touch&) { heard += name + "m "; };
    made->ended = [this, name](const Touch&) { heard += name + "e "; };
    made->cancelled = [this, name](const Touch&) { heard += name + "c "; };
    return made;
  }
  // The parent keeps the node alive, so the bare pointer is good only while the node stays in the
  // tree or is held elsewhere.
  Node* child(Node* parent, int z = 0) {
    Node* node = Node::create();
    parent->addChild(node, z);
    return node;
  }
  std::string take() { return std::exchange(heard, {}); }

  Held<Scene> scene;
  std::string heard;
};

TEST_F(InputTest, AsksFixedPrioritiesAroundTheNodesAndTheLastDrawnFirst) {
  Node* low = child(scene.get());
  Node* high = child(scene.get(), 1);
  // A place is either a number, for a fixed priority, or a node.
  const auto add = [this](const char* name, auto place) {
    // The temporary holder ends with this statement; from then on the registration alone keeps the
    // listener alive.
    Input::get().add(listener(name, false, true).get(), place);
  };
  add("after", 1);
  add("low", low);
  add("lowChild", child(low));
  add("lowBehind", child(low, -1));
  add("high", high);
  add("-125", -125);
  add("-129", -129);
  tap();
  // Negative priorities come first in rising order, then the nodes from front to back, then the
  // positive one. A child at z 0 is drawn over its parent and one at z -1 behind it, hence
  // lowChild, low, lowBehind. All would swallow, but none claims, so the touch goes through the
  // whole list.
  EXPECT_EQ(take(), "-129b -125b highb lowChildb lowb lowBehindb afterb ");
}

TEST_F(InputTest, SwallowedTouchesReachNothingFurther) {
  auto together = Held<TouchesListener>::adopt(new TouchesListener);
  together->began = [this](const auto& touches) { heard += "all" + std::to_string(touches.size()) + " "; };
  Input::get().add(together.get(), child(scene.get(), 9));  // on top, and yet after all others

  const auto first = listener("first", true, false);
  const auto second = listener("second", true, false);
  const auto third = listener("third", true, false);
  Input::get().add(first.get(), child(scene.get(), 3));
  Input::get().add(second.get(), child(scene.get(), 2));
  Input::get().add(third.get(), child(scene.get(), 1));
  tap();
  // Claiming alone does not stop a touch: all three claim it and it still reaches the listener for
  // all touches. That one has no handler for the end, so it is silent there.
  EXPECT_EQ(take(), "firstb secondb thirdb all1 firste seconde thirde ");

  // Now second claims and swallows, so neither third nor the listener for all touches hears
  // anything.
  second->swallows = true;
  tap();
  EXPECT_EQ(take(), "firstb secondb firste seconde ");

  // Two fingers of one frame come together; only the second is free.
  Input::get().remove(first.get());
  Input::get().remove(third.get());
  // Claims finger 0 without writing to heard. That finger is swallowed and finger 1 stays free, so
  // the other listener gets one touch, not two.
  second->began = [](const Touch& touch) { return touch.finger == 0; };
  Input::get().touch(TouchPhase::began, 0, {});
  Input::get().touch(TouchPhase::began, 1, {});
  frame();
  EXPECT_EQ(take(), "all1 ");
}

TEST_F(InputTest, TheListIsTakenWhenTheFingerGoesDown) {
  const auto late = listener("late", true, true);
  Node* top = child(scene.get(), 9);
  const auto early = listener("early", true, true);
  // Replaces the handler that writes the "b", so only the end of early shows in the first tap. The
  // listener added here lies on top, yet it must wait for the second tap, which it then swallows
  // before early is asked again.
  early->began = [&](const Touch&) {
    Input::get().add(late.get(), top);
    return true;
  };
  Input::get().add(early.get(), child(scene.get()));
  tap();
  EXPECT_EQ(take(), "earlye ");
  tap();
  EXPECT_EQ(take(), "lateb latee ");
}

TEST_F(InputTest, RemovedListenersHearNoMore) {
  Node* node = child(scene.get());
  const auto claimer = listener("x", true, true);
  // Two ways to fall silent during a touch: the listener is removed, twice to show that a repeat
  // does no harm, or its node leaves the stage. The second case holds the node, which would
  // otherwise be destroyed on leaving its parent.
  const struct {
    const char* what;
    std::function<void()> drop;
    std::function<void()> restore;
  } cases[] = {
      {"removed",
       [&] {
         Input::get().remove(claimer.get());
         Input::get().remove(claimer.get());
       },
       [&] { Input::get().add(claimer.get(), node); }},
      {"off stage", [&, held = Held<Node>(node)] { node->removeFromParent(); },
       [&] { scene->addChild(node); }},
  };
  Input::get().add(claimer.get(), node);
  for (const auto& [what, drop, restore] : cases) {
    touch(TouchPhase::began);
    EXPECT_EQ(take(), "xb ") << what;
    drop();
    touch(TouchPhase::moved);
    // Coming back does not renew the claim: the end of the old touch stays unheard, and only a new
    // tap is heard.
    restore();
    touch(TouchPhase::ended);
    EXPECT_EQ(take(), "") << what;
    tap();
    EXPECT_EQ(take(), "xb xe ") << what;
  }
}

TEST_F(InputTest, HandlersMayFreeEverythingThatBelongsToThem) {
  int seen = 0;
  const auto marker = std::make_shared<int>(7);
  auto own = Held<TouchListener>::adopt(new TouchListener);
  Held<Node> node = Node::create();
  scene->addChild(node.get());
  // The handler clears itself, its listener and its node while it is still running. Its copy of
  // marker lives inside the callable, so whoever calls it must keep the callable alive until it
  // returns.
  own->began = [&, marker](const Touch&) {
    own->began = nullptr;
    Input::get().remove(own.get());
    own = nullptr;
    node->removeFromParent();
    node = nullptr;
    seen = *marker;  // what the callable captured is still there
    return true;
  };
  Input::get().add(own.get(), node.get());
  tap();
  EXPECT_EQ(seen, 7);
}

TEST_F(InputTest, ADestroyedNodeTakesItsListenersAlong) {
  const auto claimer = listener("x", true, true);
  Input::get().add(claimer.get(), child(scene.get()));
  scene->removeAllChildren();
  frame();
  // The test still holds the listener, so it outlives its registration and can be asked about it.
  EXPECT_FALSE(claimer->isRegistered());
  tap();
  EXPECT_EQ(take(), "");
}

TEST_F(InputTest, TouchesKnowWhereTheyWereAndTheBackgroundCancelsThem) {
  std::vector<Touch> seen;
  auto all = Held<TouchListener>::adopt(new TouchListener);
  // The comma stores the touch first and then claims it.
  all->began = [&](const Touch& touch) { return seen.push_back(touch), true; };
  all->moved = all->cancelled = [&](const Touch& touch) { seen.push_back(touch); };
  Node* node = child(scene.get());
  node->setPosition(100, 10);
  node->setScale(2);
  Input::get().add(all.get(), node);
  Input::get().touch(TouchPhase::began, 0, {100, 20});
  Input::get().touch(TouchPhase::moved, 0, {120, 20});
  Input::get().touch(TouchPhase::moved, 0, {140, 20});
  Input::get().cancelTouches();
  frame();
  // One frame delivers all four in order: the start, both moves without merging them, and the
  // cancel.
  ASSERT_EQ(seen.size(), 4u);
  EXPECT_EQ(seen[2].start, (Vec2{100, 20}));
  EXPECT_EQ(seen[2].previous, (Vec2{120, 20}));
  // The node stands at 100, 10 with scale 2, so 140, 20 becomes (140 - 100) / 2 = 20 and (20 - 10)
  // / 2 = 5.
  EXPECT_EQ(seen[2].pointIn(*node), (Vec2{20, 5}));
  touch(TouchPhase::ended);  // of a touch that is over
  EXPECT_EQ(seen.size(), 4u);
}

TEST_F(InputTest, FingersAndFixedListenersGoWithTheStage) {
  const auto claimer = listener("x", true, true);
  Input::get().add(claimer.get(), -1);
  touch(TouchPhase::began);
  // Left waiting on purpose, so that the restart finds an event not yet delivered.
  Input::get().touch(TouchPhase::moved, 0, {});
  Stage::restart();
  EXPECT_FALSE(claimer->isRegistered());
  Input::get().add(claimer.get(), -1);
  touch(TouchPhase::ended);
  // Only the first start was heard. The waiting move went with the old stage, and the new one
  // knows no finger that this end could belong to.
  EXPECT_EQ(take(), "xb ");
}

// Counts what a layer passes on: starts from the mode that takes touches singly, ends from the one
// that takes them all at once.
class Recorder : public Layer {
 public:
  static Recorder* create() { return createWith<Recorder>(); }
  bool onTouchBegan(const Touch&) override { return ++began, true; }
  void onTouchesEnded(const std::vector<Touch>&) override { ++ended; }
  void onKeyPressed(int code) override { keys.push_back(code); }
  int began = 0;
  int ended = 0;
  std::vector<int> keys;
};

TEST_F(InputTest, LayersSwitchTheirTouchesAndKeys) {
  Recorder* below = Recorder::create();
  Recorder* above = Recorder::create();
  scene->addChild(below);
  scene->addChild(above);
  for (Recorder* layer : {below, above}) {
    layer->setTouchEnabled(true);
    // Switching on what is already on must do no harm.
    layer->setTouchEnabled(true);
    layer->setKeysEnabled(true);
  }
  tap();
  EXPECT_EQ(above->began, 1);
  EXPECT_EQ(below->began, 0);  // swallowed

  above->setTouchEnabled(true, Layer::TouchMode::allAtOnce);
  // Single touches are handed out before those taken all at once, so below would swallow the tap
  // before above could hear it.
  below->setTouchEnabled(false);
  tap();
  // Still 1 from the first tap, as the new mode reports through onTouchesEnded instead.
  EXPECT_EQ(above->began, 1);
  EXPECT_EQ(above->ended, 1);

  Input::get().key(kKeyBack, true);
  EXPECT_TRUE(above->keys.empty());  // it waits for the frame
  frame();
  EXPECT_EQ(above->keys, std::vector{kKeyBack});
  EXPECT_EQ(below->keys, std::vector{kKeyBack});  // keys are not swallowed
  EXPECT_EQ(above->size(), (Size{640, 1136}));
}

struct Field : TextReceiver {
  bool mayDetach() override { return lets; }
  void insertText(const std::string& typed) override { text += typed; }
  // Takes off one byte, which is a whole letter only for plain ASCII, and needs a text that is not
  // empty.
  void deleteBackward() override { text.pop_back(); }
  std::string text;
  bool lets = true;
};

TEST_F(InputTest, TypedTextGoesToTheAttachedReceiver) {
  std::string keyboard;
  TextInput& input = TextInput::get();
  input.setKeyboard([&](bool open) { keyboard += open ? '+' : '-'; });
  // Nobody is attached, so this text is dropped and not kept for the next receiver.
  input.insertText("lost");
  frame();
  Field other;
  {
    Field field;
    EXPECT_TRUE(input.attach(&field));
    input.insertText("ab");
    input.deleteBackward();
    input.insertText("中");
    frame();
    EXPECT_EQ(field.text, "a中");
    field.lets = false;
    // Attaching another receiver needs the consent of the present one. It refuses, so it stays
    // attached.
    EXPECT_FALSE(input.attach(&other));
    EXPECT_FALSE(input.detach(&field));
    EXPECT_EQ(input.attached(), &field);
  }
  // The end of the block destroys field, which detaches it although it had refused to let go.
  EXPECT_EQ(input.attached(), nullptr);
  // Opened once and closed once; the refused attempts did not touch the keyboard.
  EXPECT_EQ(keyboard, "+-");
  // The callback refers to a local string, so it must go before the test returns.
  input.setKeyboard(nullptr);
}

TEST(CustomEvents, AreHeardByPriorityUntilTheirHandleIsDropped) {
  std::string heard;
  EventHandle third = 0;
  const EventHandle second = listenToEvent("a", 1, [&](const Value& data) { heard += "2" + data.asText(); });
  const EventHandle first = listenToEvent("a", -1, [&](const Value&) {
    heard += "1";
    // Drops the listener at priority 2 before its turn comes and adds a new one during the same
    // raise.
    ignoreEvent(third);
    third = listenToEvent("a", 5, [&](const Value&) { heard += "new"; });
  });
  third = listenToEvent("a", 2, [&](const Value&) { heard += "3"; });
  const EventHandle other = listenToEvent(kRendererRecreated, 0, [&](const Value&) { heard += "r"; });
  raiseEvent("a", 5);
  // "1", then "2" with the data 5. The dropped listener is already silent, and the new one is
  // first heard in the next raise.
  EXPECT_EQ(heard, "125");
  ignoreEvent(first);
  ignoreEvent(first);
  raiseEvent("a");
  EXPECT_EQ(heard, "1252new");
  raiseEvent(kRendererRecreated);
  EXPECT_EQ(heard, "1252newr");
  // These listeners write into a local string and would otherwise stay registered after it is
  // gone; first has already been dropped.
  for (const EventHandle handle : {second, third, other}) ignoreEvent(handle);
}

}  // namespace
}  // namespace engine
