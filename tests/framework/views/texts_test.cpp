/*
 * Checks the text controls: wrapped labels, colours read from text, the marquee, toasts and the
 * input field. Labels are compared by collecting the engine labels below a node and joining their
 * texts with a bar after each, which makes line breaks visible. Expected widths are measured with
 * the same engine labels, so they hold whatever the font's metrics are. The timed controls are
 * followed through their phases with wait().
 */
#include "framework/views/color_text.h"
#include "framework/views/edit_text.h"
#include "framework/views/multiple_label.h"
#include "framework/views/scroll_label.h"
#include "framework/views/toast.h"
#include "tests/framework/views/views_fixture.h"

namespace {

using testing::ElementsAre;

struct Texts : ViewsTest {
  static float widthOf(const std::string& text) {
    return engine::Label::create(text, "黑体", 20)->size().width;
  }
  static std::vector<engine::Label*> labelsOf(const engine::Node& node) {
    std::vector<engine::Label*> labels;
    // Children are visited depth first in their order, so lines come out in the order in which
    // they were added.
    for (const auto& child : node.children()) {
      if (auto* label = dynamic_cast<engine::Label*>(child.get())) labels.push_back(label);
      std::ranges::copy(labelsOf(*child), std::back_inserter(labels));
    }
    return labels;
  }
  static std::string linesOf(const engine::Node& node) {
    std::string lines;
    for (const engine::Label* label : labelsOf(node)) lines += label->text() + "|";
    return lines;
  }
  static void type(const std::string& text) {
    engine::TextInput::get().insertText(text);
    // The frame gives the field its turn before the test looks at it.
    frame();
  }
  EditText* field() {
    // Placed at 300, the field covers x from 200 to 400 and y from 280 to 320.
    return add(EditText::textFieldWithPlaceHolder("abc", {200, 40}, engine::Align::start, "", 20),
               {300, 300});
  }
};

TEST_F(Texts, LinesBreakAtLineEndsAndWhereTheyAreFull) {
  // One and a half times the width of two characters leaves room for exactly three.
  const float three = widthOf("中国") * 1.5f;
  const struct {
    std::string text;
    float width;
    std::string lines;
  } cases[] = {{"", 500, "|"},
               {"ab\n", 500, "ab||"},
               {"a\r\nb\rc\\nd", 500, "a|b|c|d|"},
               {"一二三四五六七", three, "一二三|四五六|七|"},
               {"一二", 0, "一|二|"},
               {"一\xe4", three, "一\xe4|"}};
  for (const auto& c : cases)
    EXPECT_EQ(linesOf(*MultipleLabel::create(c.text, c.width, 4, 20, 0, 0)), c.lines);

  MultipleLabel* label = MultipleLabel::create("", 500, 4, 20, 0, 0);
  // From now on a written backslash and n stay text.
  label->setTransMeanCharN(0);
  label->setString("a\\nb");
  EXPECT_EQ(linesOf(*label), "a\\nb|");
}

TEST_F(Texts, ParagraphsAreIndentedAndLinesStackedFromTheTop) {
  const float pair = widthOf("中国");
  const auto places = [](const MultipleLabel* label) {
    std::vector<Vec2> found;
    for (const engine::Label* line : labelsOf(*label)) found.push_back(line->position());
    return found;
  };
  // The box is four characters wide and the indent takes two, so the first line holds two
  // characters and the next starts at 0. Each line takes 24, the size of 20 and the gap of 4,
  // which makes 72 for three.
  MultipleLabel* left = MultipleLabel::create("一二三\n四", 2 * pair, 4, 20, 1, 1);
  EXPECT_EQ(linesOf(*left), "一二|三|四|");
  EXPECT_THAT(places(left), ElementsAre(IsAt(pair, 48), IsAt(0, 24), IsAt(pair, 0)));
  EXPECT_EQ(left->size().height, 72);

  MultipleLabel* centred = MultipleLabel::labelWithString("", {200, 4}, {0.5f, 0.5f}, "黑体", 20, 1, 1);
  centred->setLabelMode(false);
  centred->setColor({1, 2, 3});
  centred->setOpacity(100);
  centred->setString("一\n二");
  // Here the lines go down from 0 around the middle of the 200 wide box, and only the first is
  // shifted by the indent.
  EXPECT_THAT(places(centred), ElementsAre(IsAt(100 + pair, 0), IsAt(100, -24)));
  EXPECT_EQ(labelsOf(*centred)[1]->color(), (engine::Color{1, 2, 3}));
  // The colour set beforehand is passed on to the new lines, while their own opacity stays full.
  EXPECT_EQ(labelsOf(*centred)[1]->opacity(), 255);
}

TEST_F(Texts, ColoursAreReadFromBraces) {
  const std::pair<const char*, engine::Color> cases[] = {{"x{255,128,0}", {255, 128, 0}},
                                                         {"{300, 10 ,x}", {44, 10, 0}},
                                                         {"{1,2}", {1, 2, 0}},
                                                         {"255,128,0", {0, 0, 0}},
                                                         {"{,1,2}", {0, 0, 0}},
                                                         {"}1,2,3{", {0, 0, 0}},
                                                         {"{1,{2,3}", {0, 0, 0}},
                                                         {"{7}", {0, 0, 0}}};
  for (const auto& [text, color] : cases) EXPECT_EQ(Color3BFromString(text), color) << text;
  EXPECT_EQ(Color4BFromString("{1,2,3,4}"), (engine::Color{1, 2, 3, 4}));
  // With four parts the fallback has an alpha of 0 too.
  EXPECT_EQ(Color4BFromString(""), (engine::Color{0, 0, 0, 0}));
}

TEST_F(Texts, TheMarqueeShowsItsMessagesInTurnAndReportsTheEndOnce) {
  ScrollLabel* marquee = add(ScrollLabel::create({0, 0, 300, 40}, "黑体", 20));
  int ends = 0;
  marquee->setFinishCallfunc([&] { ++ends; });
  marquee->setDisplayTime(1);
  marquee->addStringToQueue("one", "{255,0,0}", "");
  // An empty message takes no turn, so two follows directly after one.
  marquee->addStringToQueue("", "", "");
  marquee->addStringToQueue("two", "", "");
  wait(4.9f);
  EXPECT_EQ(linesOf(*marquee), "one|");
  EXPECT_THAT(labelsOf(*marquee)[0]->position(), IsAt(0, 20));
  wait(1.7f);
  EXPECT_EQ(linesOf(*marquee), "two|");
  // The second message names no colour and keeps that of the first.
  EXPECT_EQ(labelsOf(*marquee)[0]->color(), (engine::Color{255, 0, 0}));
  EXPECT_EQ(ends, 0);
  wait(6.5f);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(marquee->isScrolling());
}

TEST_F(Texts, TheMarqueeSlidesALongMessageToItsEnd) {
  const std::string text(80, 'm');
  // The way is the excess plus 15 at 100 points a second, but at least 2 seconds: 485 + 15 takes 5
  // seconds, while 10 + 15 is stretched to 2.
  for (const auto& [excess, seconds] : {std::pair{10.f, 2.f}, {485.f, 5.f}}) {
    ScrollLabel* marquee = add(ScrollLabel::create({0, 0, widthOf(text) - excess, 40}, "黑体", 20));
    marquee->addStringToQueue(text, "", "");
    // The slide starts after 3.5 seconds; half its time later the text has gone half the way, 12.5
    // or 250 points.
    wait(3.5f + seconds / 2);
    EXPECT_THAT(labelsOf(*marquee)[0]->position(), IsAt(-(excess + 15) / 2, 20));
  }
}

TEST_F(Texts, AToastRisesStaysAndFadesWithItsText) {
  // Kind 2 is none of the known ones and stays as long as kind 0.
  for (const auto& [kind, stays] : {std::pair{0, 1.f}, {1, 2.5f}, {2, 1.f}}) {
    // The toast leaves its parent at the end, and Held keeps it alive for the last check.
    const engine::Held<Toast> toast = Toast::makeText("Hello", kind);
    EXPECT_FALSE(toast->isVisible());
    toast->show();
    // Rising takes 0.3 seconds, then the toast stays. The fade takes 0.5, so halfway through the
    // opacity is about 127.
    wait(0.3f + stays);
    EXPECT_THAT(toast->position(), IsAt(320, 600));
    EXPECT_EQ(labelsOf(*toast)[0]->shownOpacity(), 255);
    wait(0.25f);
    EXPECT_NEAR(labelsOf(*toast)[0]->shownOpacity(), 127, 2);
    wait(0.25f);
    EXPECT_EQ(toast->parent(), nullptr);
  }
}

TEST_F(Texts, AToastIsAFormatOnlyWithArgumentsAndStaysOnTheScreen) {
  // Without arguments the text is shown as it is, so its percent signs are not read as places to
  // fill.
  Toast::showText("100%s %n");
  Toast::showText("%d of %s", {3, "five"});
  EXPECT_EQ(linesOf(*scene), "100%s %n|3 of five|");
  EXPECT_LE(labelsOf(*Toast::makeText(std::string(90, 'm'), 0))[0]->size().width, 640);
}

TEST_F(Texts, AFieldTakesOnlyWhatItsStyleAndLimitAllow) {
  const struct {
    INPUTSTYLE style;
    int limit;
    const char *typed, *kept;
  } cases[] = {{INPUTSTYLE::any, 2, "一b三", "一b"},
               {INPUTSTYLE::any, 30, " ab", ""},
               {INPUTSTYLE::digits, 30, "12a3", "12"},
               {INPUTSTYLE::lettersAndDigits, 30, "a@1_b", "a@1"}};
  for (const auto& c : cases) {
    EditText* edit = field();
    edit->setInputStyle(c.style);
    edit->setLimitNum(c.limit);
    edit->setFocus();
    type(c.typed);
    EXPECT_EQ(edit->getString(), c.kept);
  }
}

TEST_F(Texts, AFieldShowsStarsOrHandsItsTextToTheWrapLabel) {
  EditText* edit = field();
  edit->setIsPsw(true);
  edit->setString("");
  // Without a text of its own the field shows its placeholder abc, and that as stars too.
  EXPECT_EQ(edit->text(), "***");
  edit->openIME();
  type("é12");
  engine::TextInput::get().deleteBackward();
  frame();
  edit->setTypedColor({9, 9, 9});
  EXPECT_EQ(edit->getString(), "é1");
  EXPECT_EQ(edit->text(), "***");

  MultipleLabel* lines = MultipleLabel::create("", 200, 0, 20, 0, 0);
  edit->setIsPsw(false);
  edit->setWarp(true);
  // From here the text appears in the label, and the field draws nothing itself but still holds
  // the input.
  edit->setWrapLabel(lines);
  type("x");
  EXPECT_EQ(lines->getString(), "é1x");
  EXPECT_EQ(edit->text(), "");
}

TEST_F(Texts, TapsAndTheEnterKeyOpenAndCloseTheKeyboard) {
  EditText* edit = field();
  int enters = 0;
  edit->setEnterInputCallback([&] { ++enters; });
  // The field ends at 400, so 390 opens the keyboard and 410 closes it.
  tap({390, 310});
  EXPECT_TRUE(edit->isKeyboardOpen());
  tap({410, 310});
  EXPECT_FALSE(edit->isKeyboardOpen());
  tap({300, 300});
  type("\n");
  EXPECT_EQ(enters, 1);
  EXPECT_FALSE(edit->isKeyboardOpen());
  // Hiding an ancestor is enough to keep the field from being opened.
  scene->setVisible(false);
  tap({300, 300});
  EXPECT_FALSE(edit->isKeyboardOpen());
  edit->removeFromParent();
  tap({300, 300});  // its listener has gone with it
}

}  // namespace
