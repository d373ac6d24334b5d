/*
 * Shows the skeletons, sparks, points and sounds of things being crushed. showCrush() handles
 * single tiles and parts fruits from everything else. showCombination() shows the joint effect of
 * a swap and notes both cells in mSwapEffectCells, so that showCrush() then leaves out their own
 * effects. Fruit effects pass through two bumpers, which take a name, a place and an angle and
 * call back into showEffect() or showEffectNormal().
 */
#include "Classes/scene/play/crush_effects.h"

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text_format.h"
#include "engine/draw/label.h"
#include "engine/draw/particles.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/particle_factory.h"

using namespace engine;

namespace {

// Within the effect layer
constexpr int kPointsZ = 10;
constexpr int kBurstZ = 15;
constexpr int kBlastZ = 16;

constexpr float kLinger = 0.1f;

// The animations of special fruits. Xiao: to clear; heng: across; shu: upright; bao zha: a blast.
struct Blast {
  EffectKind kind;
  const char* animation;
  float angle = 0;
};
// A kind may have several rows, and all of them play: the star is the X drawn once as it is and
// once turned by 45 degrees, while the cross is the turned one alone.
constexpr Blast kBlasts[] = {
    {EffectKind::row, "hengxiao"},
    {EffectKind::column, "shuxiao"},
    {EffectKind::diamond, "baozha5X5"},
    {EffectKind::diagonals, "Xxiao"},
    {EffectKind::block, "baozha3X3"},
    {EffectKind::shortDiagonals, "Xxiao5X5"},
    {EffectKind::threeRows, "3hengxiao"},
    {EffectKind::threeColumns, "3shuxiao"},
    {EffectKind::rainbowDiagonals, "Xxiao5X5"},
    {EffectKind::rainbowBlock, "baozha3X3"},
    {EffectKind::wideDiagonals, "3Xxiao"},
    {EffectKind::star, "Xxiao"},
    {EffectKind::star, "Xxiao", 45},
    {EffectKind::cross, "Xxiao", 45},
    {EffectKind::greatBlast, "baozha5X5"},
};

// The lines along which sparks hang in the air afterwards, as turns from upright.
std::vector<float> sparkLines(std::string_view animation, float angle) {
  if (animation == "hengxiao" || animation == "3hengxiao") return {90};
  if (animation == "shuxiao" || animation == "3shuxiao") return {0};
  // An X has two lines: at angle 0 they stand at 45 and 135, and for the X turned by 45 at 0 and
  // 90. The smaller Xxiao5X5 is a different name, matches nothing here and leaves no sparks.
  if (animation == "Xxiao" || animation == "3Xxiao") return {45 - angle, 135 - angle};
  return {};
}

// How all that is no fruit breaks. The first row that fits counts; a "*" stands for any rest of a name.
struct Breaking {
  std::string_view type;
  const char* file;  // in spine/tsys/; null: nothing shows
  const char* animation = "";
  Vec2 offset{};
};
constexpr Vec2 kMiddleOfFour{35, 35};
// The order matters: obstacle_06_02 must stand above obstacle_06*, whose null file would otherwise
// hide its effect, and obstacle* must stay last, or it would swallow the obstacles below it.
constexpr Breaking kBreakings[] = {
    {"surface_01_01", "bkxs", "bkxs"},                  // ice
    {"top_01_01*", "shengzi", "shengzi"},               // a net
    {"top_04_01", "guojiang", "guojiang"},              // jam
    {"obstacle_01_01", "lbk", "lbk"},                   // a crate of carrots
    {"obstacle_02_01*", "shuiqiu", "shuiqiu1"},         // a drop
    {"obstacle_03_01", "hbxs", "hbxs"},                 // a marshmallow
    {"obstacle_05*", "shuye", "yezi"},                  // a tree
    {"obstacle_06_02", "yezhi", "yezhi"},               // coconut juice
    {"obstacle_07_01", "guod", "guod"},                 // jelly
    {"obstacle_08_01", "niguai", "niguai"},             // a mud monster
    {"obstacle_13_02", "yumi", "yumi"},                 // a corn cob
    {"obstacle_16*", "boluo1", "boluo"},                // a pineapple
    {"obstacle_18_01", "fc", "end"},                    // a honeycomb
    {"obstacle_19_02", "hlg", "hlg"},                   // a dragon fruit
    {"obstacle_22_01", "guolan", "guolan"},             // a basket
    {"obstacle_09*", "hmg", "niguai2", kMiddleOfFour},  // a melon platter
    {"top_05*", "hmg", "niguai2", kMiddleOfFour},       // a gift
    {"obstacle_04*", nullptr},
    {"obstacle_06*", nullptr},
    {"obstacle_08*", nullptr},
    {"obstacle_10*", nullptr},
    {"obstacle_17_01*", nullptr},
    {"obstacle*", "gctx", "xingxiao"},  // stars, for the rest
};

bool fits(std::string_view pattern, std::string_view name) {
  return pattern.ends_with('*') ? name.starts_with(pattern.substr(0, pattern.size() - 1)) : name == pattern;
}

bool isColour(int number) { return number >= 1 && number <= std::ssize(color_effec); }
const char* nameOf(int colour) { return color_effec[static_cast<size_t>(colour - 1)]; }

}  // namespace

