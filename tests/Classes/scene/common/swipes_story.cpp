#include "Classes/scene/common/action_touch_layer.h"
#include "Classes/scene/common/scroll_layer.h"
#include "logic/screen_hooks.h"
#include "tests/story/story.h"

namespace {

using engine::Vec2;

TEST(SwipeLayer, OnlyQuickSwipesFromTheRightPlacesMove) {
  play([](Player& player) {
    std::string moves;
    const auto note = [&](const char* move) { return [&moves, move] { moves += move; }; };
    ActionTouchLayer* layer =
        ActionTouchLayer::create({note("up"), note("down"), note("left"), note("right")});
    player.scene()->addChild(layer);
    EXPECT_EQ(BaseDialog::dialogCounts, 0);

    const float band = 900 + centringOffset().y;
    const struct {
      Vec2 from, way;
      const char* moves;
      float seconds = 0.2f;
    } cases[] = {
        {{300, 100}, {20, 100}, "up"},    {{300, 100}, {0, 50}, ""},        {{300, 260}, {0, 100}, ""},
        {{300, 700}, {99, -100}, "down"}, {{300, 700}, {100, -100}, ""},    {{100, 400}, {200, 49}, "right"},
        {{100, 400}, {200, 50}, ""},      {{300, 400}, {-51, 0}, "left"},   {{300, 400}, {-50, 0}, ""},
        {{300, band}, {200, 0}, "down"},  {{590, band}, {-200, 0}, "left"}, {{300, 100}, {0, 100}, "", 2.1f}};
    const auto swipe = [&](Vec2 from, Vec2 way, float seconds) {
      moves.clear();
      player.press(from);
      player.wait(seconds);
      player.moveTo(from + way);
      player.lift();
      return moves;
    };
    for (const auto& c : cases)
      EXPECT_EQ(swipe(c.from, c.way, c.seconds), c.moves) << c.from.y << " " << c.way.x;
    layer->setTouch(false);
    EXPECT_EQ(swipe({300, band}, {}, 0), "");
  });
}

// A tree of 3000 points in a scroller as the main screen sets it up.
struct Map : ScrollBackground {
  explicit Map(Player& player) {
    tree->setSize({640, 3000});
    scroller->setAnchor({0.5f, 0});
    scroller->setContentNode(tree);
    scroller->setBgLayer(this);
    player.scene()->addChild(scroller);
  }
  virtual ~Map() { scroller->removeFromParent(); }
  void move(float delta, float, float) override { moved += delta; }

  engine::Node* tree = engine::Node::create();
  ScrollLayer* scroller = ScrollLayer::create();
  float moved = 0;
};

TEST(MapScroller, JumpsStayInRangeAndZoomAndBackgroundFollow) {
  play({.edition = Edition::english}, [](Player& player) {
    Map map(player);
    ScrollLayer& scroller = *map.scroller;
    const struct {
      float target, offset, scale;
    } cases[] = {{-9000, -2964, 0.48f}, {-2164, -2164, 0.48f}, {-1714, -1714, 0.5675f}, {168, 0, 0.655f}};
    for (const auto& c : cases) {
      scroller.setOffsetDirect(c.target, false, 0);
      EXPECT_EQ(map.tree->y(), c.offset);
      EXPECT_NEAR(scroller.scale(), c.scale, 1e-4);
      EXPECT_NEAR(scroller.y(), (0.655 - c.scale) * 1136, 0.1);
      EXPECT_NEAR(map.moved, c.offset * c.scale, 0.1);
    }

    scroller.setOffset(0.5f, 1000, true, 1);
    player.wait(0.25f);
    EXPECT_NEAR(map.tree->y(), -432 * 0.1464, 1);  // eased
    player.wait(0.75f);
    EXPECT_EQ(map.tree->y(), -432);

    // The range shrinks under the offset, which springs back into it.
    map.tree->setSize({640, 30});
    scroller.updataContent();
    EXPECT_EQ(scroller.getMaxOffset(), 6);
    player.wait(0.1f);
    EXPECT_THAT(map.tree->y(), testing::AllOf(testing::Gt(-432), testing::Lt(-100)));
    player.wait(0.2f);
    EXPECT_EQ(map.tree->y(), 0);
  });
}

TEST(MapScroller, ADragFollowsTheFingerAndAFlickGlidesOn) {
  play({.edition = Edition::english}, [](Player& player) {
    Map map(player);
    ScrollLayer& scroller = *map.scroller;
    // Downwards in steps of the scroller's own points; gives the offset once all is at rest.
    const auto stroke = [&](std::initializer_list<float> steps, float restBeforeLift) {
      scroller.setOffsetDirect(0, false, 0);
      Vec2 finger{320, 900};
      player.press(finger);
      for (const float step : steps) player.moveTo(finger -= Vec2{0, step * 0.655f});
      player.wait(restBeforeLift);
      player.lift();
      player.wait(1);
      return map.tree->y();
    };
    EXPECT_EQ(stroke({9}, 0), 0);
    EXPECT_EQ(stroke({19}, 0.6f), 0);
    EXPECT_NEAR(stroke({25, 275}, 0.6f), -275, 0.1);   // the first step only starts the drag
    EXPECT_NEAR(stroke({25, 275}, 0), -275 - 437, 2);  // 1500 a second, braked by 2500
    EXPECT_EQ(stroke({-25, -275}, 0), 0);

    scroller.setSlowOffset(120);
    scroller.setSlowTouch(true);
    EXPECT_NEAR(stroke({50, 50, 50, 30}, 0.6f), -30, 0.1);
    scroller.setSlowTouch(false);

    scroller.setOffsetDirect(0, false, 0);
    scroller.setIsOutBounce(true);
    player.press({320, 300});
    for (const float y : {400.f, 465.5f, 531.f}) player.moveTo({320, y});
    EXPECT_NEAR(map.tree->y(), 100 + 40, 0.1);
    player.lift();
    player.wait(0.3f);
    EXPECT_EQ(map.tree->y(), 0);

    scroller.setTouchEnabled(false);
    EXPECT_EQ(stroke({25, 275}, 0), 0);
    scroller.setTouchEnabled(true);
    screenHooks().isInTutorial = [] { return true; };
    EXPECT_EQ(stroke({25, 275}, 0), 0);
  });
}

}  // namespace
