/*
 * Tests the tutorial from both ends: the order and saving of its steps, and the overlay that shows
 * a step and decides which touches pass. Small sequences and looks are written to files and loaded
 * the way the game loads its own. Most tests about looks go through start, which puts step 1 back
 * to its beginning, and then compare the running step with the taps that arrived on a panel below.
 * The last two tests use the files that the game itself brings along.
 */
#include <tinyxml2.h>

#include "Classes/scene/tutorial/ft_base_node.h"
#include "Classes/scene/tutorial/ft_layer.h"
#include "Classes/scene/tutorial/ftui_manager.h"
#include "Classes/scene/tutorial/tutorial_hooks.h"
#include "engine/files/file_source.h"
#include "engine/files/key_value_store.h"
#include "engine/skeleton/skeleton.h"
#include "framework/names/child_tags.h"
#include "framework/qm_user_default.h"
#include "framework/scene_manager.h"
#include "tests/story/prepared_save.h"
#include "tests/story/story.h"

namespace {

using engine::Vec2;
using testing::ElementsAre;

// The note in the first sequence is no step and must be passed over. The group of step 12 matters
// after a restart: its sequence then goes on with 13, while the first begins again with 1.
constexpr char kSequences[] = R"(<all>
  <root id="70"><ftueData id="1"/><note/><ftueData id="2"/><ftueData id="3"/></root>
  <other id="80"><ftueData id="11"/><ftueData id="12" group="-1"/><ftueData id="13"/></other>
</all>)";
constexpr char kSpeech[] = R"(
  <Dialog file="ui/xszy/bubble.png" x="320" y="330" w="590" h="190" posy_flag="2"/>
  <Image file="ui/xszy/guide_point.png" x="112" y="372" posy_flag="2"/>
  <Text text="把三个一样的水果排成一行，就能收下它们。" text2="Line up three fruits of a kind to collect them."/>)";

FTUEManager& tutorial() { return *FTUEManager::getInstance(); }
// Gives 0 while no step is running, so no step in these tests may have that id.
int runningStep() { return tutorial().isDoingFTUE() ? tutorial().currentStep()->id : 0; }

// Writing under the same name again replaces the earlier file, so each test loads just what it has
// written.
std::string written(const std::string& name, const std::string& text) {
  const std::string path = engine::files().writableFolder() + name;
  engine::writeFile(path, text);
  return path;
}

void loadSequences(const std::string& xml = kSequences) { tutorial().load({written("steps.xml", xml)}); }

// Starts step 1 with these looks, as if for the first time.
void start(Player& player, const std::string& looks) {
  // The order matters. Finishing what still runs also records progress, so the key is put back to
  // step 1 only afterwards, and the sequences are loaded after that. The game's looks are read
  // before the test's own, which then hold for the same ids. A failed assertion leaves only this
  // function and not the test that called it.
  tutorial().finishFTUE(true);
  QMUserDefault::getInstance()->setIntegerForKey("FTUE_KEY_70", 1);
  loadSequences();
  FTUIManager::getInstance()->parse();
  ASSERT_EQ(FTUIManager::getInstance()->parseFile(written("looks.xml", "<all>" + looks + "</all>")), 0);
  ASSERT_TRUE(tutorial().showFTUE(1));
  player.frame(2);
}

// The attributes stand in single quotes here, so a child or attribute passed in can use them as
// well.
std::string look(const std::string& attributes, const std::string& children, int id = 1) {
  return "<UI id='" + std::to_string(id) + "' alph='160' " + attributes + ">" + children + "</UI>";
}

// The screen below: it counts the taps that get through.
std::shared_ptr<int> countTaps(Player& player) {
  // The click handler holds its own share of the counter, so it stays valid whether the test or
  // the panel goes first.
  const auto taps = std::make_shared<int>();
  engine::Panel* screen = engine::Panel::create(windowSize());
  screen->setAnchor({0, 0});
  screen->setTouchEnabled(true);
  screen->setClickHandler([taps](engine::Widget*) { ++*taps; });
  player.scene()->addChild(screen);
  return taps;
}

// The finger is looked for first, because its node is cast to a skeleton without a check.
std::string fingerPlays(Player& player, int track = 0) {
  return player.sees("finger")
             ? static_cast<engine::Skeleton*>(player.node("finger"))->currentAnimation(track)
             : "none";
}

engine::Label* speechLabel(Player& player) {
  return static_cast<engine::Label*>(player.showing<DialogNode>()->findByTag(1));
}

// --- Progress

