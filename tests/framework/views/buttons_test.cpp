/*
 * Checks the touch controls with simulated fingers: plain and long-click buttons, the layer that
 * swallows touches, and two kinds of switch. The fixture counts the clicks of its buttons and the
 * touches that nothing above has taken, so a test can tell a handled touch from one that fell
 * through. Most tests press, move and lift at fixed points around a control of known size, and
 * look at its picture, scale or opacity in between.
 */
#include "engine/draw/label.h"
#include "framework/common_util.h"
#include "framework/views/setting_switch.h"
#include "framework/views/switch_button.h"
#include "framework/views/touch_swallow_layer.h"
#include "framework/views/zk_button.h"
#include "tests/framework/views/views_fixture.h"

namespace {

// A button of 100 by 60 placed here covers x from 150 to 250 and y from 170 to 230, which the edge
// cases below rely on.
constexpr engine::Vec2 kInside{200, 200};
constexpr engine::Vec2 kOutside{400, 200};

struct Buttons : ViewsTest {
  Buttons() { countTouchesBelow(); }
  // The flag is shared by all buttons, so a test that cleared it would otherwise leave the next
  // ones dead.
  ~Buttons() override { ZkButton::setTouchFlag(true); }

  template <class Button = ZkButton>
  Button* button(const std::string& pressedPicture = {}) {
    Button* made = add(Button::create(picture("button.png", 100, 60), pressedPicture), kInside);
    made->setTarget([this](engine::Node*) { ++clicks; });
    return made;
  }
  int clicks = 0;
};

TEST_F(Buttons, ASwallowLayerBlocksOnlyWhatLiesBelowItAndAgainWhenItComesBack) {
  button();
  // Held keeps the layer alive while it is out of the scene, so that the same one can be added
  // again.
  const engine::Held<TouchSwallowLayer> layer = add(TouchSwallowLayer::create());
  layer->addListener(scene, false);  // the first registration stays
  // Even a hidden layer swallows: neither the button nor what lies below gets the tap.
  layer->setVisible(false);
  tap(kInside);
  EXPECT_EQ(clicks + touchesBelow, 0);
  layer->removeFromParent();
  tap(kInside);
  EXPECT_EQ(clicks, 1);
  add(layer.get());
  tap(kInside);
  EXPECT_EQ(clicks, 1);
  // A button added after the layer lies above it and gets its touches.
  button();
  tap(kInside);
  EXPECT_EQ(clicks, 2);
}

TEST_F(Buttons, AClickNeedsAFingerThatStaysStrictlyInside) {
  ZkButton* zk = button();
  tap({150, 200});  // on the edge
  EXPECT_EQ(touchesBelow, 1);
  press(kInside);
  moveTo(kOutside);
  // Leaving the button ends the press and its look for good; coming back with the same finger does
  // not revive it.
  EXPECT_EQ(zk->opacity(), 255);
  moveTo(kInside);
  lift(kInside);
  EXPECT_EQ(clicks, 0);
  tap({151, 229});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(touchesBelow, 1);
}

TEST_F(Buttons, WhatKeepsAButtonFromNewTouchesAndWhatEndsAPress) {
  const struct {
    const char* what;
    void (*apply)(ZkButton&, bool on);
    // What a press already under way still yields when the button is turned off before the lift.
    // Hiding the button or clearing the common flag lets it finish with a click; disabling the
    // button or its touch cancels it.
    int clicksOfRunningPress;
  } cases[] = {
      {"disabled", [](ZkButton& b, bool on) { b.setEnabled(on); }, 0},
      {"hidden", [](ZkButton& b, bool on) { b.setVisible(on); }, 1},
      {"all off", [](ZkButton&, bool on) { ZkButton::setTouchFlag(on); }, 1},
      {"touch off", [](ZkButton& b, bool on) { b.setTouchEnabled(on); }, 0},
  };
  ZkButton* zk = button();
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    clicks = touchesBelow = 0;
    press(kInside);
    c.apply(*zk, false);
    lift(kInside);
    // The second touch starts while the button is off, so it must fall through in all four cases.
    tap(kInside);
    EXPECT_EQ(clicks, c.clicksOfRunningPress);
    EXPECT_EQ(touchesBelow, 1);
    c.apply(*zk, true);
  }
}

TEST_F(Buttons, EachStyleHasItsPressedLookAndReturnsFromIt) {
  const struct {
    ButtonStyle style;
    int opacity;
    float scaleX, scaleY;
    bool dark;
  } cases[] = {{ButtonStyle::none, 255, 2, 1, false},
               {ButtonStyle::faded, 100, 2, 1, false},
               {ButtonStyle::enlarged, 255, 2.196f, 1.098f, false},
               {ButtonStyle::shrunk, 255, 1.804f, 0.902f, false},
               {ButtonStyle::darkened, 255, 2, 1, true}};
  // A pressed picture that cannot be loaded leaves the button to its style.
  ZkButton* zk = button("missing.png");
  engine::Node* child = engine::Node::create();
  zk->addChild(child);
  zk->setButtomScale(2, 1);
  // The scale set this way applies to the button's picture and not to its children.
  EXPECT_THAT(child->worldScale(), IsAt(1, 1));
  for (const auto& c : cases) {
    SCOPED_TRACE(static_cast<int>(c.style));
    zk->setSelectedType(c.style);
    press(kInside);
    EXPECT_EQ(zk->opacity(), c.opacity);
    EXPECT_NEAR(zk->scaleX(), c.scaleX, 0.001);
    EXPECT_NEAR(zk->scaleY(), c.scaleY, 0.001);
    EXPECT_EQ(zk->shader() != nullptr, c.dark);
    lift(kInside);
    EXPECT_TRUE(zk->opacity() == 255 && zk->scaleX() == 2 && zk->scaleY() == 1 && !zk->shader());
  }
}

