#pragma once

#include "engine/stage/node.h"

namespace engine {

// Shows its children only inside a shape, or only outside it when inverted.
//
// The shape is whatever another node draws; its colours and opacity don't matter. A stencil
// without a parent stands in this node's space; it is not on stage, so its actions wait. One that has a
// parent stays visible there and cuts where it stands. Several clippers may share a stencil, and clips nest.
class ClippingNode : public Node {
 public:
  static ClippingNode* create(Node* stencil = nullptr);

  Node* stencil() const { return stencil_.get(); }
  void setStencil(Node* stencil) { stencil_ = stencil; }
  bool isInverted() const { return inverted_; }
  void setInverted(bool inverted) { inverted_ = inverted; }
  // Pixels of the stencil's pictures below this alpha (0 to 1) are no part of the shape. At 0 a
  // picture cuts with its whole rectangle.
  void setAlphaThreshold(float alpha) { alphaThreshold_ = alpha; }

  void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) override;

 private:
  Held<Node> stencil_;
  bool inverted_ = false;
  float alphaThreshold_ = 0;
};

}  // namespace engine
