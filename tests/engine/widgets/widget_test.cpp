/*
 * Drives the widgets with simulated taps, swipes and typed text and checks who answers, in what
 * order, and what is drawn. Handlers append a word to one shared string, and take() returns and
 * empties it, so a single comparison covers both the number of calls and their order. Other tests
 * here compare sizes, clones and recorded rectangles without going through that string. Touches
 * pass through the stage's input, so a widget has to be in the scene before it can be hit.
 */
#include "engine/widgets/widget.h"

#include "engine/widgets/button.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/image.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/loading_bar.h"
#include "engine/widgets/menu.h"
#include "engine/widgets/text.h"
#include "engine/widgets/text_field.h"
#include "tests/engine/widgets/recording_painter.h"
#include "tests/engine/widgets/widget_fixture.h"

namespace engine {
namespace {

class ClickTest : public WidgetTest {
 protected:
  // A panel of 100 × 100 about a point, that writes its name when it is clicked.
  Panel* target(const std::string& name, Vec2 middle, Node* parent = nullptr) {
    Panel* panel = Panel::create({100, 100});
    panel->setPosition(middle);
    panel->setTouchEnabled(true);
    panel->setClickHandler([this, name](Widget*) { clicks += name; });
    (parent ? parent : scene.get())->addChild(panel);
    return panel;
  }
  // Emptying the string on reading lets each check see just the clicks since the last one.
  std::string take() { return std::exchange(clicks, {}); }
  std::string clicks;
};

TEST_F(ClickTest, OnlyAWidgetThatShowsAndIsSwitchedOnTakesTheTap) {
  // The upper panel sits in a group so that hiding a parent can be tested apart from hiding the
  // widget itself.
  Node* group = Node::create();
  scene->addChild(group);
  target("below", {100, 100});
  Panel* above = target("above", {100, 100}, group);
  group->setZ(1);
  // The change is undone before the result is read, so each case starts from the same state. The
  // tap must come between the two.
  const auto tapAfter = [&](const std::function<void()>& change, const std::function<void()>& back) {
    change();
    tap({100, 100});
    back();
    return take();
  };
  EXPECT_EQ(tapAfter([] {}, [] {}), "above");
  // Opacity does not count: a fully transparent panel is still hit, which is what invisible touch
  // areas rely on.
  EXPECT_EQ(tapAfter([&] { above->setOpacity(0); }, [&] { above->setOpacity(255); }), "above");
  EXPECT_EQ(tapAfter([&] { above->setVisible(false); }, [&] { above->setVisible(true); }), "below");
  EXPECT_EQ(tapAfter([&] { group->setVisible(false); }, [&] { group->setVisible(true); }), "below");
  EXPECT_EQ(tapAfter([&] { above->setTouchEnabled(false); }, [&] { above->setTouchEnabled(true); }), "below");
  EXPECT_EQ(tapAfter([&] { above->setEnabled(false); }, [&] { above->setEnabled(true); }), "below");
  // Scaled to nothing, the panel covers no point.
  EXPECT_EQ(tapAfter([&] { above->setScale(0); }, [&] { above->setScale(1); }), "below");
  // Letting through does not mean ignoring: the upper panel is clicked first, then the one below.
  EXPECT_EQ(tapAfter([&] { above->setLetsThrough(true); }, [&] { above->setLetsThrough(false); }),
            "abovebelow");
  above->setClickHandler(nullptr);  // still swallows
  // An empty result also shows that the lower panel was not reached.
  EXPECT_EQ(tapAfter([] {}, [] {}), "");

  // Disabled goes with "not bright", which can be set back.
  above->setEnabled(false);
  EXPECT_FALSE(above->isBright());
  above->setBright(true);
  EXPECT_TRUE(above->isBright());
  EXPECT_FALSE(above->isEnabled());
}

// Being hidden takes a widget out of the hit test, but not a bare listener: its node gives it the
// place in the order, and its own callback decides whether it takes the touch.
TEST_F(ClickTest, AHiddenListenerThatSwallowsKeepsTheButtonsBelowQuiet) {
  target("below", {100, 100});
  Node* page = Node::create();
  page->setVisible(false);
  scene->addChild(page, 5);
  auto all = Held<TouchListener>::adopt(new TouchListener);
  all->swallows = true;
  all->began = [](const Touch&) { return true; };
  Input::get().add(all.get(), page);
  tap({100, 100});
  EXPECT_EQ(take(), "");
}

TEST_F(ClickTest, AClickIsReleasedInsideAndADragEndsItWhereSomethingScrolls) {
  Panel* panel = target("x", {100, 100});
  // The panel spans 50 to 150, so both ends of this swipe lie on it, while the next one ends at
  // 200.
  swipe({60, 100}, {140, 100});
  EXPECT_EQ(take(), "x");  // far, but inside
  swipe({100, 100}, {200, 100});
  EXPECT_EQ(take(), "");
  // A widget that lets touches through may lie on something that scrolls, so a long drag no longer
  // counts as a click. 15 units still do, 16 do not, though both ends are inside the panel.
  panel->setLetsThrough(true);
  swipe({60, 100}, {75, 100});
  EXPECT_EQ(take(), "x");
  swipe({60, 100}, {76, 100});
  EXPECT_EQ(take(), "");

  touch(TouchPhase::began, {100, 100});
  touch(TouchPhase::began, {100, 100}, 1);
  touch(TouchPhase::ended, {100, 100}, 1);
  EXPECT_EQ(take(), "");  // the second finger is none of its business
  // The first finger is still down here. Its release must not reach a widget that has left the
  // scene.
  panel->removeFromParent();
  touch(TouchPhase::ended, {100, 100});
  EXPECT_EQ(take(), "");
}

TEST_F(ClickTest, TheCommonCallbackComesFirstWithTheSoundMarkAndTheHandlerMayFreeTheWidget) {
  // This callback is shared by all widgets and captures the fixture, so it is taken back at the
  // end of the test; otherwise a later click would call into a dead object.
  Widget::setCommonClick([this](Widget*, int mark) { clicks += "sound" + std::to_string(mark) + " "; });
  Button* button = Button::create(picture("a.png", 50, 20));
  button->setPosition(100, 100);
  button->setSoundMark(1);
  scene->addChild(button);
  int deaths = 0;
  // Dies with the button, which holds the last reference once the local one is dropped, and so
  // tells when the button is freed.
  struct Witness : Counted {
    ~Witness() override { ++*deaths; }
    int* deaths = nullptr;
  };
  auto witness = Held<Witness>::adopt(new Witness);
  witness->deaths = &deaths;
  button->setUserObject(witness.get());
  witness = nullptr;
  button->setClickHandler([&](Widget* sender) {
    // Removing the button gives up the scene's reference, and the next line drops the very
    // function that is running. Widget and function both have to live until it returns, which is
    // why deaths must still read 0 here.
    sender->removeFromParent();
    sender->setClickHandler(nullptr);
    clicks += "own " + std::to_string(deaths);
  });
  // The button is 50 wide about 100, so it reaches to 125 and 124 is just inside.
  tap({124, 100});
  EXPECT_EQ(take(), "sound1 own 0");
  EXPECT_EQ(deaths, 1);

  // A panel that only guards what lies below it makes no sound.
  target("", {100, 100})->setClickHandler(nullptr);
  tap({100, 100});
  // Without a handler of its own the widget does not trigger the common callback either.
  EXPECT_EQ(take(), "");
  Widget::setCommonClick(nullptr);
}

TEST_F(ClickTest, APressGrowsThePictureAndLeavesTheNodeAlone) {
  Button* button = Button::create(picture("a.png", 100, 20), picture("b.png", 50, 20));
  button->setPosition(100, 100);
  Panel* child = Panel::create({10, 10});
  child->setGroundColor({});
  child->setPosition(90, 10);
  button->addChild(child);
  scene->addChild(button);
  // Paints the scene into a recorder. The rectangles come in drawing order, the button's picture
  // first and then its child.
  const auto drawn = [&] {
    RecordingPainter painter;
    scene->visit(painter, {}, 1);
    return painter.quads;
  };
  EXPECT_EQ(drawn()[0], (Rect{50, 90, 100, 20}));
  touch(TouchPhase::began, {100, 100});
  // The growth takes a few frames, so the rectangles are read after it has settled.
  frame(4);
  EXPECT_EQ(button->shownState(), Button::State::pressed);
  EXPECT_EQ(drawn()[0], (Rect{72.5f, 89, 55, 22}));  // half as wide as the normal picture, 1.1 times as large
  // The child stays put: the button's left bottom corner is 50, 90, the child's middle 90, 10 from
  // there, and half its size of 10 is taken off, which gives 135, 95.
  EXPECT_EQ(drawn()[1], (Rect{135, 95, 10, 10}));
  // A switch for all buttons, so it is set back below before other tests run.
  Button::setChildrenGrow(true);
  EXPECT_EQ(drawn()[0], (Rect{72.5f, 89, 55, 22}));
  // The child now grows about the button's middle: its distance of 40 becomes 44, its size 11, and
  // 100 + 44 - 5.5 = 138.5.
  EXPECT_EQ(drawn()[1], (Rect{138.5f, 94.5f, 11, 11}));
  Button::setChildrenGrow(false);
  // The growth exists in the drawing alone. Scale and actions of the node stay free for the game,
  // which may animate the button while it is pressed.
  EXPECT_EQ(button->scale(), 1);
  EXPECT_EQ(child->scale(), 1);
  EXPECT_EQ(button->runningActions(), 0);

  // Switched off while the finger is still down, the look goes back to the normal picture at its
  // normal size.
  button->setPressedLook(false);
  frame(4);
  EXPECT_EQ(drawn()[0], (Rect{50, 90, 100, 20}));
  touch(TouchPhase::ended, {100, 100});
  button->setBright(false);  // without a picture of its own
  // Not bright without a picture for that state falls back to the normal one instead of drawing
  // nothing.
  EXPECT_EQ(button->shownState(), Button::State::normal);
}

TEST_F(ClickTest, OnlyATapOnACheckBoxTellsItsOwner) {
  CheckBox* box = CheckBox::create(picture("off.png", 40, 40), picture("on.png", 40, 40));
  box->setPosition(100, 100);
  box->setChangeHandler([this](CheckBox*, bool ticked) { clicks += ticked ? "on " : "off "; });
  scene->addChild(box);
  // Set by code, the tick changes silently. The first tap therefore reports "off" and the second
  // "on".
  box->setTicked(true);
  tap({100, 100});
  tap({100, 100});
  EXPECT_EQ(take(), "off on ");
  EXPECT_TRUE(box->isTicked());
}

TEST_F(ClickTest, SizesFollowPicturesAndTexts) {
  picture("a.png", 30, 20);
  picture("b.png", 50, 60);
  Image* image = Image::create("a.png");
  image->setSize({100, 100});
  // Loading takes over the size of the new picture and drops the one set by hand.
  EXPECT_TRUE(image->load("b.png"));
  EXPECT_EQ(image->size(), (Size{50, 60}));
  EXPECT_FALSE(image->load(""));
  EXPECT_FALSE(image->load("missing.png"));
  // A load that fails leaves the size as it was.
  EXPECT_EQ(image->size(), (Size{50, 60}));

  Button* button = Button::create("a.png");
  // A stretched button keeps its size when another picture is loaded, unlike the image above.
  button->stretch({200, 50});
  button->load(Button::State::normal, "b.png");
  EXPECT_EQ(button->size(), (Size{200, 50}));

  Text* text = Text::create("a", "arial", 24);
  const float one = text->size().width;
  text->setText("aaa");
  EXPECT_GT(one, 0);
  EXPECT_FLOAT_EQ(text->size().width, 3 * one);

  picture("strip.png", 110, 12);
  // The strip has 11 cells of 10 by 12, starting at '/', which in ASCII comes right before the
  // digits 0 to 9. Three characters make 30.
  DigitText* digits = DigitText::create("12/", {"strip.png", {10, 12}, '/', 0});
  EXPECT_EQ(digits->size(), (Size{30, 12}));

  LoadingBar* bar = LoadingBar::create("a.png");
  // Values are held between 0 and 100, and what is not a number reads as 0.
  for (const auto& [given, read] : {std::pair{33.5f, 33.5f}, {-5, 0}, {250, 100}, {NAN, 0}}) {
    bar->setPercent(given);
    EXPECT_EQ(bar->percent(), read);
  }
}

TEST_F(ClickTest, ACloneIsDeepAndCallsNobody) {
  picture("a.png", 30, 20);
  Panel* row = target("row", {100, 100});
  row->setName("row");
  row->setTag(7);
  // Hidden and scaled so that the clone has values to copy that differ from the defaults.
  row->setVisible(false);
  row->setScale(0.5f);
  Node* group = Node::create();
  group->setName("group");
  // The group is a plain node and no widget, yet the clone has to bring it along with what hangs
  // below it.
  row->addChild(group);
  Text* text = Text::create("filled", "arial", 30);
  text->setName("txt");
  text->setAnchor({0, 1});
  group->addChild(text, 4);
  Button* button = Button::create("a.png");
  button->setName("btn");
  button->setEnabled(false);
  row->addChild(button);
  ListView* list = ListView::create({50, 100});
  list->setName("list");
  for (int i = 0; i < 3; ++i) list->append(Panel::create({50, 60}));
  list->jumpToPercent(100);
  row->addChild(list);

  auto* copy = dynamic_cast<Panel*>(row->clone());
  ASSERT_NE(copy, nullptr);
  EXPECT_EQ(copy->parent(), nullptr);
  EXPECT_EQ(copy->tag(), 7);
  EXPECT_EQ(copy->scale(), 0.5f);
  EXPECT_FALSE(copy->isVisible());
  auto* copiedText = dynamic_cast<Text*>(copy->childByPath("group/txt"));
  ASSERT_NE(copiedText, nullptr);
  EXPECT_EQ(copiedText->text(), "filled");
  EXPECT_EQ(copiedText->size(), text->size());
  EXPECT_EQ(copiedText->anchor(), (Vec2{0, 1}));
  auto* copiedButton = dynamic_cast<Button*>(copy->childByName("btn"));
  ASSERT_NE(copiedButton, nullptr);
  EXPECT_EQ(copiedButton->size(), (Size{30, 20}));
  EXPECT_FALSE(copiedButton->isEnabled());
  auto* copiedList = dynamic_cast<ListView*>(copy->childByName("list"));
  ASSERT_NE(copiedList, nullptr);
  EXPECT_EQ(copiedList->count(), 3);
  // The original was moved to its end, and the copy has to keep that scroll position.
  EXPECT_EQ(copiedList->inner()->y(), 0);

  // The original goes first, so that a click could come from the copy alone.
  row->removeFromParent();
  copy->setVisible(true);
  scene->addChild(copy);
  // Scaled by 0.5 about 100, 100 the row spans 75 to 125, so the tap aims at its place. Nothing is
  // written because handlers are not cloned.
  tap({100, 115});
  EXPECT_EQ(take(), "");
}

TEST_F(ClickTest, AFieldTakesTextUpToItsLimitInCharacters) {
  TextField* field = TextField::create("name", "arial", 20);
  field->setSize({200, 40});
  field->setPosition(200, 100);
  field->setLimit(3);
  field->setChangeHandler([this](TextField* sender, TextField::Change change) {
    clicks += (change == TextField::Change::inserted ? "+" : "-") + sender->text() + " ";
  });
  scene->addChild(field);
  const auto type = [this](const std::string& text) {
    TextInput::get().insertText(text);
    frame();
  };
  // Typed before the field has the keyboard, this text must go nowhere.
  type("lost");
  tap({200, 100});
  type("a中");
  // Two characters are already in, so just "b" fits. The limit counts characters and not bytes, of
  // which the Chinese one takes three in UTF-8.
  type("bc");
  type("d");
  TextInput::get().deleteBackward();
  TextInput::get().deleteBackward();
  frame();
  // The refused "d" reports no change. The second deletion removes the Chinese character whole,
  // leaving "a".
  EXPECT_EQ(take(), "+a中 +a中b -a中 -a ");
  tap({500, 500});
  EXPECT_EQ(TextInput::get().attached(), nullptr);

  field->openKeyboard();
  // The line break closes the keyboard: "x" joins the "a" still in the field, and "y" is lost.
  type("x\ny");
  EXPECT_EQ(take(), "+ax ");
  EXPECT_EQ(TextInput::get().attached(), nullptr);
  field->openKeyboard();
  // A field that leaves the scene must let go of the keyboard, or typed text would go to a freed
  // object.
  field->removeFromParent();
  EXPECT_EQ(TextInput::get().attached(), nullptr);
}

TEST_F(ClickTest, AMenuItemIsClickedThoughItsPictureIsHidden) {
  Node* icon = Panel::create({100, 40});
  const auto handler = [this](MenuItem* item) { clicks += item->name(); };
  MenuItem* first = MenuItem::create(icon, nullptr, nullptr, handler);
  MenuItem* second = MenuItem::create(Panel::create({100, 40}), Panel::create({100, 40}), nullptr, handler);
  first->setName("first");
  second->setName("second");
  Menu* menu = Menu::create({first, second});
  menu->setPosition(300, 500);
  // Two items of 40 and a gap of 10 are 90 high about 500: the first spans 505 to 545, the second
  // 455 to 495.
  menu->stack(10);
  scene->addChild(menu);
  // The item takes the tap, not its picture, so hiding the picture does not switch it off.
  icon->setVisible(false);
  tap({300, 525});
  tap({300, 475});
  tap({300, 500});  // in the gap
  second->setEnabled(false);
  tap({300, 475});
  EXPECT_EQ(take(), "firstsecond");
}

}  // namespace
}  // namespace engine
