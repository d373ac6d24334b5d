/*
 * Runs a menu of items under a single finger. A touch is taken only if it begins on a visible,
 * enabled item; from then on finger_ marks the menu as busy, and select() moves the highlight to
 * the item under the finger, or to none. Lifting the finger clears both and then activates the
 * item beneath it.
 */
#include "engine/widgets/menu.h"

#include "engine/draw/label.h"

namespace engine {

MenuItem* MenuItem::create(Node* normal, Node* selected, Node* disabled, Handler handler) {
  return createWith<MenuItem>(normal, selected, disabled, std::move(handler));
}

MenuItem* MenuItem::createWithText(const std::string& text, const std::string& font, float fontSize,
                                   Handler handler) {
  return create(Label::create(text, font, fontSize), nullptr, nullptr, std::move(handler));
}

bool MenuItem::init(Node* normal, Node* selected, Node* disabled, Handler handler) {
  setAnchor({0.5f, 0.5f});
  handler_ = std::move(handler);
  looks_[1] = selected;
  looks_[2] = disabled;
  // These come before setNormal(), whose show() hides the ones that don't fit the state.
  for (Node* look : {selected, disabled}) place(look);
  setNormal(normal);
  return Node::init();
}

void MenuItem::setNormal(Node* look) {
  if (looks_[0]) looks_[0]->removeFromParent();
  looks_[0] = look;
  place(look);
  if (look) setSize(look->size());
  show();
}

void MenuItem::place(Node* look) {
  if (!look) return;
  look->setPosition(look->anchor().x * look->size().width, look->anchor().y * look->size().height);
  addChild(look);
}

void MenuItem::setEnabled(bool enabled) {
  enabled_ = enabled;
  show();
}

void MenuItem::show() {
  // Disabled wins over selected. A disabled item without a disabled node has wanted 2 but shown 0,
  // so the normal node stays.
  const size_t wanted = !enabled_ ? 2 : selected_ ? 1 : 0;
  const size_t shown = looks_[wanted] ? wanted : 0;
  // With a single picture there is nothing to switch, and its owner may have hidden it.
  if (!looks_[1] && !looks_[2]) return;
  for (size_t i = 0; i < 3; ++i) {
    if (looks_[i]) looks_[i]->setVisible(i == shown);
  }
}

void MenuItem::selected() {
  selected_ = true;
  show();
}

void MenuItem::unselected() {
  selected_ = false;
  show();
}

void MenuItem::activate() {
  // The handler may drop the item or set another handler, so the item and a copy of the handler
  // are held through the call.
  const Held<MenuItem> alive = this;
  if (const Handler handler = enabled_ ? handler_ : nullptr) handler(this);
}

Menu* Menu::create(const std::vector<MenuItem*>& items) {
  Menu* menu = createWith<Menu>();
  if (!menu) return nullptr;
  for (MenuItem* item : items) menu->addChild(item);
  return menu;
}

bool Menu::init() {
  if (!Layer::init()) return false;
  setTouchEnabled(true);
  return true;
}

void Menu::stack(float gap) {
  const std::vector<Held<Node>> items = children();
  // Starting at minus one gap leaves gaps only between items: two of height 40 with gap 10 make
  // 90, so their middles lie at 25 and -25.
  float height = -gap;
  for (const Held<Node>& item : items) height += item->size().height * item->scaleY() + gap;
  float top = height / 2;
  for (const Held<Node>& item : items) {
    const float own = item->size().height * item->scaleY();
    item->setPosition(0, top - own / 2);
    top -= own + gap;
  }
}

MenuItem* Menu::itemAt(const Touch& touch) const {
  const std::vector<Held<Node>> items = children();
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    auto* found = dynamic_cast<MenuItem*>(item->get());
    if (!found || !found->isVisible() || !found->isEnabled()) continue;
    if (Rect{0, 0, found->size().width, found->size().height}.contains(touch.pointIn(*found))) return found;
  }
  return nullptr;
}

void Menu::select(MenuItem* item) {
  if (chosen_ == item) return;
  // chosen_ changes before the callbacks run, and old keeps the former item alive until
  // unselected() returns.
  const Held<MenuItem> old = std::exchange(chosen_, Held<MenuItem>(item));
  if (old) old->unselected();
  if (item) item->selected();
}

bool Menu::onTouchBegan(const Touch& touch) {
  if (finger_ >= 0 || !isVisibleWithParents()) return false;
  MenuItem* item = itemAt(touch);
  if (!item) return false;
  finger_ = touch.finger;
  select(item);
  return true;
}

void Menu::onTouchMoved(const Touch& touch) { select(itemAt(touch)); }

void Menu::onTouchEnded(const Touch& touch) {
  const Held<MenuItem> item = itemAt(touch);
  // The menu is reset before activate(), since the handler may remove it; nothing of the menu is
  // used afterwards.
  finger_ = -1;
  select(nullptr);
  if (item) item->activate();
}

void Menu::onTouchCancelled(const Touch&) {
  finger_ = -1;
  select(nullptr);
}

void Menu::onExit() {
  // If finger_ stayed set, onTouchBegan() would refuse new touches once the menu is back.
  finger_ = -1;
  select(nullptr);
  Layer::onExit();
}

}  // namespace engine