TEST_F(Buttons, APressedPictureTakesThePlaceOfTheStyle) {
  ZkButton* zk = button(picture("down.png", 90, 50));
  press(kInside);
  EXPECT_EQ(zk->size().width, 90);
  EXPECT_EQ(zk->opacity(), 255);
  lift(kInside);
  EXPECT_EQ(zk->size().width, 100);
  EXPECT_EQ(ZkButton::create("missing.png"), nullptr);
  EXPECT_EQ(ZkButton::createWithSpriteFrameName("missing"), nullptr);
}

TEST_F(Buttons, AClickMayFreeItsButton) {
  ZkButton* zk = button();
  zk->setTarget([this](engine::Node* sender) {
    // The lambda still uses its captured pointer after this line, so the button and its callback
    // must last until the call returns.
    sender->removeFromParent();
    ++clicks;
  });
  tap(kInside);
  tap(kInside);
  EXPECT_EQ(clicks, 1);
}

TEST_F(Buttons, ALongClickButtonReportsPressAndLiftWhereverItEnds) {
  // A long-click button pays no heed to the common flag. It reports the press at once, without a
  // pressed look, and the lift once, even outside.
  ZkButton::setTouchFlag(false);
  auto* zk = button<ZkLongClickButton>();
  int lifts = 0;
  zk->setUnClickTarget([&](engine::Node*) { ++lifts; });
  press(kInside);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(zk->opacity(), 255);
  moveTo(kOutside);
  EXPECT_EQ(lifts, 0);
  lift(kOutside);
  EXPECT_EQ(lifts, 1);
}

TEST_F(Buttons, ASwitchButtonFlipsWhenAFingerGoesDownOnItsShownPicture) {
  SwitchButton* toggle = add(
      SwitchButton::create(picture("wide.png", 100, 60), picture("slim.png", 20, 60), SwitchEventType::first),
      kInside);
  std::vector<SwitchEventType> heard;
  toggle->setTarget([&](SwitchButton*, SwitchEventType state) { heard.push_back(state); });
  const auto shownWidth = [&] {
    float width = 0;
    // Adding up the visible children tells the pictures apart: 100 or 20 for one of them, 120 if
    // both were shown.
    for (const auto& child : toggle->children()) width += child->isVisible() ? child->size().width : 0;
    return width;
  };
  // Unlike a ZkButton, the switch takes touches on its edge and acts on the press. It now shows
  // the slim picture, from 190 to 210, so the next tap at 150 misses it.
  press({150, 200});  // the edge counts
  EXPECT_EQ(shownWidth(), 20);
  lift({150, 200});
  tap({150, 200});  // beside the slim one
  // Flipping by code changes the picture after updateState() but tells no listener, so only one
  // event is heard.
  toggle->_switchState();
  toggle->updateState();
  EXPECT_EQ(shownWidth(), 100);
  toggle->removeFromParent();
  tap(kInside);
  EXPECT_THAT(heard, testing::ElementsAre(SwitchEventType::second));
}

TEST_F(Buttons, ASettingSwitchSlidesAndWritesTheSettingOfItsKind) {
  CommonUtil& settings = *CommonUtil::getInstance();
  for (const bool music : {true, false}) {
    // Both settings start out on, so the one that this kind of switch does not govern must still
    // be on after the tap.
    settings.setMusicOnOff(true);
    settings.setAudioOnOff(true);
    engine::Sprite* ground = engine::Sprite::create(picture("ground.png", 120, 40));
    add(SettingSwitch::create(true, ground, picture("on.png", 110, 30), picture("off.png", 110, 30), "",
                              picture("knob.png", 30, 30), "On", "Off", music ? "m1" : "m2", 0),
        kInside);
    tap({240, 200});
    // The knob needs this time to slide to its other end before its position is read.
    wait(0.1f);
    EXPECT_EQ(settings.isMusicOn(), !music);
    EXPECT_EQ(settings.isAudioOn(), music);
    const auto parts = ground->children();
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(static_cast<engine::Label*>(parts[0]->children()[0].get())->text(), "Off");
    EXPECT_THAT(parts[1]->position(), IsAt(20, 20));
    tap({160, 200});
    EXPECT_TRUE(settings.isMusicOn() && settings.isAudioOn());
    // Otherwise the switch of this round would still be there for the taps of the next.
    scene->removeAllChildren();
  }
}

}  // namespace