TEST(Tutorial, StepsRunInTheirOrderAndOnlyOnce) {
  play({.edition = Edition::english}, [](Player&) {
    loadSequences();
    // Step 2 has to wait for step 1, although its id is known.
    EXPECT_FALSE(tutorial().showFTUE(2));
    EXPECT_FALSE(tutorial().willDoFTUE({0, 1}));
    EXPECT_TRUE(tutorial().willDoFTUE({99, 2, 11, 0}));

    std::vector<int> heard;
    // Of these three, step 2 isn't due yet, so step 1 is the first that can start.
    EXPECT_TRUE(tutorial().showFTUE(
        [&](const FTUEData* step) {
          heard = {step->id, runningStep()};
        },
        {2, 1, 11}));
    EXPECT_TRUE(tutorial().canHandle({5, 1}));
    EXPECT_FALSE(tutorial().canHandle({5}));
    // Names a step that isn't running, so step 1 goes on undisturbed.
    tutorial().finishFTUE(2, false, false);
    EXPECT_EQ(runningStep(), 1);
    tutorial().finishFTUE(false);
    // The listener is called when step 1 has already ended and step 2 hasn't begun, hence the 0.
    // It belongs to that one step: the steps that follow leave these numbers unchanged.
    EXPECT_THAT(heard, ElementsAre(1, 0));
    EXPECT_EQ(runningStep(), 2);
    tutorial().finishFTUE(false);
    tutorial().finishFTUE(3, true, false);
    EXPECT_THAT(heard, ElementsAre(1, 0));
    EXPECT_EQ(runningStep(), 0);
    EXPECT_FALSE(tutorial().canHandle({}));
    // Marks the whole sequence as complete, whatever its index, so none of its steps can start
    // again.
    tutorial().setCurrentGroupIndex(0, 70, true);
    EXPECT_FALSE(tutorial().willDoFTUE({1, 2, 3}));

    // A sequence that is marked complete in its middle goes no further.
    tutorial().showFTUE(11);
    tutorial().resetAllLocalProgress();
    tutorial().finishFTUE(false);
    EXPECT_EQ(runningStep(), 0);
  });
}

TEST(Tutorial, ARestartBeginsASequenceAnewOrGoesOnAsItsGroupSays) {
  const Start start{.edition = Edition::english};
  Story story;
  story.play(start, [](Player& player) {
    loadSequences();
    // Both sequences are left after two finished steps, each with its third one running.
    for (const int first : {1, 11}) {
      tutorial().showFTUE(first);
      tutorial().finishFTUE(false);
      tutorial().finishFTUE(false);
    }
    player.kill();
  });
  story.play(start, [](Player& player) {
    loadSequences();
    // The first sequence has gone back to its start, so 2 and 3 aren't due. The other has kept its
    // two steps and offers only 13.
    EXPECT_FALSE(tutorial().willDoFTUE({2, 3, 11, 12}));
    EXPECT_TRUE(tutorial().willDoFTUE(13));
    EXPECT_TRUE(tutorial().showFTUE(1));
    // With true the whole sequence is finished and not just step 1. No second step follows, and
    // after the next restart none of its three steps is due.
    tutorial().finishFTUE(true);
    EXPECT_EQ(runningStep(), 0);
    player.kill();
  });
  story.play(start, [](Player&) {
    loadSequences();
    EXPECT_FALSE(tutorial().willDoFTUE({1, 2, 3}));
    EXPECT_TRUE(tutorial().willDoFTUE(13));
  });
}

TEST(Tutorial, OldSavesRepeatedIdsAndBrokenFiles) {
  play({.edition = Edition::english}, [](Player&) {
    // An old save holds a plain number under this key: 12 was the last step done, so 13 is the
    // next.
    engine::settings().setInteger("FTUE_KEY_80", 12);
    loadSequences();
    EXPECT_TRUE(tutorial().willDoFTUE(13));

    // Step 22 follows a step that belongs to another sequence.
    loadSequences(R"(<all><root id="90"><ftueData id="21"/></root>
                          <root id="91"><ftueData id="21"/><ftueData id="22"/></root></all>)");
    // Step 21 occurs in both sequences. Finishing it has to count for the second one too, or step
    // 22 could never start.
    EXPECT_FALSE(tutorial().willDoFTUE(22));
    tutorial().showFTUE(21);
    tutorial().finishFTUE(false);
    EXPECT_TRUE(tutorial().willDoFTUE(22));

    // The outer element is never closed, so nothing is taken from this file, not even the step
    // that can be read.
    loadSequences("<all><root id='70'><ftueData id='1'/>");
    EXPECT_FALSE(tutorial().showFTUE(1));
    EXPECT_EQ(FTUIManager::getInstance()->parseFile("missing.xml"), -1);
  });
}

