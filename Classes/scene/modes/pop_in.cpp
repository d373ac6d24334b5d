/*
 * Builds the growth of an order's bubble, icons and counts: each node is set to scale 0 at once
 * and brought back by actions, so that nothing shows at full size before its turn. With
 * kCustomerPop, and all started together, the bubble settles after 0.17 s, an icon after 0.37 s
 * and a count after 0.45 s.
 */
#include "Classes/scene/modes/pop_in.h"

#include "engine/stage/actions.h"

using namespace engine;

namespace {

float takeScale(Node& node) {
  const float scale = node.scale();
  node.setScale(0);
  return scale;
}

Action* growing(Node& bubble, const PopTimes& times) {
  const float scale = takeScale(bubble);
  bubble.setVisible(true);
  return sequence({scaleTo(times.grow, scale * 1.2f), scaleTo(times.settle, scale)});
}

}  // namespace

void popIn(Node& bubble, const PopTimes& times) { bubble.run(growing(bubble, times)); }

void popInFromCorner(Node& bubble, const PopTimes& times) {
  const auto restore = [&bubble, anchor = bubble.anchor(), position = bubble.position()] {
    bubble.setAnchor(anchor);
    bubble.setPosition(position);
  };
  // Read before the anchor changes and growing() sets the scale to 0, as the corner of the
  // full-sized bubble is needed.
  const Rect box = bubble.box();
  bubble.setAnchor({0, 0});
  bubble.setPosition(box.x, box.y);
  bubble.run(sequence({growing(bubble, times), call(restore)}));
}

void popInIcon(Node& icon, const PopTimes& times) {
  const float scale = takeScale(icon);
  icon.run(sequence({wait(times.iconDelay), scaleTo(times.grow, scale * 1.2f),
                     scaleTo(times.iconSettle, scale * 0.8f), scaleTo(times.iconSettle, scale)}));
}

void popInCount(Node& count) { count.run(sequence({wait(0.35f), scaleTo(0.1f, takeScale(count))})); }

// The scales are absolute, so this suits a node that rests at 1.
Action* swell() { return sequence({scaleTo(0.12f, 1.3f), wait(0.15f), scaleTo(0.12f, 1)}); }
