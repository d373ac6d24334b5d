/*
 * Spreads the main screen's buttons over two columns, the bottom row and the side menu, as the
 * server's reply says. Arrange first empties the lists and lets assign sort each named button into
 * one, moving it to that panel. Only then does it close the groups up, because the final places
 * depend on which buttons show. Group slots are recorded once through add and stay fixed, while
 * the button lists change with each filled reply.
 */
#include "Classes/scene/hub/button_layout.h"

#include <algorithm>
#include <span>

#include "Classes/scene/hub/slide_left_menu.h"
#include "net/replies/account_replies.h"

using engine::Node;
using engine::Vec2;

namespace {

// The server's "mainpos". Below the bottom row and between it and kHidden, odd is left and even is right.
constexpr int kFirstOfBottom = 11;
constexpr int kLastOfBottom = 16;
constexpr int kHidden = 19;

Node* companionOf(const Node& button) {
  return button.parent() ? button.parent()->childByName(button.name() + "_1") : nullptr;
}

bool hasVisibleCompanion(const Node& button) {
  const Node* companion = companionOf(button);
  return companion && companion->isVisible();
}

// Hidden buttons take no slot, and those beyond the last slot stay where they are. A visible but
// fully transparent button does keep its slot here, unlike in the bottom row, where isSeen also
// checks the opacity.
void closeUpColumn(const ButtonLayout::Group& column) {
  size_t taken = 0;
  for (Node* button : column.buttons)
    if ((button->isVisible() || hasVisibleCompanion(*button)) && taken < column.slots.size())
      placeWithCompanion(*button, column.slots[taken++]);
}

// The first two slots are the row's ends. What shows of the three between them is centred.
void closeUpBottom(const ButtonLayout::Group& row) {
  constexpr size_t kEnds = 2;
  constexpr Vec2 kInwards{40, 0};
  for (size_t i = 0; i < row.buttons.size(); ++i) placeWithCompanion(*row.buttons[i], row.slots[i]);
  if (row.buttons.size() <= kEnds) return;

  std::vector<Node*> shown;
  std::ranges::copy_if(std::span(row.buttons).subspan(kEnds), std::back_inserter(shown),
                       [](const Node* button) { return isSeen(*button); });
  // With the middle slots at x 200, 300 and 400, one button goes to 300 and two go to 240 and 360.
  // Three keep the slots they have just been given.
  if (shown.size() == 1) placeWithCompanion(*shown[0], row.slots[3]);
  if (shown.size() == 2) {
    placeWithCompanion(*shown[0], row.slots[2] + kInwards);
    placeWithCompanion(*shown[1], row.slots[4] - kInwards);
  }
}

}  // namespace

bool isSeen(const Node& button) {
  return (button.isVisible() && button.shownOpacity() > 0) || hasVisibleCompanion(button);
}

void placeWithCompanion(Node& button, Vec2 place) {
  button.setPosition(place);
  if (Node* companion = companionOf(button)) companion->setPosition(place);
}

void moveToParent(Node& node, Node& parent) {
  if (node.parent() == &parent) return;
  // The parent may hold the last reference, so this one keeps the node alive until the new parent
  // has it.
  const engine::Held<Node> alive = &node;
  node.removeFromParent(false);
  parent.addChild(&node);
}

void ButtonLayout::Group::add(Node* button, const char* name) {
  button->setName(name);
  buttons.push_back(button);
  slots.push_back(button->position());
}

Node* ButtonLayout::find(const std::string& name) const {
  // An earlier reply may have moved the button, so every place it can be in is searched.
  for (const Node* panel : {left.panel, right.panel, bottom.panel, sideMenu->frame()})
    if (Node* node = panel->childByName(name)) return node;
  return nullptr;
}

void ButtonLayout::arrange(const ButtonStateRsp& states, Node* lastOfLeft) {
  // An empty reply keeps the lists as they were and just closes the groups up again.
  if (!states.buttons.empty()) {
    for (auto* list : {&left.buttons, &right.buttons, &bottom.buttons, &sideButtons}) list->clear();
    for (const ButtonPlace& place : states.buttons) assign(place);
  }
  if (lastOfLeft && std::ranges::count(left.buttons, lastOfLeft) == 0) left.buttons.push_back(lastOfLeft);
  closeUpColumn(left);
  closeUpColumn(right);
  closeUpBottom(bottom);
  sideMenu->sortButtons(sideButtons);
}

void ButtonLayout::assign(const ButtonPlace& place) {
  Node* button = place.iconid.empty() ? nullptr : find(place.iconid);
  if (!button) return;
  const int position = place.mainpos;
  const bool toBottom = position >= kFirstOfBottom && position <= kLastOfBottom;
  const size_t slot = toBottom ? position - kFirstOfBottom : 0;
  // closeUpBottom indexes the slots by list position, so the list may not outgrow them. With five
  // slots, mainpos 15 gives slot 4 and fits, while 16 gives 5 and the button stays as it was.
  if (toBottom && std::max(slot, bottom.buttons.size()) >= bottom.slots.size()) return;  // no room

  std::vector<Node*> both{button};
  // Collected before anything moves: a companion is found among the button's siblings, and no
  // longer once the button has changed its parent alone.
  if (Node* companion = companionOf(*button)) both.push_back(companion);
  for (Node* node : both) node->setScale(1);

  if (position >= kHidden || (position <= 0 && place.boxpos <= 0)) {
    for (Node* node : both) node->setVisible(false);
  } else if (position <= 0) {
    for (Node* node : both) sideMenu->addNodeToFrame(node, place.boxpos);
    // Listed for sorting only if the side menu has really taken it in.
    if (button->parent() == sideMenu->frame()) sideButtons.push_back(button);
  } else {
    Group& group = toBottom ? bottom : position % 2 == 1 ? left : right;
    for (Node* node : both) moveToParent(*node, *group.panel);
    // Not the final place, as closing up goes by the order in the list. A column's button starts
    // from the first slot, so each column needs at least one.
    placeWithCompanion(*button, group.slots[slot]);
    group.buttons.push_back(button);
  }
}