// --- Looks

TEST(Tutorial, PositionsFitTheWindowAndCellsInheritTheirPlace) {
  play([](Player& player) {
    tinyxml2::XMLDocument document;
    document.Parse(R"(<UI id="7" delay="0.5">
      <Image x="100" y="568" b_x="80" posx_flag="1" posy_flag="1" text="甲" text2="A"/>
      <Image x="100" y="568" posx_flag="32" posy_flag="2"/>
      <Image x="100" y="284" posx_flag="7" posy_flag="3"/>
      <TouchMap><a ix="2" iy="3" touchEnable="1"/><b iy="4"/></TouchMap>
      <TouchMap><a iy="1"/></TouchMap>
    </UI>)");
    FTUIData step;
    step.init(document.RootElement());
    std::vector<Vec2> places;
    for (const FTWidgetData& widget : step.widgets) places.push_back({widget.x, widget.y});
    // Heights are laid out for 1136, and the first two rules give a widget all or half of what the
    // window has beyond that. The third gives a share by height: 284 is a quarter of 1136. In a
    // window 1386 high the places are 818, 693 and 346.5.
    const float excess = windowSize().height - 1136;
    EXPECT_THAT(places, ElementsAre(Vec2{540, 568 + excess}, Vec2{364, 568 + excess / 2},
                                    Vec2{100, 284 + excess / 4}));
    // The text follows the edition, with text2 for English.
    EXPECT_EQ(step.widgets[0].text, player.isEnglish() ? "A" : "甲");
    using Cell = FTUIData::Cell;
    // A cell without an ix or iy takes it from the cell before, so the second one becomes 2, 4.
    // Whether it can be touched isn't passed on, and a new map starts again from 0.
    EXPECT_THAT(step.touchMap, ElementsAre(Cell{1, {2, 3}}, Cell{0, {2, 4}}, Cell{0, {0, 1}}));
  });
}

TEST(Tutorial, EachTouchRuleDecidesWhatEndsTheStepAndWhatGetsThrough) {
  play({.edition = Edition::english}, [](Player& player) {
    constexpr char kBox[] = "<TouchArea x='320' y='500' w='200' h='100' touchEnable='1'/>";
    constexpr char kCircle[] = "<Image x='320' y='500' r='60' touchEnable='1'/>";
    // This hole is only lit up. It has no touchEnable, and the rules treat it differently from the
    // two above.
    constexpr char kOnlyLit[] = "<TouchArea x='320' y='500' w='200' h='100'/>";
    const struct {
      int flag;
      const char* hole;
      Vec2 point;
      // The step is compared twice, because one rule ends it as soon as the finger comes down and
      // another only when it is lifted.
      int stepWhileDown, stepAfter, tapsBelow;
    } cases[] = {
        {0, kBox, {300, 900}, 2, 2, 1},     {1, kBox, {400, 540}, 1, 2, 0},
        {1, kBox, {300, 900}, 1, 1, 0},     {1, kCircle, {360, 540}, 1, 2, 0},
        {1, kCircle, {370, 550}, 1, 1, 0},  {1, kOnlyLit, {300, 900}, 1, 2, 0},
        {2, kBox, {400, 540}, 1, 1, 1},     {2, kBox, {300, 900}, 1, 1, 0},
        {2, kOnlyLit, {320, 500}, 1, 1, 0},
    };
    const auto taps = countTaps(player);
    for (const auto& c : cases) {
      SCOPED_TRACE(testing::Message() << c.flag << c.hole << c.point.x);
      *taps = 0;
      // The second step would end at any touch: the one that brought it up must not count.
      start(player,
            look("touchFlag='" + std::to_string(c.flag) + "'", c.hole) + look("touchFlag='0'", kBox, 2));
      player.press(c.point);
      EXPECT_EQ(runningStep(), c.stepWhileDown);
      player.lift();
      EXPECT_EQ(runningStep(), c.stepAfter);
      EXPECT_EQ(*taps, c.tapsBelow);
      // The overlay has to change together with the step, and not stay with the look of the one
      // before.
      EXPECT_EQ(FTUIManager::getInstance()->getCurrentFTLayer()->step().id, c.stepAfter);
    }
  });
}

