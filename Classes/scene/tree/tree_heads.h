#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/stage/node.h"

class FriendsList;
class HeadBtn;
class StageMarkers;

// The heads on a tree: its owner's, which bobs and walks, and those of the owner's friends, each at the stage
// that the player has reached. Heads at one stage are stacked. One whose stage has no marker is hidden.
class TreeHeads : public engine::Node {
 public:
  static TreeHeads* create(const StageMarkers* markers) { return engine::createWith<TreeHeads>(markers); }
  using Node::init;
  bool init(const StageMarkers* markers);

  void addOwner(const std::string& id, int stage, const std::string& label);  // first of all
  void renameOwner(const std::string& id);
  const std::string& ownerId() const;
  void addFriends(const FriendsList& friends);
  void keepOnly(const FriendsList& friends);  // and the owner
  void showAll(bool visible);
  HeadBtn* head(const std::string& id) const;  // null when there is none

  void setOwnerStage(int stage);
  void stack();                         // moves nothing
  void place();                         // all, at once
  void refresh(const std::string& id);  // its picture, and a friend's place
  void stopOwner();                     // it stands still at its stage
  // It jumps to its stage, and after a rest it bobs again and calls back.
  void walkOwner(float delay, std::function<void()> rested);

  // The stack at a stage spreads, and each head gets the bubble that is made for it, if any.
  void showBubbles(int stage, const std::function<engine::Node*(const std::string& id)>& makeBubble);
  void hideBubbles();

 private:
  HeadBtn* addHead(const std::string& id, bool isOwner, int stage);
  std::optional<engine::Vec2> placeOf(const HeadBtn& head) const;
  void place(HeadBtn& head);

  const StageMarkers* markers_ = nullptr;
  std::map<std::string, HeadBtn*> heads_;  // by player
  HeadBtn* owner_ = nullptr;
};
