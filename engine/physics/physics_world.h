#pragma once

#include <memory>

#include "engine/base/geometry.h"

namespace engine {

class Node;

// Lets the bodies (body.h) of all nodes below one node fall and collide, in that node's space. It moves only
// when its owner steps it. Code and actions may move a node at any time: its body is there in the next step.
// A node that is taken away leaves the world. Engine thread only.
class PhysicsWorld {
 public:
  PhysicsWorld();
  ~PhysicsWorld();

  Vec2 gravity() const;  // points a second squared; (0, -980) at first
  void setGravity(Vec2 gravity);

  // So many steps of this length; then the nodes stand where their bodies are.
  void step(Node& space, float seconds, int times = 1);

 private:
  struct State;
  struct Twin;
  void collect(Node& parent, const Transform& parentToSpace);

  std::unique_ptr<State> state_;
};

}  // namespace engine