CrushEffects::CrushEffects(BaseGameLayer& level)
    : mLevel(level),
      mEffectBumper([this](const std::string& name, Vec2 at, float angle) { showEffect(name, at, angle); }),
      mNormalEffectBumper([this](const std::string& name, Vec2 at, float) { showEffectNormal(name, at); }) {}

void CrushEffects::showCrush(CrashKind kind, const GameTile& tile) {
  const TileType& type = tile.getTileType();
  const Vec2 position = mLevel.convertTileToLayerPos(tile.getPos());
  if (!type.isFruit()) {
    addCreashEleEffect(position, type);
    audio_eliminate_ele(tile.getNormalType());
    return;
  }
  if (type.variant() == fruit::kPlain) {
    if (kind != kCrashWithoutBurst) addCreashEffect(position, EffectKind::plain, type.kindNumber());
    return;
  }

  if (kind != CrashKind::match && kind != CrashKind::effect) return;
  // The joint effect of a swap has already been shown for this cell. The entry is erased once
  // used, so a later special piece on the same cell shows its own effect again.
  if (const auto shown = std::ranges::find(mSwapEffectCells, tile.getPos());
      shown != mSwapEffectCells.end()) {
    mSwapEffectCells.erase(shown);
    return;
  }
  const auto variant = static_cast<EffectKind>(type.variantNumber());
  // Variants above shortDiagonals fall back to the plain burst. The sound number is one less than
  // the effect: a row, 2, plays sound 1.
  const EffectKind effect = variant > EffectKind::shortDiagonals ? EffectKind::plain : variant;
  addCreashEffect(position, effect, type.kindNumber());
  audio_eliminate_effect(static_cast<int>(effect) - 1);
}

void CrushEffects::showCombination(const Combination& combination, const GameTile& first,
                                   const GameTile& second) {
  if (combination.sound != 0) audio_eliminate_effect(combination.sound);

  const bool firstIsRainbow = fruit::isRainbow(first.getTileType());
  // Holds when exactly one of the two is a rainbow piece; the pieces of the other one's type then
  // sparkle. A pair of rainbow pieces gets no sparkles here.
  if (firstIsRainbow != fruit::isRainbow(second.getTileType())) {
    for (const auto& piece :
         mLevel.board().getCrashObjectsOfType((firstIsRainbow ? second : first).getTileType()))
      playEffect(mLevel, LevelZ::flights, kBoosterSkeleton, kWandSparkle,
                 mLevel.convertTileToLayerPos(piece->getPos()));
  }
  if (!combination.merges) return;
  // Both cells are noted although the effect is drawn once, at the first, because each of the two
  // pieces can come to showCrush() by itself.
  mSwapEffectCells.push_back(first.getPos());
  mSwapEffectCells.push_back(second.getPos());
  addCreashEffect(mLevel.convertTileToLayerPos(first.getPos()), combination.effect,
                  first.getTileType().kindNumber());
}

