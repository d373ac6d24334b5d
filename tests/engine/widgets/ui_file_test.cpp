/*
 * Loads small UI documents that the tests write to disk and checks the node tree and the timeline
 * that come out. Several tests hand a body to the fixture's helper, which wraps it in a root
 * element, saves it and loads it. The timeline tests save their shared markup themselves, because
 * they need the loaded scene with its timeline and not just the root. Time moves when a test calls
 * frame(), so positions, scales and end callbacks are checked at exact frame counts. Complaints
 * about a document are read back from the log text that the base fixture gathers.
 */
#include "engine/widgets/ui_file.h"

#include <typeinfo>

#include "engine/stage/actions.h"
#include "engine/widgets/action_number.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/text.h"
#include "tests/engine/widgets/widget_fixture.h"

namespace engine {
namespace {

class UiFileTest : public WidgetTest {
 protected:
  // The root argument has to be an opening ui tag, since the closing one is appended here; tests
  // pass their own to add a size or a fit. Each call overwrites a.csb.
  Panel* ui(const std::string& content, const std::string& root = "<ui>") {
    file("a.csb", root + content + "</ui>");
    return loadUi("a");
  }
};

TEST_F(UiFileTest, BuildsTheTreeOfAFile) {
  picture("x.png", 60, 40);
  picture("y.png", 60, 40);
  Panel* root = ui(R"(
      <panel name="block" pos="320 568" size="640 2272" touch="1"/>
      <button name="btn" tag="5" pos="580 900" pictures="x.png y.png" mark="1" through="1" scale="0.5 -1">
        <text name="txt" anchor="0 1" fontsize="24" text="%d a&amp;b" color="#10203040"/>
      </button>
      <list name="list" size="100 50" gap="2"><panel size="100 30"/><panel size="100 30"/></list>
      <image name="img" picture="x.png" size="10 20" visible="0" alpha="100" rot="90" z="-1"/>)",
                   R"(<ui size="640 1136">)");
  ASSERT_NE(root, nullptr);
  EXPECT_EQ(logged, "");
  EXPECT_EQ(root->size(), (Size{640, 1136}));
  EXPECT_EQ(root->anchor(), (Vec2{0, 0}));
  EXPECT_FALSE(root->isTouchEnabled());
  EXPECT_EQ(root->parent(), nullptr);

