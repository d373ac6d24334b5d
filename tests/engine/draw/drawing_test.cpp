/*
 * Builds small scenes on a stage of 100 x 100 units, renders them offscreen and compares single
 * pixels with the expected colours. The fixture gives each test a fresh stage and scene; a test
 * adds nodes, calls draw() to render and read the pixels back, and looks at them with at(). Since
 * at() sees the picture of the last draw(), a change to a node can be checked only after another
 * draw(). y counts upward, so larger values lie higher.
 */
#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "engine/draw/clipping_node.h"
#include "engine/draw/color_layer.h"
#include "engine/draw/draw_node.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/progress_node.h"
#include "engine/draw/sprite.h"
#include "engine/input/custom_events.h"
#include "tests/engine/draw/offscreen.h"

namespace engine {
namespace {

using Drawing = OffscreenTest;

// Upper row red, green; lower row blue, white.
Texture* fourColors() {
  Texture* texture = Texture::fromPixels(2, 2, pixelsOf({kRed, kGreen, kBlue, kWhite}));
  // Without smoothing a magnified pixel keeps its pure colour up to its edge, so samples can be
  // compared exactly.
  texture->setSmooth(false);
  return texture;
}

// One pixel stretched to size. The anchor {0, 0} makes corner the lower left point of the sprite
// in its parent.
Sprite* plain(Color color, Size size, Vec2 corner) {
  Sprite* sprite = Sprite::create(Texture::fromPixels(1, 1, pixelsOf({color})));
  sprite->setAnchor({0, 0});
  sprite->setSize(size);
  sprite->setPosition(corner);
  return sprite;
}

TEST_F(Drawing, SpritesShowTheirPictureTheRightWayUp) {
  struct Case {
    const char* name;
    std::function<void(Sprite*)> change;
    Color upperLeft, upperRight, lowerLeft, lowerRight;
  };
  const std::vector<Case> cases{
      {"plain", [](Sprite*) {}, kRed, kGreen, kBlue, kWhite},
      {"mirrored x", [](Sprite* s) { s->setMirroredX(true); }, kGreen, kRed, kWhite, kBlue},
      {"mirrored y", [](Sprite* s) { s->setMirroredY(true); }, kBlue, kWhite, kRed, kGreen},
      {"a quarter turn clockwise", [](Sprite* s) { s->setRotation(90); }, kBlue, kRed, kWhite, kGreen},
      {"negative scale", [](Sprite* s) { s->setScale(-1, 1); }, kGreen, kRed, kWhite, kBlue},
      {"a part",
       [](Sprite* s) {
         // The part is the single upper right pixel, so all four samples are green.
         s->setPart({1, 0, 1, 1});
         s->setSize({40, 40});
       },
       kGreen, kGreen, kGreen, kGreen},
      {"tinted",
       [](Sprite* s) {
         // The tint multiplies channel by channel: red and white keep their red, while green and
         // blue have none and turn black.
         s->setColor({255, 0, 0});
       },
       kRed, kBlack, kBlack, kRed},
      {"bent",
       [](Sprite* s) {
         // The order is upper left, lower left, upper right, lower right. With x from 0 to 20 the
         // picture is squeezed into x 30 to 50 of the stage, so the samples on the right hit
         // nothing.
         s->setCorners({Vec2{0, 40}, {0, 0}, {20, 40}, {20, 0}});
       },
       kRed, kBlack, kBlue, kBlack},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    scene->removeAllChildren();
    Sprite* sprite = Sprite::create(fourColors());
    sprite->setSize({40, 40});
    sprite->setPosition(50, 50);
    c.change(sprite);
    scene->addChild(sprite);
    draw();
    // A size of 40 around (50, 50) covers 30 to 69. The samples at 32, 67 and 68 lie just inside
    // the corners, those at 28 and 72 just outside the edges.
    EXPECT_EQ(at(32, 68), c.upperLeft);
    EXPECT_EQ(at(67, 68), c.upperRight);
    EXPECT_EQ(at(32, 32), c.lowerLeft);
    EXPECT_EQ(at(67, 32), c.lowerRight);
    EXPECT_EQ(at(28, 50), kBlack);
    EXPECT_EQ(at(72, 50), kBlack);
  }
}

TEST_F(Drawing, PicturesThatAreDecodedMeanwhileShowInTheFirstFrame) {
  const TestFolder folder;
  // Red is twice the column, at most 198, so it fits a byte and tells the pictures apart.
  const auto colorOf = [](int column) { return Color{static_cast<uint8_t>(2 * column), 0, 255}; };
  for (int column = 0; column < 100; ++column)
    folder.writePicture(std::to_string(column) + ".png", 1, {colorOf(column)});
  folder.writePicture("other.png", 1, {kGreen});
  for (int column = 0; column < 100; ++column) {
    Sprite* sprite = Sprite::create(std::to_string(column) + ".png");
    sprite->setAnchor({0, 0});
    sprite->setSize({1, 100});
    sprite->setX(static_cast<float>(column));
    scene->addChild(sprite);
  }
  // The sprites exist already but nothing has been drawn, so the last column has to turn green
  // although its sprite was created from 99.png.
  TextureCache::get().replace("99.png", "other.png");
  draw();
  for (int column = 0; column < 99; ++column) EXPECT_EQ(at(column, 50), colorOf(column));
  EXPECT_EQ(at(99, 50), kGreen);
}

TEST_F(Drawing, OrderOpacityAndLight) {
  Sprite* red = plain(kRed, {50, 100}, {0, 0});
  Sprite* green = plain(kGreen, {50, 50}, {0, 0});
  // Green is added later and would cover the lower half of red, but its order 0 puts it below red
  // with 1.
  scene->addChild(red, 1);
  scene->addChild(green, 0);
  red->addChild(plain(kBlue, {10, 10}, {0, 0}), -1);    // behind its parent's picture
  red->addChild(plain(kWhite, {10, 10}, {20, 20}), 0);  // before it
  draw();
  EXPECT_EQ(at(25, 40), kRed);
  EXPECT_EQ(at(5, 5), kRed);
  EXPECT_EQ(at(25, 25), kWhite);

  red->setOpacity(128);
  draw();
  // Red takes 128 of 255, and the green sprite below shows through with the other 127.
  EXPECT_EQ(at(25, 40), (Color{128, 127, 0}));
  EXPECT_EQ(at(25, 25), kWhite) << "opacity stays with the node";
  red->setCascadesOpacity(true);
  draw();
  // Blue is checked because neither the red nor the green sprite has any: what is left of the
  // white child's 255 is its share of the opacity.
  EXPECT_NEAR(at(25, 25).b, 128, 1) << "but where it cascades";

  red->setOpacity(255);
  red->setBlend(true);
  draw();
  // The point lies outside both children, so just red and green add up.
  EXPECT_EQ(at(40, 40), (Color{255, 255, 0})) << "light adds to what lies below";
}

TEST_F(Drawing, ClipsByShapes) {
  const auto square = [](Rect rect) {
    DrawNode* shape = DrawNode::create();
    shape->rectangle(rect, {0, 0, 0, 0});  // the shape cuts, not its colour
    return shape;
  };
  ColorLayer* layer = ColorLayer::create({0, 0, 0, 0}, {40, 40});
  layer->setPosition(20, 20);
  struct Case {
    const char* name;
    Node* stencil;
    bool inverted;
    Color inside, outside;
  };
  const std::vector<Case> cases{
      {"normal", square({20, 20, 40, 40}), false, kRed, kBlack},
      {"inverted", square({20, 20, 40, 40}), true, kBlack, kRed},
      {"a layer", layer, false, kRed, kBlack},
      {"nothing drawn", DrawNode::create(), false, kBlack, kBlack},
      {"nothing drawn, inverted", DrawNode::create(), true, kRed, kRed},
      {"no stencil, inverted", nullptr, true, kRed, kRed},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    ClippingNode* clip = ClippingNode::create(c.stencil);
    clip->setInverted(c.inverted);
    // The stencil moves with its clip: 20 to 60 becomes 30 to 70, so x 25 is outside and 40
    // inside. The child's -10 cancels the move, and red would fill the whole stage if nothing were
    // cut.
    clip->setPosition(10, 0);
    clip->addChild(plain(kRed, {100, 100}, {-10, 0}));
    scene->addChild(clip);
    draw();
    EXPECT_EQ(at(40, 40), c.inside);
    EXPECT_EQ(at(25, 40), c.outside);
    EXPECT_EQ(at(80, 80), c.outside);
    // The clip has to go before the next case, or its red would still lie below the next one.
    clip->removeFromParent();
  }
}

TEST_F(Drawing, ClipsByPicturesAndByNodesOfTheStage) {
  // Half of the picture is nearly transparent.
  Texture* half = Texture::fromPixels(2, 1, pixelsOf({{255, 255, 255, 5}, {255, 255, 255, 100}}));
  half->setSmooth(false);
  Sprite* stencil = Sprite::create(half);
  stencil->setSize({100, 100});
  stencil->setPosition(50, 50);
  ClippingNode* clip = ClippingNode::create(stencil);
  clip->addChild(plain(kRed, {100, 100}, {0, 0}));
  scene->addChild(clip);
  draw();
  EXPECT_EQ(at(25, 50), kRed) << "without a threshold the whole rectangle cuts";
  // The left half has an alpha of 5 / 255, about 0.02, and falls below 0.05; the right half with
  // 100 / 255, about 0.39, stays.
  clip->setAlphaThreshold(0.05f);
  draw();
  EXPECT_EQ(at(25, 50), kBlack);
  EXPECT_EQ(at(75, 50), kRed);

  // A shown node cuts where it stands, whatever the clipper's place, and for two of them.
  Node* layer = Node::create();
  layer->setPosition(30, 30);
  layer->addChild(plain(kGreen, {20, 20}, {0, 0}));
  scene->addChild(layer, -1);
  clip->setAlphaThreshold(0);
  clip->setStencil(layer);
  // The layer belongs to the scene, so its square cuts at 30 to 50 for both clippers. Red shows
  // inside it, and the inverted clipper shows its blue strip, y 35 to 44, to the left and right.
  clip->setPosition(-7, 0);
  ClippingNode* other = ClippingNode::create(layer);
  other->setInverted(true);
  other->addChild(plain(kBlue, {100, 10}, {0, 35}));
  scene->addChild(other);
  draw();
  EXPECT_EQ(at(40, 40), kRed);
  EXPECT_EQ(at(28, 40), kBlue);
  EXPECT_EQ(at(60, 40), kBlue);
  EXPECT_EQ(at(60, 60), kBlack);
  // The cut follows the layer in the next draw. It now runs from 50 to 70, so (40, 40) is outside
  // and (60, 60) inside.
  layer->setPosition(50, 50);
  draw();
  EXPECT_EQ(at(40, 40), kBlue);
  EXPECT_EQ(at(60, 60), kRed);
}

TEST_F(Drawing, ClipsNest) {
  const auto clipTo = [](Rect rect, bool inverted) {
    DrawNode* shape = DrawNode::create();
    shape->rectangle(rect, kWhite);
    ClippingNode* clip = ClippingNode::create(shape);
    clip->setInverted(inverted);
    return clip;
  };
  // Red is left where all three agree: y below 60 from outer, x from 30 on from the inverted
  // middle, x from 20 to 79 from inner. Each black sample fails one of them.
  ClippingNode* outer = clipTo({0, 0, 100, 60}, false);
  ClippingNode* middle = clipTo({0, 0, 30, 100}, true);
  ClippingNode* inner = clipTo({20, 0, 60, 100}, false);
  scene->addChild(outer);
  outer->addChild(middle);
  middle->addChild(inner);
  inner->addChild(plain(kRed, {100, 100}, {0, 0}));
  // (90, 2) lies outside the inner clip, so green shows there only if the end of a nested clip
  // brings back the one around it.
  outer->addChild(plain(kGreen, {100, 5}, {0, 0}));  // behind the inner clips, in the outer one
  scene->addChild(plain(kBlue, {100, 5}, {0, 90}));  // behind all clips
  draw();
  EXPECT_EQ(at(50, 30), kRed);
  EXPECT_EQ(at(25, 30), kBlack) << "cut by the middle one";
  EXPECT_EQ(at(90, 30), kBlack) << "cut by the inner one";
  EXPECT_EQ(at(50, 80), kBlack) << "cut by the outer one";
  EXPECT_EQ(at(90, 2), kGreen);
  EXPECT_EQ(at(5, 92), kBlue);
}

// Widgets clip what scrolls by an upright rectangle.
class Window : public Node {
 public:
  explicit Window(Rect rect) : rect_(rect) {}
  void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) override {
    // rect_ is handed over without parentToWorld, so moving the node does not move the cut. The
    // pop has to follow the visit of the children, or nodes drawn later would be cut too.
    painter.pushRect(rect_);
    Node::visit(painter, parentToWorld, parentOpacity);
    painter.popRect();
  }