void CrushEffects::showPoints(Vec2 position, int points) {
  // The strip has a plus where the slash would be.
  Label* label = Label::createWithStrip(fillText("/%d", {points}), "activity/ui/defen.png", {}, '/', 11);
  // The right edge is the fixed point, so longer numbers grow to the left. The label lasts 1.15 s
  // (0.15 + 0.5 + 0.5) and then removes itself.
  label->setAnchor({1, 0.5f});
  label->setPosition(position + Vec2{33, 20});
  label->setScale(0);
  label->run(sequence(
      {scaleTo(0.15f, 1), wait(0.5f), together({moveBy(0.5f, {0, 20}), fadeOut(0.5f)}), removeSelf()}));
  mLevel.effectLayer().addChild(label, kPointsZ);
}

void CrushEffects::addCreashEffect(Vec2 position, EffectKind kind, int colour) {
  // A random colour from 1 to 6: a share of 0.5 gives 3.99995, which is cut to 3. The factor stays
  // below 6 so that even a share of 1 could not give 7.
  if (colour == kAnyColour) colour = static_cast<int>(randShare() * 5.9999 + 1);
  if (!isColour(colour))
    return log(fillText("BaseGameLayer::addCreashEffect:  effect error   tg = %d  c= %d", {kind, colour}));
  if (kind == EffectKind::plain) return mNormalEffectBumper.showEffect(nameOf(colour), position, 0);
  for (const Blast& blast : kBlasts)
    if (blast.kind == kind)
      mEffectBumper.showEffect(blast.animation + std::to_string(colour), position, blast.angle);
}

void CrushEffects::addCreashEleEffect(Vec2 position, const TileType& type) {
  const auto play = [&](const std::string& files, const std::string& animation, Vec2 offset) {
    if (Skeleton* effect = playEffect(mLevel.effectLayer(), kBlastZ, files, animation, position + offset))
      effect->setScale(mLevel.board().scale());
  };
  // These are kept out of the table because their animation depends on the variant: variant 2
  // plays "2".
  if (type.category() == "surfacecollect" && type.kind() == "02")  // rocks on the koala's road
    return play("spine/fxcd_export/fxcd", std::to_string(type.variantNumber()), {});
  const auto row =
      std::ranges::find_if(kBreakings, [&](const Breaking& b) { return fits(b.type, type.name()); });
  // A type without a row, such as an unlisted surface, shows nothing, just like a row with a null
  // file.
  if (row != std::end(kBreakings) && row->file)
    play(std::string("spine/tsys/") + row->file, row->animation, row->offset);
}

// The name is that of the animation, with the colour's digit behind it.
void CrushEffects::showEffect(const std::string& name, Vec2 position, float angle) {
  // "hengxiao3" gives the colour lan and the animation hengxiao. One character is enough because
  // addCreashEffect() lets through no colour above 6; nameOf() itself does not check the number.
  const char* colour = nameOf(name.back() - '0');
  const std::string animation = name.substr(0, name.size() - 1);
  // The level runs the delay, so the sparks come after 0.3 s whether or not playEffect() below
  // returns a blast.
  for (const float rotation : sparkLines(animation, angle))
    mLevel.run(sequence({wait(0.3f), call([=, this] { addSparks(colour, position, rotation); })}));
  const std::string files = std::string("spine/tx_jctx/jnx_") + colour;
  if (Skeleton* blast = playEffect(mLevel.effectLayer(), kBlastZ, files, animation, position, kLinger))
    blast->setRotation(angle);
}

void CrushEffects::addSparks(const char* colour, Vec2 position, float rotation) {
  Particles* sparks =
      CParticleFactory::create(fillText("spine/jnx_lizi/%s.plist", {colour}))->createParticle();
  sparks->setRemoveWhenFinished(true);
  sparks->setPosition(position);
  sparks->setRotation(rotation);
  mLevel.effectLayer().addChild(sparks, kBlastZ);
}

void CrushEffects::showEffectNormal(const std::string& name, Vec2 position) {
  // The colour's name serves as both file and animation: "lan" plays lan from spine/fruitEle/lan.
  // Unlike the blasts in showEffect(), the burst is scaled with the board.
  if (Skeleton* burst =
          playEffect(mLevel.effectLayer(), kBurstZ, "spine/fruitEle/" + name, name, position, kLinger))
    burst->setScale(mLevel.board().scale());
}
