// Widgets, clips, scenes and touches together.
#include "engine/base/post.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/input/layer.h"
#include "engine/stage/actions.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/ui_file.h"
#include "tests/engine/together/together_fixture.h"

namespace engine {
namespace {

class ScreensTest : public TogetherTest {
 protected:
  void SetUp() override {
    TogetherTest::SetUp();
    folder.writePicture("red.png", 1, {kRed});
  }
  // A click writes the name into the notes, so a test can tell which button was hit, or that none
  // was.
  Button* button(Size size, Vec2 middle, const std::string& name) {
    Button* made = Button::create("red.png");
    made->stretch(size);
    made->setPosition(middle);
    made->setClickHandler([this, name](Widget*) { note(name); });
    return made;
  }
};

// Through every node that moves, scales, scrolls or cuts: a finger hits exactly what the eye sees.
TEST_F(ScreensTest, WhatShowsCanBeTouchedAndNothingElse) {
  Stage::get().setDesignSize({200, 300}, Fit::exact);
  Layer* dialog = Layer::create();
  dialog->setScale(0.7f, 0.9f);
  dialog->setPosition(-10, 15);
  scene->addChild(dialog);
  DrawNode* shape = DrawNode::create();
  shape->rectangle({0, 0, 1000, 1000}, {});
  ClippingNode* clip = ClippingNode::create(shape);
  clip->setPosition(20, 30);
  clip->setScale(1.2f);
  dialog->addChild(clip);
  ListView* list = ListView::create({120, 170});
  list->setPosition(70, 95);
  list->setGap(8);
  clip->addChild(list);
  // Twelve rows of 30 with gaps of 8 are 448 high in a list of 170, so most of them are out of
  // sight at any time.
  for (int i = 0; i < 12; ++i) {
    Panel* row = Panel::create({120, 30});
    row->addChild(button({90, 26}, {60, 15}, "click"));
    list->append(row);
  }
  list->jumpToPercent(35);
  frames();
  draw();
  int red = 0;
  for (int x = 1; x < 100; x += 7) {
    for (int y = 2; y < 100; y += 3) {
      const bool shows = at(x, y) == kRed;
      red += shows;
      // Aims at the middle of the pixel. Rows of the picture count up from the bottom but screen
      // points count down, hence 99.5 - y. The picture is drawn once before the loop, so no tap
      // may move the list.
      tap(Stage::get().designPoint({static_cast<float>(x) + 0.5f, 99.5f - static_cast<float>(y)}));
      ASSERT_EQ(take(), shows ? "click" : "") << x << ", " << y;
    }
  }
  // With nothing red in sight, every silent tap would agree and the loop would prove nothing.
  EXPECT_GT(red, 50);
}

TEST_F(ScreensTest, AClickChangesTheSceneAndTheNextOneHearsNothingOfIt) {
  // The button holds it as its user object, so its destructor tells when the old scene's button is
  // really gone.
  struct Witness : Counted {
    explicit Witness(ScreensTest* test) : test(test) {}
    ~Witness() override { test->note("old one gone"); }
    ScreensTest* test;
  };
  Scene* next = Scene::create();
  next->addChild(button({100, 100}, {50, 50}, "new"));
  Button* leave = button({100, 100}, {50, 50}, "");
  leave->setUserObject(Held<Witness>::adopt(new Witness(this)).get());
  // The handler holds the next scene, which has no other owner until it is put on stage.
  leave->setClickHandler([&, next = Held<Scene>(next)](Widget* sender) {
    // The old scene stays until the end of the frame, so the sender may still be used after this.
    // The action given to the new scene waits until that scene is on stage.
    Stage::get().scenes.replace(next.get());
    next->run(call([this] { note("new one runs"); }));
    sender->setTouchEnabled(false);
    note("clicked");
  });
  leave->setPressHandler([this](Widget*, TouchPhase phase) {
    if (phase == TouchPhase::cancelled) note("cancelled");
  });
  scene->addChild(leave);
  frames();

  // A double tap: the second finger is still down when the scene changes.
  for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended, TouchPhase::began}) {
    Input::get().touch(phase, 0, {50, 50});
  }
  frames();
  EXPECT_EQ(take(), "clicked, old one gone");
  EXPECT_EQ(Stage::get().scenes.onStage(), next);
  // This finger went down in the old scene. It now moves and lifts over the new button at the same
  // place, and no "new" may be noted until a fresh tap.
  touch(TouchPhase::moved, {60, 50});
  touch(TouchPhase::ended, {60, 50});
  EXPECT_EQ(take(), "new one runs");
  tap({50, 50});
  EXPECT_EQ(take(), "new");
}