TEST(Tutorial, AHiddenStepSwallowsTouchesUntilItIsOperable) {
  play({.edition = Edition::english}, [](Player& player) {
    const auto taps = countTaps(player);
    // The two delays differ: the step can be operated after 0.5 seconds but is seen only after
    // 1.5.
    start(player, look("touchFlag='0' delay='1.5' delay2='0.5'", "<Image/>"));
    player.tapAt({75, 120});  // where the skip button will be
    EXPECT_EQ(runningStep(), 1);
    EXPECT_EQ(*taps, 0);
    player.wait(0.5f);
    EXPECT_FALSE(player.showing<FTLayer>());
    // The step is still invisible but already operable, so this touch ends it and also reaches the
    // screen below.
    player.tapAt({300, 300});
    EXPECT_EQ(runningStep(), 2);
    EXPECT_EQ(*taps, 1);
  });
}

TEST(Tutorial, ASpeechIsTypedAndTheFirstTapOnlyCompletesIt) {
  play([](Player& player) {
    start(player, look("", kSpeech) + look("", kSpeech, 2));
    player.wait(0.4f);
    // In the same time ten letters of English or five Chinese characters are typed.
    EXPECT_EQ(speechLabel(player)->text(), player.isEnglish() ? "Line up th" : "把三个一样");
    player.tapAt({300, 900});
    EXPECT_TRUE(player.reads(player.isEnglish() ? "collect them." : "收下它们。"));
    EXPECT_TRUE(player.sees("tap_to_go_on"));
    EXPECT_EQ(runningStep(), 1);
    player.tapAt({300, 900});
    EXPECT_EQ(runningStep(), 2);

    // Skipping leaves no step running at all, where a tap would have led on to the next.
    player.tap("btn_skip");
    EXPECT_EQ(runningStep(), 0);
    EXPECT_FALSE(player.showing<FTLayer>());
  });
}

TEST(Tutorial, TheFingerShowsWhatToDoInAHole) {
  play([](Player& player) {
    const std::string box = "<TouchArea file='ui/xszy/frame.png' scale9='1' x='320' y='760' w='200' h='100' ";
    // The finger taps in a box and presses in one that asks for a long click. For circles it is
    // the other way round: 1 means pressing and 3 a tap. With two holes there is no single place
    // to point at, so no finger is shown, and neither is it for a box with 3.
    const std::pair<std::string, const char*> cases[] = {
        {box + "touchEnable='1'/>", "dian"},
        {box + "touchEnable='1' longClicked='1'/>", "ya_start"},
        {box + "touchEnable='1'/><Image r='50' touchEnable='1'/>", "none"},
        {box + "touchEnable='2'/>", "dian"},
        {box + "touchEnable='3'/>", "none"},
        {"<Image x='320' y='760' r='70' touchEnable='3'/>", "dian"},
        {"<Image x='320' y='760' r='70' touchEnable='1'/>", "ya_start"},
    };
    for (const auto& [holes, animation] : cases) {
      start(player, look("", kSpeech + holes));
      EXPECT_EQ(fingerPlays(player), animation) << holes;
    }
    player.wait(2);
    // The last case is still running. After the press has begun, its loop plays on the second
    // track.
    EXPECT_EQ(fingerPlays(player, 1), "ya_Loop");
    // The player has to use the hole here, so there is no hint to tap anywhere.
    EXPECT_FALSE(player.sees("tap_to_go_on"));
    player.picture("tutorial_hold");

    start(player, look("", kSpeech + cases[0].first + "<Image file='ui/xszy/arrow.png' x='320' y='880'/>"));
    player.wait(2.7f);
    player.picture("tutorial_tap");
  });
}

TEST(Tutorial, InALevelOnlyTheMovableCellsLetTouchesThrough) {
  play({.edition = Edition::english}, [](Player& player) {
    // Cells are only looked up in a level, so the scene has to be of that kind and hold a play
    // layer. An empty node is enough for it, because the hook below supplies the places.
    SceneManager::getInstance()->replaceScene(createMeadow(), kSceneLevel);
    player.frame();
    player.scene()->addChild(engine::Node::create(), 0, ChildTag::playLayer);
    tutorialHooks().cellSquare = [](engine::Node&, Vec2 cell) {
      // Cell 2, 2 begins at 240, 640 and is 70 wide, so its middle is 275, 675, where the finger
      // is expected in each case.
      return engine::Rect{100 + 70 * cell.x, 500 + 70 * cell.y, 70, 70};
    };
    const auto taps = countTaps(player);
    // The second cell names only one coordinate and takes the other from cell 2, 2. With ix 1 it
    // therefore lies to the left, and the finger swipes that way. Without a second cell it only
    // taps.
    const std::pair<std::string, const char*> cases[] = {{"", "dian"},
                                                         {"ix='1'", "yi_zuo"},
                                                         {"iy='3'", "yi_shang"},
                                                         {"iy='1'", "yi_xia"},
                                                         {"ix='3'", "yi_you"}};
    for (const auto& [second, animation] : cases) {
      start(player, look("touchFlag='2'", "<TouchMap><c ix='0' iy='0'/><c ix='2' iy='2' touchEnable='1'/>" +
                                              (second.empty() ? "" : "<c touchEnable='1' " + second + "/>") +
                                              "</TouchMap>"));
      EXPECT_EQ(fingerPlays(player), animation);
      EXPECT_THAT(player.all("finger"), testing::SizeIs(1));
      EXPECT_EQ(player.node("finger")->position(), (Vec2{275, 675}));
    }
    // The middle of cell 0, 0, which is part of the map but can't be touched. The tap after it
    // hits cell 3, 2, the movable neighbour from the last case.
    player.tapAt({135, 535});
    EXPECT_EQ(*taps, 0);
    player.tapAt({345, 675});
    EXPECT_EQ(*taps, 1);
  });
}

