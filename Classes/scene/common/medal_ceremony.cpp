/*
 * Plays a medal's entrance and then its loop over a dark layer, with a turning glow behind it. One
 * button removes the ceremony; the other starts a share, whose callback removes it.
 */
#include "Classes/scene/common/medal_ceremony.h"

#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/ui.h"
#include "engine/draw/color_layer.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

bool MedalCeremony::init(const Options& options) {
  if (!TouchSwallowLayer::init()) return false;
  addChild(ColorLayer::create({0, 0, 0, 177}));
  const Ui ui = Ui::load("ui/hd_hzfx", this);

  Node* glow = Image::create("ui/hdgq/bjg.png");
  glow->setPosition(options.x, 650 + centringOffset().y);
  glow->setScale(0);
  glow->run(scaleTo(0.2f, 1));
  // Runs beside the scaling, so the glow already turns while it grows.
  glow->run(repeatForEver(rotateBy(1, 60)));
  ui.root()->addChild(glow, 9);

  Skeleton* medal =
      SkeletonAnimationEx::getInstance()->create(options.skeleton + ".json", options.skeleton + ".atlas", 1);
  medal->setPosition(options.x, 640 + centringOffset().y);
  medal->play(0, options.entrance, false);
  // Queued on the same track, so the loop takes over when the entrance ends.
  medal->queue(0, options.loop, true);
  ui.root()->addChild(medal, 10);

  ui.onClick("btn_guanbi_0", [this] { removeFromParent(); });
  ui.show("btn_xyyx_0", Logic::getInstance()->is_share());
  // The share may end when the ceremony is gone; its button, which holds this, is then gone too.
  ui.onClick("btn_xyyx_0", [options, self = std::make_shared<Node*>(this)] {
    // Holds only a weak pointer. Once the button's handler is destroyed, lock() gives null and
    // nothing is removed.
    const auto leave = [weak = std::weak_ptr(self)] {
      if (const auto ceremony = weak.lock()) (*ceremony)->removeFromParent();
    };
    Logic::getInstance()->nt_wxshare(options.shareLabel, options.shareKind, leave, false);
  });
  return true;
}
