#include "Classes/game/pieces/landing.h"

#include <optional>

#include "Classes/ext/timeline_player.h"
#include "Classes/game/game_manage.h"
#include "Classes/splash/action_tags.h"

namespace {

constexpr engine::Vec2 kBottomEdge{0.5f, 0};

// Actions step in the order of their start, so a landing is over before the first step of what overtakes
// it: a crush, a flight or a spin finds the node as it would at rest.
class Landing : public engine::Action {
 public:
  bool init(engine::Timeline* timeline) {
    timeline_ = timeline;
    return true;
  }

  float advance(float seconds) override {
    engine::Node* node = target();
    if (isOvertaken()) return seconds;
    if (!ownAnchor_) {
      ownAnchor_ = node->anchor();
      GameManage::setAnchorIgnorePosition(node, kBottomEdge);
    }
    return timeline_->step(node, seconds);
  }

  void stop() override {
    timeline_->finish();
    if (ownAnchor_) {
      target()->setScale(1);
      // From the anchor that it has now: the board may have centred the sprite meanwhile.
      GameManage::setAnchorIgnorePosition(target(), *ownAnchor_);
      ownAnchor_.reset();
    }
    Action::stop();
  }

  void abandon() override {
    timeline_->abandon();
    Action::abandon();
  }

 private:
  bool isOvertaken() const {
    const int harmless = target()->actionByTag(kIdleTag) ? 2 : 1;  // itself, and a shake
    return target()->runningActions() > harmless;
  }

  engine::Held<engine::Timeline> timeline_;
  std::optional<engine::Vec2> ownAnchor_;  // set while the node stands on its bottom edge
};

}  // namespace

void playLanding(engine::Node* node, const char* file) {
  node->setScale(1);
  node->run(
      engine::createWith<Landing>(TimelinePlayer::getInstance()->createAction(node, file, "fruit", false)));
}
