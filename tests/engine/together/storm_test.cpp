// A screen full of everything that calls back, and callbacks that take it apart, by chance. The
// sanitizers must stay silent, and afterwards the stage must still take a tap.
#include <random>

#include "engine/base/log.h"
#include "engine/draw/particles.h"
#include "engine/input/layer.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/menu.h"
#include "engine/widgets/table_view.h"
#include "engine/widgets/text_field.h"
#include "tests/engine/together/together_fixture.h"

namespace engine {
namespace {

// The fixture is also the source of its tables, so counting cells or touching one calls back into
// strike() while the table is in the middle of its own work.
class ScreenStorm : public TogetherTest, public TableSource {
 public:
  void SetUp() override {
    TogetherTest::SetUp();
    setLogLevel(LogLevel::silent);
    setFileSource(looseFiles("tests/fixtures/skeleton/", {"tests/fixtures/skeleton/"}));
    data = SkeletonData::load("puppet.json", SkeletonAtlas::load("puppet.atlas"));
    ASSERT_TRUE(data);
  }
  void TearDown() override {
    // Without budget strike() returns at once, so callbacks that fire while the stage is taken
    // down change nothing. The pool is emptied while the fixture that those callbacks point to is
    // still whole.
    budget = 0;
    TogetherTest::TearDown();
    nodes.clear();
    drainAutoreleased();
    setLogLevel(LogLevel::debug);
  }

  // The comma runs strike() before 12 is returned, so the table may be moved, emptied or replaced
  // while it waits for its count.
  int cellCount(TableView*) override { return strike(), 12; }
  Size cellSize(TableView*, int) override { return {60, 15}; }
  TableCell* cellAt(TableView* table, int) override {
    TableCell* cell = table->spareCell();
    if (!cell) cell = TableCell::create();
    if (!cell->childCount()) cell->addChild(listening(Button::create("puppet.png")));
    return cell;
  }
  void cellTouched(TableView*, TableCell*) override { strike(); }

  // Gives 0 to count - 1, so chance(3) is 0, 1 or 2. The count must be at least 1, else the range
  // is upside down.
  int chance(int count) { return std::uniform_int_distribution<int>(0, count - 1)(random); }
  Vec2 anyPoint() { return {static_cast<float>(chance(100)), static_cast<float>(chance(100))}; }
  // Hands out the slot itself, which lets strike() put another node into it. The pool must not be
  // empty.
  Held<Node>& anyNode() { return nodes[static_cast<size_t>(chance(static_cast<int>(nodes.size())))]; }

  template <class W>
  W* listening(W* widget) {
    widget->setTouchEnabled(true);
    widget->setLetsThrough(chance(3) == 0);
    widget->setClickHandler([this](Widget*) { strike(); });
    widget->setPressHandler([this](Widget*, TouchPhase) { strike(); });
    return widget;
  }
  // The first child gets the callbacks too. Without children the loop meets the node twice and
  // merely sets them again.
  Held<Node> freshNode() {
    const Held<Node> node = anyKind();
    for (Node* each : {node.get(), node->childCount() ? node->children().front().get() : node.get()}) {
      each->setEnterCallback([this] { strike(); });
      each->setExitCallback([this] { strike(); });
    }
    return node;
  }
  Held<Node> anyKind() {
    switch (chance(8)) {
      case 0: {
        ListView* list = ListView::create({60, 60});
        for (int i = 0; i < 5; ++i) list->append(listening(Panel::create({60, 20})));
        return listening(list);
      }
      case 1:
        return listening(TableView::create(this, {60, 60}));
      case 2: {
        Skeleton* puppet = Skeleton::create(data.get());
        puppet->setStartListener([this](int) { strike(); });
        puppet->setEventListener([this](int, const Skeleton::Event&) { strike(); });
        puppet->setCompleteListener([this](int, int) { strike(); });
        puppet->setEndListener([this](int) { strike(); });
        puppet->setSpeed(10);
        puppet->play(0, "talk", chance(2) == 0);
        return puppet;
      }
      case 3: {
        Layer* layer = Layer::create();
        layer->setTouchEnabled(true, chance(2) ? Layer::TouchMode::oneByOne : Layer::TouchMode::allAtOnce);
        return layer;
      }
      case 4:
        return Menu::create({MenuItem::create(Panel::create({50, 50}), Panel::create({50, 50}), nullptr,
                                              [this](MenuItem*) { strike(); })});
      case 5: {
        Particles* sparks = Particles::create({{"max", 9}, {"rate", 60}, {"duration", 0.1}, {"life", 0.1}});
        sparks->setRemoveWhenFinished(true);
        return sparks;
      }
      case 6: {
        TextField* field = TextField::create("name");
        field->setSize({50, 30});
        field->setChangeHandler([this](TextField*, TextField::Change) { strike(); });
        return field;
      }
      default:
        return listening(Button::create("puppet.png"));
    }
  }