// Switches its touches on each time it enters, as most layers do.
struct Dragged : Layer {
  // The layer writes through the pointer it is given, so the string must outlive it.
  static Dragged* create(std::string* heard) {
    auto* layer = createWith<Dragged>();
    layer->heard = heard;
    return layer;
  }
  void onEnter() override {
    setTouchEnabled(true);
    Layer::onEnter();
  }
  // The comma notes the touch and then returns true, which claims it. The later phases come only
  // to a layer that did so.
  bool onTouchBegan(const Touch&) override { return *heard += 'b', true; }
  void onTouchMoved(const Touch&) override { *heard += 'm'; }
  void onTouchEnded(const Touch&) override { *heard += 'e'; }
  void onTouchCancelled(const Touch&) override { *heard += 'c'; }
  std::string* heard = nullptr;
};

TEST_F(ScreensTest, ADraggedLayerKeepsItsTouchFromParentToParentButNotOffStage) {
  std::string heard;
  const Held<Dragged> layer = Dragged::create(&heard);
  const Held<Node> other = Node::create();
  scene->addChild(layer.get());
  scene->addChild(other.get());
  // Between two parents only the Held keeps the layer alive. The false leaves out the cleaning up,
  // as the layer is to go on living elsewhere.
  const auto moveTo = [&](Node* parent) {
    layer->removeFromParent(false);
    if (parent) parent->addChild(layer.get());
  };
  touch(TouchPhase::began, {1, 1});
  moveTo(other.get());
  touch(TouchPhase::moved, {2, 2});
  // Posted functions run inside a frame, so this change of parent happens there and not between
  // two calls of the test.
  post([&] { moveTo(scene); });
  touch(TouchPhase::ended, {2, 2});
  EXPECT_EQ(std::exchange(heard, {}), "bme");

  touch(TouchPhase::began, {1, 1});
  // With no new parent the layer is off stage when the finger moves, and the touch is lost without
  // a cancel. Coming back does not revive it, but a new tap is heard.
  moveTo(nullptr);
  touch(TouchPhase::moved, {2, 2});
  scene->addChild(layer.get());
  touch(TouchPhase::moved, {3, 3});
  touch(TouchPhase::ended, {3, 3});
  EXPECT_EQ(std::exchange(heard, {}), "b");
  tap({1, 1});
  EXPECT_EQ(heard, "be");
}

// Nobody ever sees a dialog whose parts have not found their place.
TEST_F(ScreensTest, ADialogStandsRightInTheFrameThatOpensIt) {
  Stage::get().setFrameSize({640, 1336});
  // The width fits one to one, so the window is 640 by 1336, 200 higher than the design.
  Stage::get().setDesignSize({640, 1136}, Fit::fixedWidth);
  folder.write("dialog.csb", R"(<ui size="640 1136" fit="window">
      <panel name="box" pos="320 1000" size="600 200" hold="top">
        <list name="list" pos="300 100" size="600 200"><panel size="600 150"/><panel name="last" size="600 150"/></list>
      </panel></ui>)");
  Held<Panel> dialog;
  const auto open = [&] {
    dialog = loadUi("dialog");
    scene->addChild(dialog.get());
  };
  Button* opener = button({100, 100}, {50, 50}, "");
  opener->setClickHandler([&](Widget*) { open(); });
  scene->addChild(opener);
  // Three moments of a frame at which a dialog may open: input, actions and timers. All of them
  // come before the layout step, so the dialog can be put right before it is drawn.
  const struct {
    const char* by;
    std::function<void()> start;
  } cases[] = {
      {"click",
       [&] {
         // Goes straight to the input, because touch() also lets frames pass and the opening would
         // no longer fall into the frames run below.
         Input::get().touch(TouchPhase::ended, 0, {50, 50});
       }},
      {"action", [&] { scene->run(call(open)); }},
      {"timer", [&] { scene->scheduleOnce("open", 0, open); }},
  };
  for (const auto& [by, start] : cases) {
    SCOPED_TRACE(by);
    // Only the click needs this finger. In the other two cases it stays down until it is cancelled
    // at the end.
    touch(TouchPhase::began, {50, 50});
    start();
    frames();
    ASSERT_TRUE(dialog);
    // The box keeps its distance from the top: 1136 - 1000 is 136, and 1336 - 136 is 1200.
    EXPECT_EQ(dialog->childByName("box")->y(), 1200);
    // The box is 200 high around 1200, so the list in it reaches up to 1300. Two rows of 150 below
    // that put the last one at 1000, partly under the list's lower edge at 1100.
    EXPECT_EQ(dialog->findByName("last")->worldBox(), (Rect{20, 1000, 600, 150}));
    touch(TouchPhase::cancelled, {50, 50});
    dialog->removeFromParent();
    dialog = nullptr;
  }
}

}  // namespace
}  // namespace engine
