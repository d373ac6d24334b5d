#pragma once

#include <functional>
#include <string>

#include "engine/input/layer.h"

namespace engine {

// Something to choose in a menu: up to three nodes, of which the one for its state shows. Hiding the
// node of a picture does not keep the item from being clicked.
class MenuItem : public Node {
 public:
  using Handler = std::function<void(MenuItem*)>;

  // The nodes for selected and disabled may be missing; then the normal one stays.
  static MenuItem* create(Node* normal, Node* selected, Node* disabled, Handler handler);
  static MenuItem* createWithText(const std::string& text, const std::string& font, float fontSize,
                                  Handler handler);
  bool init(Node* normal, Node* selected, Node* disabled, Handler handler);

  Node* normal() const { return looks_[0].get(); }
  void setNormal(Node* look);  // takes its size
  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);
  void setHandler(Handler handler) { handler_ = std::move(handler); }

  // While a finger is on it.
  virtual void selected();
  virtual void unselected();
  virtual void activate();  // calls the handler

 private:
  void place(Node* look);
  void show();

  Held<Node> looks_[3];
  Handler handler_;
  bool enabled_ = true;
  bool selected_ = false;
};

// Lets a finger choose among its items. It stands on its lower left corner, has the window's size
// and takes only touches on an item.
class Menu : public Layer {
 public:
  static Menu* create(const std::vector<MenuItem*>& items = {});
  bool init() override;

  // One below the other, about the menu's position, with this room between them.
  void stack(float gap);

  bool onTouchBegan(const Touch& touch) override;
  void onTouchMoved(const Touch& touch) override;
  void onTouchEnded(const Touch& touch) override;
  void onTouchCancelled(const Touch& touch) override;
  void onExit() override;

 private:
  MenuItem* itemAt(const Touch& touch) const;
  void select(MenuItem* item);

  Held<MenuItem> chosen_;
  int finger_ = -1;
};

}  // namespace engine