  // Does one random thing to random nodes. Many of these acts fire callbacks that lead back here,
  // so the budget is taken before the act: it limits nesting and ends loops in which callbacks set
  // each other off.
  void strike() {
    if (budget <= 0 || nodes.empty()) return;
    --budget;
    // These are copies and not references to the slots: a nested strike may overwrite a slot, and
    // both nodes must live until this act is over.
    const Held<Node> node = anyNode(), other = anyNode();
    auto* widget = dynamic_cast<Widget*>(node.get());
    auto* puppet = dynamic_cast<Skeleton*>(node.get());
    auto* list = dynamic_cast<ListView*>(node.get());
    auto* table = dynamic_cast<TableView*>(node.get());
    switch (chance(15)) {
      case 0:
      case 1:
        node->setPosition(anyPoint());
        return scene->addChild(node.get(), chance(3));
      case 2:
        // Both were drawn independently, so they may be the same node, or other may lie below
        // node. addChild has to bear that.
        return other->addChild(node.get());
      case 3:
        return node->removeFromParent(chance(2) == 0);
      case 4:
        return node->removeAllChildren();
      case 5:
        // The right side of an assignment is evaluated first, so the slot is picked after the new
        // node is ready.
        return void(anyNode() = freshNode());
      case 6:
        return widget ? widget->setTouchEnabled(chance(3) > 0) : node->setVisible(chance(3) > 0);
      case 7:
        return widget ? widget->setEnabled(chance(3) > 0) : node->setScale(1);
      case 8:
        if (puppet) puppet->play(chance(3), chance(2) ? "jump" : "talk", chance(2) == 0);
        if (list) list->append(listening(Panel::create({60, 20})));
        if (table) table->reload();
        return;
      case 9:
        if (puppet) chance(2) ? puppet->pauseTracks() : puppet->resumeTracks();
        if (puppet) puppet->queue(chance(3), "jump", chance(2) == 0, static_cast<float>(chance(2)) / 20);
        if (list) list->jumpToPercent(static_cast<float>(chance(100)));
        return;
      case 10:
        if (widget) node->setUserObject(widget->clone());
        return;
      case 11:
        return TextInput::get().insertText(chance(2) ? "a" : "\n");
      case 12:
        // A frame lasts 1/60 second, about 0.017, so the wait cannot end in the first one. The
        // strike then comes from inside a running action and draws on the budget of the round it
        // happens in.
        return void(node->run(sequence({wait(0.02f), call([this] { strike(); }), removeSelf()})));
      case 13: {
        Scenes& scenes = Stage::get().scenes;
        // Pops only while a scene lies above the root, so the root stays.
        return scenes.depth() > 1 ? scenes.pop() : scenes.push(Scene::create());
      }
      default:
        // Phases come in no sensible order, and finger 0 is also the one that the test moves, so a
        // touch may end or move without having begun.
        return Input::get().touch(static_cast<TouchPhase>(chance(4)), chance(2), anyPoint());
    }
  }

  std::mt19937 random;
  std::vector<Held<Node>> nodes;
  // Members are destroyed in reverse order, so this would go before the nodes. TearDown() empties
  // the pool earlier, and no puppet in it outlives the data it was created from.
  Held<SkeletonData> data;
  int budget = 0;
  Vec2 finger;
};

TEST_F(ScreenStorm, TheScreenStaysUsable) {
  for (unsigned seed = 0; seed < 40; ++seed) {
    SCOPED_TRACE(seed);
    // The draws depend on the seed that the trace names, and not on how many numbers the seeds
    // before it used up.
    random.seed(seed);
    // The budget is still 0 here, so callbacks that fire while the pool is filled do nothing.
    for (int i = 0; i < 12; ++i) nodes.push_back(freshNode());
    for (int i = 0; i < 100; ++i) {
      // Four strikes are made directly. What they leave of the 40 is for callbacks during the
      // touch, the frame and the drawing.
      budget = 40;
      for (int strikes = 0; strikes < 4; ++strikes) strike();
      // Mostly taps, now and then a drag.
      if (i % 3 == 0 || chance(6) == 0) finger = anyPoint();
      Input::get().touch(static_cast<TouchPhase>(i % 3), 0, finger);
      frames();
      if (i % 20 == 0) draw();
    }
    // From here on callbacks are harmless, and the clearing runs undisturbed.
    budget = 0;
    scene->removeAllChildren();
    nodes.clear();
    // The storm may have left other scenes on top, and the panel goes into the fixture's scene,
    // which must be the one that shows to get the tap.
    Stage::get().scenes.popToRoot();
    // The last round, i = 99, begins a new touch with finger 0. It is cancelled so that the tap
    // starts afresh.
    touch(TouchPhase::cancelled, {});
    bool clicked = false;
    Panel* panel = Panel::create({100, 100});
    panel->setTouchEnabled(true);
    panel->setClickHandler([&](Widget*) { clicked = true; });
    scene->addChild(panel);
    tap({10, 10});
    ASSERT_TRUE(clicked);
    // The panel's handler refers to clicked, which ends with this pass of the loop.
    scene->removeAllChildren();
  }
}

}  // namespace
}  // namespace engine
