/*
 * Lays a dark veil over the level while a booster waits for its cell, with a line of text that
 * explains it. The veil is clipped by a stencil, which leaves the board and the booster's button
 * bright. Touches within touchRect are passed on and the mask stays; one elsewhere is taken and
 * closes it.
 */
#include "Classes/scene/play/tool_mask_layer.h"

#include <numbers>

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/color_layer.h"
#include "engine/draw/draw_node.h"
#include "engine/draw/label.h"
#include "engine/draw/nine_slice.h"
#include "engine/stage/actions.h"

using namespace engine;

ToolMaskLayer* ToolMaskLayer::create(int tool) { return createWith<ToolMaskLayer>(tool); }

bool ToolMaskLayer::init(int tool) {
  if (!Layer::init()) return false;
  addVeil(tool);
  addExplanation(tool);
  // This is a little smaller than the bright hole: it leaves out 20 at the bottom and 10 at the
  // top, so a touch on that rim closes the mask.
  touchRect = {0, screenMargin().y + 110, size().width, 660};
  setTouchEnabled(true);
  return true;
}

void ToolMaskLayer::addVeil(int tool) {
  DrawNode* holes = DrawNode::create();
  holes->rectangle({0, screenMargin().y + 90, size().width, 690}, {});
  std::vector<Vec2> circle;
  // 180 points, two degrees apart, make a circle of radius 40 around the button.
  for (int degrees = 0; degrees < 360; degrees += 2)
    circle.push_back(boosterPlace(tool) +
                     Vec2{40, 0}.rotated({}, static_cast<float>(degrees) * std::numbers::pi_v<float> / 180));
  holes->polygon(circle, {});

  ClippingNode* clip = ClippingNode::create(holes);
  // Inverted, the clip draws the veil where the stencil is not; otherwise only the board and the
  // button would be dark.
  clip->setInverted(true);
  clip->addChild(ColorLayer::create({0, 0, 0, 155}));
  addChild(clip);
}

void ToolMaskLayer::addExplanation(int tool) {
  const float height = fromTop(950);
  // Without its picture the shade is left out, and the text still appears.
  if (NineSlice* shade = NineSlice::create("ui/kit/shade.png", {0, 0, 72, 48}, {24, 22, 24, 4})) {
    shade->setSize({510, 124});  // the level's guests stand here
    shade->setPosition(size().width / 2, height);
    addChild(shade);
  }
  if (const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(tool))
    addPicture(*this, item->getPath(), {150, height});
  // The texts are numbered from the tool less 3, so tool 4 reads "toolMess1".
  Label* text = Label::create(EvtLayer::getzhstr(fillText("toolMess%d", {tool - 3})), "黑体", 30);
  text->setOutline({60, 34, 12}, 2);
  text->setBox({330, 200});
  text->setAlignment(Align::start, Align::center);
  text->setAnchor({0, 0.5f});
  text->setPosition(size().width / 2 - 100, height);
  addChild(text);
}

bool ToolMaskLayer::onTouchBegan(const Touch& touch) {
  if (touchRect.contains(touch.pointIn(*this))) return false;
  // The short wait lets the handling of this touch end before the layer goes.
  run(sequence({wait(0.05f), removeSelf()}));
  return true;
}
