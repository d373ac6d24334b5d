/*
 * Draws the stencil and then the node itself between the painter's marks, which must come in the
 * order beginClip, beginClipped, endClip.
 */
#include "engine/draw/clipping_node.h"

#include "engine/draw/painter.h"

namespace engine {

ClippingNode* ClippingNode::create(Node* stencil) {
  ClippingNode* node = createWith<ClippingNode>();
  if (node) node->setStencil(stencil);
  return node;
}

void ClippingNode::visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) {
  if (!isVisible()) return;
  painter.beginClip(inverted_, alphaThreshold_);
  // Without a stencil the shape is empty: nothing shows, or everything when inverted.
  if (stencil_) {
    const Node* holder = stencil_->parent();
    stencil_->visit(painter, holder ? holder->toWorld() : parentToWorld * toParent(), 1);
  }
  painter.beginClipped();
  Node::visit(painter, parentToWorld, parentOpacity);
  painter.endClip();
}

}  // namespace engine
