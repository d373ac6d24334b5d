#pragma once

#include <algorithm>
#include <string>

#include "Classes/scene/tree/sprite_btn.h"

// A player's head on a pin, which stands at a stage. A tap on the foremost of a stack raises
// Event::headTapped.
class HeadBtn : public SpriteBtn {
 public:
  static constexpr int kPictureSize = 70;

  static HeadBtn* create(engine::Sprite* picture, bool isOwner, const std::string& id) {
    return engine::createWith<HeadBtn>(picture, isOwner, id);
  }
  using SpriteBtn::init;
  bool init(engine::Sprite* picture, bool isOwner, const std::string& id);
  void initHead(engine::Sprite* picture);  // in place of the one before

  // It hops now and then. That moves only its anchor, so its position may be changed meanwhile.
  void startBobbing();
  void stopBobbing();

  const std::string& getId() const { return id_; }
  void setId(std::string id) { id_ = std::move(id); }
  int getStage() const { return stage_; }
  void setStage(int stage) { stage_ = stage; }
  int getIdx() const { return idx_; }  // its place in the stack at that stage, from the front
  void setIdx(int idx) { idx_ = idx; }
  float getIdxPosy() const { return 10.f * static_cast<float>(std::min(idx_, 5)); }

 private:
  std::string id_;
  int stage_ = 1;
  int idx_ = 0;
  engine::Sprite* picture_ = nullptr;
};