 private:
  Rect rect_;
};

TEST_F(Drawing, ClipsByRectangles) {
  // Outer covers 10 to 59 and inner x 40 to 99. Nested rectangles intersect, which leaves red x 40
  // to 59 and y 10 to 59; the samples at 59 and 60 lie on both sides of that edge.
  const auto outer = Held<Window>::adopt(new Window({10, 10, 50, 50}));
  const auto inner = Held<Window>::adopt(new Window({40, 0, 60, 100}));
  scene->addChild(outer.get());
  outer->addChild(plain(kGreen, {100, 100}, {0, 0}));
  outer->addChild(inner.get());
  inner->addChild(plain(kRed, {100, 100}, {0, 0}));
  scene->addChild(plain(kBlue, {5, 5}, {0, 0}));
  draw();
  EXPECT_EQ(at(20, 20), kGreen);
  EXPECT_EQ(at(50, 20), kRed);
  EXPECT_EQ(at(59, 59), kRed);
  EXPECT_EQ(at(60, 60), kBlack);
  EXPECT_EQ(at(9, 20), kBlack);
  EXPECT_EQ(at(2, 2), kBlue);
}

TEST_F(Drawing, NineSlicesKeepTheirCorners) {
  const TestFolder folder;
  // A frame of one red pixel around a green middle of 2 x 2.
  folder.writePicture("frame.png", 4,
                      {kRed, kRed, kRed, kRed, kRed, kGreen, kGreen, kRed,  //
                       kRed, kGreen, kGreen, kRed, kRed, kRed, kRed, kRed});
  NineSlice* frame = NineSlice::create("frame.png", {1, 1, 2, 2});
  frame->texture()->setSmooth(false);
  EXPECT_EQ(frame->size(), (Size{4, 4}));
  // Around (50, 50) the frame spans x 10 to 89 and y 20 to 79. Its border stays one unit thick, so
  // 10 is red and 11 already green.
  frame->setSize({80, 60});
  frame->setPosition(50, 50);
  scene->addChild(frame);
  draw();
  for (const auto& [x, y] : {std::pair{10, 50}, {89, 50}, {50, 20}, {50, 79}}) EXPECT_EQ(at(x, y), kRed);
  for (const auto& [x, y] : {std::pair{11, 50}, {88, 50}, {50, 21}, {50, 78}}) EXPECT_EQ(at(x, y), kGreen);
  EXPECT_EQ(NineSlice::create("none.png"), nullptr);
}

TEST_F(Drawing, BarsFillFromTheirMidpoint) {
  Sprite* picture = Sprite::create(fourColors());
  picture->setSize({80, 20});
  ProgressNode* bar = ProgressNode::create(picture);
  bar->setPosition(50, 50);
  bar->setMidpoint({0, 0.5f});
  scene->addChild(bar);
  // 62.5 percent of 80 units are 50, so the bar that begins at x 10 ends at 60: 59 shows and 60
  // does not.
  bar->setPercent(62.5f);
  draw();
  EXPECT_EQ(at(10, 55), kRed);
  EXPECT_EQ(at(59, 55), kGreen) << "the picture is cut, not squeezed";
  EXPECT_EQ(at(60, 55), kBlack);
  bar->setMidpoint({1, 0.5f});
  // With the midpoint on the right the bar grows leftward: 25 percent are 20 units, from 70 to 90.
  bar->setPercent(25);
  draw();
  EXPECT_EQ(at(69, 55), kBlack);
  EXPECT_EQ(at(71, 55), kGreen);
  bar->setPercent(250);
  EXPECT_EQ(bar->percent(), 100);
  bar->setPercent(-1);
  EXPECT_EQ(bar->percent(), 0);
}

TEST_F(Drawing, ShadersDecideTheLook) {
  Sprite* sprite = plain({200, 100, 40}, {100, 100}, {0, 0});
  scene->addChild(sprite);
  const auto shown = [&](Shader* shader) {
    sprite->setShader(shader);
    draw();
    return at(50, 50);
  };
  // Darkening leaves three quarters of each channel.
  EXPECT_EQ(shown(Shader::darkening()), (Color{150, 75, 30}));
  Shader* swap = Shader::create(
      "uniform vec2 gain;\n"
      "void main() { gl_FragColor = texture2D(picture, v_texture).bgra * vec4(gain, 1.0, 1.0); }");
  swap->setUniform("gain", {1, 0});
  // Swapped, the colour is 40, 100, 200; the gain keeps the first and clears the second.
  EXPECT_EQ(shown(swap), (Color{40, 0, 200}));
  // A shader that cannot be compiled leaves the ordinary look, as nullptr does.
  EXPECT_EQ(shown(Shader::create("this is no shader")), (Color{200, 100, 40}));
  EXPECT_EQ(shown(nullptr), (Color{200, 100, 40}));
}

TEST_F(Drawing, ShapesHaveABorder) {
  DrawNode* shape = DrawNode::create();
  scene->addChild(shape);
  shape->polygon({{20, 20}, {80, 20}, {80, 80}, {20, 80}}, kRed, 4, kGreen);
  shape->line({0, 10}, {100, 10}, kBlue);
  draw();
  EXPECT_EQ(at(50, 50), kRed);
  // A border of 4 reaches 2 units outward from the edge at 20, so 18 is still green and 17 black.
  EXPECT_EQ(at(19, 50), kGreen);
  EXPECT_EQ(at(18, 18), kGreen) << "the corner is filled";
  EXPECT_EQ(at(17, 50), kBlack);
  EXPECT_EQ(at(50, 9), kBlue);
  EXPECT_EQ(at(50, 8), kBlack);
  shape->clear();
  draw();
  EXPECT_EQ(at(50, 50), kBlack);
}

TEST_F(Drawing, ColorLayersFillTheirSize) {
  ColorLayer* layer = ColorLayer::create();
  EXPECT_EQ(layer->opacity(), 0);
  EXPECT_EQ(layer->size(), (Size{100, 100}));
  ColorLayer* part = ColorLayer::create({255, 0, 0, 128}, {50, 50});
  scene->addChild(plain(kWhite, {100, 100}, {0, 0}));
  scene->addChild(part);
  scene->addChild(layer);
  draw();
  // Red with 128 over white: red stays 255, green and blue keep 127 of their 255.
  EXPECT_EQ(at(25, 25), (Color{255, 127, 127}));
  EXPECT_EQ(at(75, 75), kWhite);
}

TEST_F(Drawing, ALostContextBringsEverythingBack) {
  const TestFolder folder;
  folder.writePicture("red.png", 1, {kRed});
  Sprite* fromFile = Sprite::create("red.png");
  fromFile->setPosition(10, 10);
  fromFile->setSize({20, 20});
  scene->addChild(fromFile);
  // This texture has no file from which it could be read again, unlike the one above.
  Sprite* fromPixels = plain(kGreen, {20, 20}, {50, 50});
  fromPixels->setShader(Shader::darkening());
  scene->addChild(fromPixels);
  draw();
  int events = 0;
  const EventHandle handle = listenToEvent(kRendererRecreated, -1, [&](const Value&) { ++events; });
  EXPECT_FALSE(screen()->isContextLost());
  screen()->renewContext();
  ignoreEvent(handle);
  draw();
  EXPECT_EQ(events, 1);
  EXPECT_EQ(at(10, 10), kRed);
  // Three quarters of 255 are 191, so the shader works in the new context too.
  EXPECT_EQ(at(60, 60), (Color{0, 191, 0}));
}

TEST_F(Drawing, SmallPicturesShareOneCall) {
  for (int i = 0; i < 200; ++i) {
    // Each sprite brings a texture of its own, so a single call means that separate textures do
    // not split the drawing.
    scene->addChild(plain({static_cast<uint8_t>(i), 0, 0}, {1, 1}, {static_cast<float>(i % 100), 0}));
  }
  scene->addChild(ColorLayer::create({0, 0, 0, 10}));
  scene->addChild(ColorLayer::create({0, 0, 0, 0}));  // costs nothing
  draw();
  EXPECT_EQ(screen()->statistics().drawCalls, 1);
  // 200 sprites and the one visible layer have four corners each.
  EXPECT_EQ(screen()->statistics().vertices, 201 * 4);
}

}  // namespace
}  // namespace engine
