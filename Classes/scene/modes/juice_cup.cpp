#include "Classes/scene/modes/juice_cup.h"

#include "Classes/game/skeletons.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/text_format.h"
#include "engine/draw/label.h"

using namespace engine;

namespace {

constexpr const char* kSkins[] = {"red", "green", "bule", "yellow", "purple", "orange"};
constexpr int kStartTrack = 10;
constexpr int kTracksPerStage = 100;

}  // namespace

JuiceCup* JuiceCup::create(int count, const std::string& typeName, const BaseGameLayer& level) {
  return createWith<JuiceCup>(count, typeName, level);
}

bool JuiceCup::init(int count, const std::string& typeName, const BaseGameLayer& level) {
  type = TileType(typeName);
  if (!Node::init() || !type.isFruit() || type.kindNumber() < 1 || type.kindNumber() > std::ssize(kSkins))
    return false;
  initialCount = countLeft = count;
  setName("cup");

  glass = createSkeleton("spine/cup_export/cup", {3, -25});
  glass->setSkin(kSkins[type.kindNumber() - 1]);
  glass->play(kStartTrack, "cup_start", false);
  glass->setCompleteListener([this](int track, int) { stand(track); });
  addChild(glass, 0, "glass");

  tag = Node::create();
  addChild(tag);
  addPicture(*tag, "ui/fuxian/ddp.png", {-30, -25});
  countLabel = addDigits(*tag, {"ui/fuxian/ddsz.png", {11, 17}, '0'}, countLeft, {-10, -25});
  countLabel->setName("drops");
  if (Sprite* fruit = level.getSpriteByType(typeName)) {
    fruit->setPosition(-36, -25);
    fruit->setScale(0.26f);
    tag->addChild(fruit);
  }
  return true;
}

bool JuiceCup::isCollectType(const std::string& typeName) const {
  const TileType other(typeName);
  return type.name().starts_with(other.category() + "_" + other.kind());
}

void JuiceCup::onCollect() {
  countLeft = std::max(countLeft - 1, 0);
  countLabel->setText(std::to_string(countLeft));
  tag->setVisible(countLeft > 0);

  const int filled = (initialCount - countLeft) * 100;
  const int stage = filled <= 30 * initialCount ? 1 : filled <= 80 * initialCount ? 2 : 3;
  if (animState == stage * kTracksPerStage) return;
  animState = stage * kTracksPerStage;
  glass->clearTracks();
  glass->play(animState, fillText("gz%d", {stage}), false);  // guo zhi: juice
}

void JuiceCup::stand(int finishedTrack) {
  if (finishedTrack != kStartTrack && finishedTrack % kTracksPerStage != 0) return;
  animState = finishedTrack + 1;
  const int stage = finishedTrack / kTracksPerStage;
  glass->play(animState, stage == 0 ? "cup_stand" : fillText("stand%d", {stage}), true);
}