TEST(Tutorial, TheTeachingPagePlaysItsFilmFromEitherFile) {
  play([](Player& player) {
    // The two films are in different skeleton files, so the page has to find the one that contains
    // the animation.
    for (const std::string film : {"corner", "use_line"}) {
      start(player, look("touchFlag='2' delay='0.2'",
                         "<Layer action='" + film +
                             "' text='特效水果能一次消除一大片，试试看吧！' "
                             "text2='Special fruits clear many others at once. Give it a try!'/>"));
      player.wait(1);
      const auto* skeleton = static_cast<engine::Skeleton*>(player.node("film"));
      EXPECT_TRUE(skeleton->hasAnimation(film));
      EXPECT_EQ(skeleton->currentAnimation(0), film);
      player.picture("tutorial_page_" + film);
      // Under this touch rule a tap on the overlay would not end the step. The page's own button
      // does.
      player.tap("btn_zdl");
      EXPECT_EQ(runningStep(), 2);
    }
  });
}

// --- The game's own files

TEST(Tutorial, TheWelcomeTellsTheMainScreenWhenItEnds) {
  play({.tutorial = true}, [](Player& player) {
    FTUIManager::getInstance()->parse();
    // The hook is handed a node of the scene, so one with this tag has to be there before the
    // welcome ends.
    player.scene()->addChild(engine::Node::create(), 0, ChildTag::sceneLayer);
    int glides = 0;
    tutorialHooks().afterWelcome = [&](engine::Node&) { ++glides; };
    ASSERT_TRUE(tutorial().showFTUE(TutorialStep::welcome));
    player.wait(4);
    player.picture("tutorial_welcome");
    player.tapAt(windowCentre());
    EXPECT_FALSE(tutorial().isDoingFTUE(TutorialStep::welcome));
    // The main screen must be told once, not again for any later step.
    EXPECT_EQ(glides, 1);
  });
}

// A step without a look would hold the game with nothing to see. A missing picture is in the log.
TEST(Tutorial, EveryStepOfTheGameHasALookAndASpeechThatFits) {
  play([](Player& player) {
    FTUIManager::getInstance()->parse();
    int steps = 0;
    for (const char* file : {"ftue/ftue.xml", "activity/ftue/ftue.xml"}) {
      tinyxml2::XMLDocument document;
      // If a file isn't there, an empty root is read in its place and the loops find no steps.
      // Text that can't be parsed fails the test.
      if (document.Parse(engine::files().read(file).value_or("<none/>").c_str())) player.fail(file);
      for (auto* root = document.RootElement()->FirstChildElement(); root;
           root = root->NextSiblingElement()) {
        for (auto* step = root->FirstChildElement(); step; step = step->NextSiblingElement(), ++steps) {
          // Names the step in each failure below, since one run goes through all of them.
          SCOPED_TRACE(step->IntAttribute("id"));
          const FTLayer* overlay = FTUIManager::getInstance()->createFromId(step->IntAttribute("id"));
          ASSERT_NE(overlay, nullptr);
          for (const FTWidgetData& widget : overlay->step().widgets) {
            if (widget.ftname != "Text") continue;
            ASSERT_NE(widget.text, "");
            // The label is built as the overlay would build it, so its line count includes the
            // wrapping. More than four lines are too many for the bubble.
            EXPECT_LE(FTBaseNode::create(widget)->label()->lineCount(), 4);
          }
        }
      }
    }
    // If both files were missing, the loops would check nothing and the test would pass, so at
    // least one step must have been counted.
    EXPECT_GT(steps, 0);
  });
}

}  // namespace
