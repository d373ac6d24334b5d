#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/counted.h"
#include "engine/base/geometry.h"

namespace engine {

class Node;

// A finger on the screen; all points are in design units.
struct Touch {
  int finger = 0;
  Vec2 point;
  Vec2 start;
  Vec2 previous;
  Vec2 pointIn(const Node& node) const;
};

// What listeners have in common: where they are registered, if anywhere.
class InputListener : public Counted {
 public:
  bool isRegistered() const { return registration_ != 0; }

 private:
  friend class Input;
  Node* node_ = nullptr;
  int priority_ = 0;
  uint64_t registration_ = 0;  // a new number each time it is added
};

// Gets one finger at a time. began returning true claims the finger: moved, ended and cancelled
// then come here, wherever the finger is. A claimed touch that is swallowed reaches nothing
// further.
struct TouchListener : InputListener {
  std::function<bool(const Touch&)> began;
  std::function<void(const Touch&)> moved;
  std::function<void(const Touch&)> ended;
  std::function<void(const Touch&)> cancelled;
  bool swallows = false;
};

// Gets the touches that nobody swallowed, together, after all listeners for single fingers.
struct TouchesListener : InputListener {
  std::function<void(const std::vector<Touch>&)> began;
  std::function<void(const std::vector<Touch>&)> moved;
  std::function<void(const std::vector<Touch>&)> ended;
  std::function<void(const std::vector<Touch>&)> cancelled;
};

enum class TouchPhase { began, moved, ended, cancelled };

// Key codes that the game knows. Back is the phone's key and Escape on a desktop.
constexpr int kKeyBack = 6;

// Who hears fingers, keys and the mouse wheel.
//
// Order: fixed priorities below 0, then listeners bound to nodes, last drawn first, then the other
// fixed priorities. The list is taken when the finger goes down: listeners added meanwhile do
// not hear this touch, removed ones and those whose node left the stage hear nothing more. A
// node that only goes from one parent to another keeps its touches.
//
// A node's listener is silent off stage and dropped when the node is destroyed, not at clean-up.
// Listeners ignore whether their node is visible; widgets test that themselves.
class Input {
 public:
  static Input& get();

  // A listener has one place: adding it again moves it.
  void add(TouchListener* listener, Node* node);
  void add(TouchListener* listener, int fixedPriority);
  void add(TouchesListener* listener, Node* node);
  void remove(const Counted* listener);  // twice, or an unknown one, does nothing

  // Keys go to every node on stage that asked for them, topmost first; so does the wheel. A
  // node has one handler for each; asking again replaces it.
  void listenToKeys(Node* node, std::function<void(int code, bool pressed)> handler);
  void ignoreKeys(Node* node);
  void listenToWheel(Node* node, std::function<void(float y)> handler);

  // Called by the window, and by tests in its place; carried out in step 2 of the next frame.
  void touch(TouchPhase phase, int finger, Vec2 designPoint);
  void key(int code, bool pressed);
  void wheel(float y);
  void cancelTouches();  // on entering the background
  // The nodes whose listeners hold a finger that is down, topmost first.
  std::vector<Node*> takers(int finger) const;
  // Anything else that must keep its place among them: typed text.
  void inOrder(std::function<void()> event);

 private:
  struct Home;
  struct Finger;
  struct State;
  Input();
  ~Input();
  void enroll(InputListener* listener, Node* node, int priority);
  void runQueue();
  void carryOut(TouchPhase phase, const std::vector<Touch>& batch);
  void clear();  // fingers, waiting events and fixed listeners go with the stage
  std::unique_ptr<State> state_;
};

}  // namespace engine