  auto* button = dynamic_cast<Button*>(root->childByTag(5));
  ASSERT_NE(button, nullptr);
  EXPECT_TRUE(button->isTouchEnabled());
  EXPECT_TRUE(button->letsThrough());
  EXPECT_EQ(button->soundMark(), 1);
  // The size comes from the normal picture, 60 by 40; the scale of 0.5 and -1 is kept apart from
  // it.
  EXPECT_EQ(button->size(), (Size{60, 40}));
  EXPECT_EQ(button->scaleY(), -1);
  auto* text = dynamic_cast<Text*>(root->childByPath("btn/txt"));
  ASSERT_NE(text, nullptr);
  // The entity is decoded, while the percent sign stays as it is: the text is not taken for a
  // format.
  EXPECT_EQ(text->text(), "%d a&b");
  EXPECT_EQ(text->textColor(), (Color{0x10, 0x20, 0x30, 0x40}));
  // Two rows of 30 and one gap of 2 make 62.
  EXPECT_EQ(dynamic_cast<ListView*>(root->childByName("list"))->innerSize().height, 62);
  Node* image = root->childByName("img");
  // A size given in the file wins over that of the picture, which is 60 by 40.
  EXPECT_EQ(image->size(), (Size{10, 20}));
  EXPECT_EQ(image->opacity(), 100);
  EXPECT_FALSE(image->isVisible());
  EXPECT_EQ(root->childByName("missing"), nullptr);
  // A second load builds a tree of its own, so changing one screen cannot change another made from
  // the same file.
  EXPECT_NE(loadUi("a"), root);
}

TEST_F(UiFileTest, BrokenFilesGiveNullAndBrokenValuesTheirDefault) {
  EXPECT_EQ(loadUi("missing"), nullptr);
  EXPECT_EQ(loadUiPanel("a"), nullptr);
  std::string deep;
  // The nesting is never closed, so the document is malformed, and it is deep enough to exhaust
  // the stack of a reader that recurses once per level.
  for (int i = 0; i < 100000; ++i) deep += "<node>";
  // The explicit length of 3 keeps the zero byte; without it the string would end before its first
  // character.
  for (const std::string& content :
       {std::string("<ui><node></ui>"), std::string("\0\xFF<", 3), std::string("<html/>"), "<ui>" + deep,
        std::string("<!DOCTYPE x [<!ENTITY a 'b'>]>")}) {
    file("b.csb", content);
    EXPECT_EQ(loadUi("b"), nullptr) << content.substr(0, 40);
    EXPECT_FALSE(loadUiScene("b.csb").timeline);
  }

  // Bad values do not stop the load. What is not finite, negative as a size, or too large for its
  // type falls back to the default, so the tag becomes kNoTag and the alpha 255.
  Panel* root =
      ui(R"(<panel name="p" pos="nan 1e99" size="-5 inf" tag="99999999999" alpha="9999" color="red"/>
                      <text fontsize="1e6" text="x"/><unknown/><node sise="1 1"/>
                      <timeline fps="0" end="-1"><track/><track kind="scale"/><section name="s" from="9"/></timeline>)");
  ASSERT_NE(root, nullptr);
  Node* panel = root->childByName("p");
  EXPECT_EQ(panel->position(), (Vec2{0, 0}));
  EXPECT_EQ(panel->size(), (Size{0, 0}));
  EXPECT_EQ(panel->tag(), Node::kNoTag);
  EXPECT_EQ(panel->opacity(), 255);
  // The message names file, line, attribute and element. The misspelt attribute stands on the
  // second line of the document because the raw string begins right after the root tag.
  EXPECT_NE(logged.find("a.csb:2: bad sise in <node>"), std::string::npos) << logged;
}

TEST_F(UiFileTest, FitsItsChildrenToTheWindowOnceOnStage) {
  Stage::get().setFrameSize({640, 1280});
  // With the width fixed at 640 in a frame of 640 by 1280 the scale is 1, so the window is 1280
  // high, 144 more than the design.
  Stage::get().setDesignSize({640, 1136}, Fit::fixedWidth);
  Panel* root = ui(R"(<node name="middle" pos="0 100"/><node name="top" pos="0 100" hold="top"/>
                      <node name="none" pos="0 100" hold="none"/><node name="moved" pos="0 100"/>)",
                   R"(<ui size="640 1136" fit="window">)");
  EXPECT_EQ(root->size(), (Size{640, 1280}));
  Node* added = Node::create();
  root->addChild(added);
  // Moved after loading but before the first frame: the later shift has to add to this position,
  // not restore the one from the file.
  root->childByName("moved")->setY(50);
  const auto y = [&](const char* name) { return root->childByName(name)->y(); };
  scene->addChild(root);
  // Joining the scene moves nothing yet; the shift comes with the next frame.
  EXPECT_EQ(y("top"), 100);
  // The second round proves that the shift is applied once. Half of the extra 144 goes to nodes
  // without a hold, 100 + 72 = 172 and 50 + 72 = 122, and the whole to "top", 100 + 144 = 244. The
  // child added by code stays at 0.
  for (int i = 0; i < 2; ++i) {
    frame();
    EXPECT_EQ(y("middle"), 172);
    EXPECT_EQ(y("top"), 244);
    EXPECT_EQ(y("none"), 100);
    EXPECT_EQ(y("moved"), 122);
    EXPECT_EQ(added->y(), 0);
  }
}

TEST_F(UiFileTest, EveryElementStandsWithoutAnyAttributeAndCanBeCloned) {
  Panel* root =
      ui("<node/><panel/><image/><button/><check/><text/><digits/><fonttext/><bar/><list/><scroll/><field/"
         "><particles/>");
  ASSERT_NE(root, nullptr);
  EXPECT_EQ(root->childCount(), 13);
  Widget* copy = root->clone();
  EXPECT_EQ(copy->childCount(), 12);  // particles are no widget
  // Pairing by index works because the particles, which the copy lacks, come last in the document.
  const auto originals = root->children(), copies = copy->children();
  for (size_t i = 0; i < copies.size(); ++i) {
    // References to the nodes make typeid report the dynamic type, so a clone that fell back to a
    // base class would be noticed.
    const Node &one = *originals[i], &other = *copies[i];
    EXPECT_EQ(typeid(one), typeid(other));
  }
  scene->addChild(root);
  frame(2);
}

TEST_F(UiFileTest, WhatIdlesKeepsMovingAndDoesNotDrift) {
  Panel* root = ui(R"(<node name="bob" pos="0 100" idle="bob"/><node name="pulse" scale=".5" idle="pulse"/>
                      <node idle="dance"/>)");
  // An unknown idle is logged and the rest of the tree still loads.
  EXPECT_NE(logged.find("bad idle dance"), std::string::npos) << logged;
  scene->addChild(root);
  frame(72);
  EXPECT_NEAR(root->childByName("bob")->y(), 108, 0.1);
  frame(5040 - 72);  // whole rounds of both
  // After 5040 frames in total a motion that added up rounding errors would stand beside its
  // starting point.
  EXPECT_NEAR(root->childByName("bob")->y(), 100, 0.1);
  EXPECT_NEAR(root->childByName("pulse")->scaleY(), 0.5, 0.002);
}

