/*
 * Puts the house together from a back and a front skeleton, with the seats drawn between them so
 * that players appear behind the window frames. Bones of the front skeleton give the places of the
 * seats and of the board's button, so it has to exist before either is placed. seat() and
 * showBoard() may be called again at any time after init(), and each replaces what it showed
 * before.
 */
#include "Classes/scene/tree/tree_house.h"

#include "Classes/game/skeletons.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/tree/sprite_btn.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

namespace {

constexpr const char* kSeatBones[] = {"toux", "toux2", "toux3"};  // tou xiang: head picture
constexpr const char* kBoardBone = "lyb_zi";
constexpr const char* kBoardButton = "lynbtn";
constexpr float kSitterSize = 90;

// If the picture for the id can't be made into a sprite, a second is asked for without the id.
// Null when both fail, and then the window stays empty.
SpriteBtn* createSitter(const std::string& id) {
  const auto index = static_cast<unsigned>(genIdHash(id));
  int fromFile = 0;
  SpriteBtn* sitter = SpriteBtn::createWithFile(EvtLayer::getHeadImg(id, index, fromFile));
  if (!sitter) sitter = SpriteBtn::createWithFile(EvtLayer::getHeadImg("", index, fromFile));
  if (!sitter) return nullptr;
  const auto [width, height] = sitter->size();
  // Each axis has its own scale, so a picture of any shape fills 90 by 90.
  sitter->setScale(kSitterSize / width, kSitterSize / height);
  sitter->setOrginScale(kSitterSize / width);
  sitter->setTouchEnabled(true);
  if (auto* badge = Logic::isAliPrivilege() ? engine::Sprite::create("ui/yxjm/ali.png") : nullptr) {
    constexpr float kBadgeIsForWidth = 132;
    // Counted in the picture's own units: 25 for a width of 132, 50 for 264. After the sitter's
    // scaling both come to about 17.
    const float inset = 25 * width / kBadgeIsForWidth;
    badge->setPosition(width - inset, inset);
    badge->setScale(kSitterSize / kBadgeIsForWidth);
    sitter->addChild(badge);
  }
  return sitter;
}

}  // namespace

bool TreeHouse::init() {
  using namespace engine;
  const Skins& skins = *Skins::getInstance();
  back_ = createSkeleton(skins.get_house(), {});
  back_->play(0, "shuwuc", true);
  addChild(back_);
  front_ = createSkeleton(skins.get_house_head_mask(), {});
  front_->play(0, "stand", true);
  addChild(front_, 22);
  for (size_t i = 0; i < seats_.size(); ++i) {
    seats_[i] = Node::create();
    seats_[i]->setPosition(front_->bonePosition(kSeatBones[i]));
    addChild(seats_[i]);
  }
  setScale(0.95f);
  run(sequence({wait(0.15f), scaleTo(0.3f, 1, 1.1f), scaleTo(0.15f, 1)}));
  return true;
}

void TreeHouse::seat(const std::vector<std::string>& ids, const SeatTapped& tapped) {
  for (size_t i = 0; i < seats_.size(); ++i) {
    engine::Node* holder = seats_[i];
    // The holders stay and only their contents go, so windows beyond the end of a shorter list
    // become empty.
    holder->removeAllChildren();
    SpriteBtn* sitter = i < ids.size() ? createSitter(ids[i]) : nullptr;
    if (!sitter) continue;
    const int number = static_cast<int>(i) + 1;
    // The id and callback are copied, as the arguments may be gone by the time of a tap. The point
    // is worked out at the tap, because the house may have moved since.
    sitter->addClickEventListener([holder, id = ids[i], number, tapped] {
      tapped(id, number, holder->worldPoint({0, 0}) - engine::Vec2{0, 80});
    });
    holder->addChild(sitter, 2, "seat" + std::to_string(number));
  }
}

void TreeHouse::showBoard(Board look) {
  // Clears the second track too, or the hint would go on playing after a change to plain. The
  // setup pose undoes what the old animations left behind. Plain then needs the first track alone,
  // while none and news each add their own animation.
  front_->clearTracks();
  front_->setToSetupPose();
  front_->play(0, "stand", true);
  if (look != Board::plain) front_->play(1, look == Board::news ? "tishi" : "stand2", true);  // ti shi: hint
}

void TreeHouse::addBoardButton(std::function<void()> tapped) {
  // A repeated call keeps the first button together with its first callback.
  SpriteBtn* button = childByName(kBoardButton) ? nullptr : SpriteBtn::createWithFile("ui/trans.png");
  if (!button) return;
  constexpr float kScale = 22.5f;
  button->setScale(kScale);
  button->setOrginScale(kScale);
  button->setPosition(front_->bonePosition(kBoardBone));
  button->setTouchEnabled(true);
  button->addClickEventListener(std::move(tapped));
  addChild(button, 1, kBoardButton);
}
