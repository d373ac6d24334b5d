#include "Classes/scene/hub/dialog_art.h"

#include <iterator>

#include "engine/draw/texture.h"
#include "engine/stage/node.h"

namespace {

// All above 250 KB when they are unpacked. `scripts/speed` shows what the dialogs wait for without them.
constexpr const char* kPictures[] = {
    // the shop
    "ui/sc/awning_red.png",
    "ui/sc/cabinet_packs.png",
    "ui/sc/cabinet_goods.png",
    "ui/sc/gift1.png",
    "ui/sc/gift2.png",
    "ui/sc/gift3.png",
    // the capsule machine
    "ui/nndui/fair.jpg",
    "ui/nndui/back.png",
    "ui/nndui/globe.png",
    "ui/nndui/front.png",
    // the wheel
    "ui/dzp/stand.png",
    "ui/dzp/wheel.png",
    "ui/dzp/lights1.png",
    "ui/dzp/lights2.png",
    // the tree's upgrade
    "ui/dssj/tree.png",
};

}  // namespace

void loadDialogArt(engine::Node& mainScreen) {
  constexpr float kUntilItRests = 2;
  mainScreen.schedule(
      "dialog_art", {.runs = std::size(kPictures), .delay = kUntilItRests},
      [next = std::begin(kPictures)](float) mutable { engine::TextureCache::get().load(*next++); });
}