// The keys of the scale track are out of order on purpose, and no node in the file carries number
// 8, so that track has nothing to act on until a test lends the number out.
constexpr const char* kBounce = R"(
    <node name="fruit" action="7" custom="squash"/>
    <timeline fps="60" end="30">
      <section name="loop" from="10" to="20"/>
      <track action="7" kind="position"><key frame="0" v="5 5"/></track>
      <track action="7" kind="scale"><key frame="10" v="1 0.5"/><key frame="0" v="1"/><key frame="30" v="1"/></track>
      <track action="8" kind="visible"><key frame="0" v="1"/><key frame="15" v="0"/></track>
    </timeline>)";

TEST_F(UiFileTest, ATimelinePlaysOnAnyNodeThatIsLentTheNumber) {
  file("res.csb", std::string("<ui>") + kBounce + "</ui>");
  const UiScene loaded = loadUiScene("res.csb");
  ASSERT_EQ(loaded.timeline->tracks().size(), 3u);
  EXPECT_EQ(loaded.timeline->tracks()[0].kind, TrackKind::position);
  // The position track also has number 7 and would move the piece, which has to stay at 90, 90. It
  // must go before the copy is made, as the copy is what runs.
  loaded.timeline->removeTrack(0);

  const auto* number = loaded.root->childByName("fruit")->component<ActionNumber>();
  ASSERT_NE(number, nullptr);
  Node* piece = Node::create();
  piece->setPosition(90, 90);
  // Tracks find their nodes by this number, so a node made in code can stand in for "fruit".
  ActionNumber::lend(*piece, number->number, number->custom);
  scene->addChild(piece);
  auto* bounce = static_cast<Timeline*>(loaded.timeline->copy());
  int ends = 0;
  bounce->setEndHandler([&] { ++ends; });
  piece->run(bounce);
  frame(5);
  // Frame 5 is halfway between the keys at 0 and 10: 1 - 0.5 * 5 / 10 = 0.75.
  EXPECT_FLOAT_EQ(piece->scaleY(), 0.75f);
  frame(5);
  EXPECT_FLOAT_EQ(piece->scaleY(), 0.5f);
  EXPECT_EQ(ends, 0);
  frame(20);
  EXPECT_EQ(piece->scaleY(), 1);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(piece->runningActions(), 0);
  EXPECT_EQ(piece->position(), (Vec2{90, 90}));
}

TEST_F(UiFileTest, ATimelineLoopsChangesSpeedAndItsEndMayStartAnotherSection) {
  file("res.csb", std::string("<ui>") + kBounce + "</ui>");
  const UiScene loaded = loadUiScene("res.csb");
  Node* blinking = Node::create();
  ActionNumber::lend(*blinking, 8);
  loaded.root->addChild(blinking);
  scene->addChild(loaded.root.get());
  Timeline* timeline = loaded.timeline.get();
  int ends = 0;
  // The handler starts a section from within the end of the run, so the timeline must not count as
  // finished afterwards.
  timeline->setEndHandler([&] {
    if (++ends == 1) timeline->playSection("loop", true);
  });
  timeline->setSpeed(2);
  loaded.root->run(timeline);
  // Eight frames at speed 2 reach frame 16, past the key at 15 that hides the node.
  frame(8);
  EXPECT_FALSE(blinking->isVisible());
  frame(7);  // 30 frames at double speed
  EXPECT_EQ(ends, 1);
  frame(2);
  // The section began at 10, and two frames at double speed add 4. That is before 15 again, so the
  // node shows.
  EXPECT_EQ(timeline->frame(), 14);
  EXPECT_TRUE(blinking->isVisible());
  frame(13);  // 10 frames of the section take 5
  // With the two frames before, 15 have passed in the section, which makes three rounds of 5 and
  // three ends on top of the first.
  EXPECT_EQ(ends, 4);
  EXPECT_FALSE(timeline->playSection("unknown", false));
  loaded.root->stopAllActions();
  frame(20);
  EXPECT_EQ(ends, 4);
}

TEST_F(UiFileTest, WithoutAFileATimelineEndsAtOnceAndStillCallsBack) {
  EXPECT_FALSE(loadUiScene("missing.csb").timeline);
  Node* piece = Node::create();
  scene->addChild(piece);
  Timeline* nothing = Timeline::create();
  // Asked to loop, an empty timeline still has to end, or the sequence below would never reach its
  // next step.
  nothing->play(0, true);
  std::string order;
  nothing->setEndHandler([&] { order += "end "; });
  piece->run(sequence({nothing, call([&] { order += "next"; })}));
  frame();
  EXPECT_EQ(order, "end next");
}

}  // namespace
}  // namespace engine
