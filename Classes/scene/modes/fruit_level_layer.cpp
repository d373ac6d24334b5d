/*
 * Runs a level in which fruits give drops of juice that fill cups for the hedgehog to drink.
 * onCrash() and onMessage() decide which fruits give juice, and collectJuice() sends the drop
 * through the customer. Its arrival comes back through collectFunc to customerCollectFunc(), which
 * fills the cup and, when nothing more is due for it, puts the drink in line. finishDrink() starts
 * the win after the last drink, while onUpdate() clears away the colour clearers of fruits that
 * are finished.
 */
#include "Classes/scene/modes/fruit_level_layer.h"

#include <algorithm>

#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/juice_cup.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/text_format.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr int kPointsPerDrop = 100;
// This is the time that drunkJuice() takes, 1.2 s, kept in tenths so that the line of drinks can
// be reckoned in whole numbers.
constexpr int kTenthsPerDrink = 12;
constexpr float kDissolveSeconds = 0.4f;

}  // namespace

void FruitLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  ModeLayer::initLevelMode(level);
  Skeleton* breeze = createSkeleton("spine/gk_export/gk01", {screenMargin().x, fromTop(100)});
  breeze->play(101, "khcj", true);
  addChild(breeze, -50);
  addPicture(*this, fillText("ui/fuxian/fx_game_bg2_%02d.png", {level->getLevelModeType()}),
             {windowSize().width / 2, fromTop(834)}, -10);  // the table

  const auto* orders = dynamic_cast<const OrderLevelInfo*>(level);
  // A task's target goes before the level's own order. With neither, the hedgehog still comes, but
  // with an empty order, since other methods use the customer without a check.
  if (const TaskTarget* task = getTaskTarget())
    takeOrder(task->getTargetTypes(), task->getTargetCounts());
  else
    orders ? takeOrder(orders->getTargetTypes(), orders->getTargetCounts()) : takeOrder({}, {});
}

// What can have no cup is not ordered either: it could never be served.
void FruitLevelLayer::takeOrder(const std::vector<std::string>& elements, const std::vector<int>& counts) {
  std::vector<std::string> ordered;
  std::vector<int> drops;
  // The shorter list sets the limit. ordered and drops grow only together with cups, so that the
  // same index means the same fruit in all three.
  for (size_t i = 0; i < std::min(elements.size(), counts.size()); ++i) {
    JuiceCup* cup =
        counts[i] > 0 ? JuiceCup::create(counts[i], getFruitTypeByName(elements[i]), *this) : nullptr;
    if (!cup) continue;
    cups.push_back(cup);
    ordered.push_back(elements[i]);
    drops.push_back(counts[i]);
  }
  for (int i = 0; JuiceCup * cup : cups) {
    // Each cup stands in the middle of its equal share of 280: two cups get 0.25 and 0.75, so x
    // 275 and 415 from the margin. The tops lie 868, 865, 862 and then 860 from above.
    const float share = (static_cast<float>(i) + 0.5f) / static_cast<float>(cups.size());
    cup->setPosition(screenMargin().x + 205 + 280 * share,
                     fromTop(860 + static_cast<float>(std::max(8 - 3 * i++, 0))));
    addChild(cup, 17);
  }

  customer = CustomerFruitJuice::create(mLevelInfo, ordered);
  customer->setCounts(drops);
  customer->setPosition(screenMargin().x + 369, fromTop(922));
  customer->setExitFlag(false);
  customer->setScale(0.92f);
  customer->collectFunc = [this](const std::string& type) { customerCollectFunc(type); };
  addChild(customer, Guest::kZ);
  customer->startMove();
  // The total can be read only after setCounts().
  setTargetValue(customer->getTotalLeftCounts());
}

JuiceCup* FruitLevelLayer::cupFor(const std::string& type) const {
  const auto found =
      std::ranges::find_if(cups, [&type](const JuiceCup* cup) { return cup->isCollectType(type); });
  return found == cups.end() ? nullptr : *found;
}

// --- From the board to the cup

bool FruitLevelLayer::isWanted(const GameTile& tile) const {
  return !tile.getType().empty() && customer->getReadyCountsByType(tile.getNormalType()) >= 1;
}

void FruitLevelLayer::onMessage(BoardMessage message, int first, int second, GameTile* sender) {
  ModeLayer::onMessage(message, first, second, sender);
  if (message == BoardMessage::crushedWithSpecial && sender) collectJuice(*sender);
}

void FruitLevelLayer::onCrash(CrashKind kind, GameTile* tile, const std::string& cause) {
  if (!tile) return;
  // A fruit that is not wanted crashes as in any other level. For a wanted one, a special piece
  // crashes as usual and gives juice as well, while a full-screen crash gives juice only.
  if (!isWanted(*tile)) return ModeLayer::onCrash(kind, tile, cause);
  const TileType& type = tile->getTileType();
  if (type.variant() > fruit::kPlain) {
    ModeLayer::onCrash(kind, tile, cause);
    return collectJuice(*tile);
  }
  if (kind == CrashKind::fullScreen) return collectJuice(*tile);

  const TileType source(cause);
  const bool byClearer = source.category() == "surface";
  // A plain fruit is squeezed only by an effect, and only if the cause is a clearer, a fruit of
  // its own kind or a rainbow piece. A red one hit by the effect of a green one just bursts.
  const bool squeezes =
      kind == CrashKind::effect && (byClearer || source.isSameKind(type) || fruit::isRainbow(source));
  ModeLayer::onCrash(squeezes ? kCrashWithoutBurst : kind, tile, cause);  // the drop stands for the burst
  if (squeezes) collectJuice(*tile, byClearer ? Squeezed::byClearer : Squeezed::byFruit);
}

void FruitLevelLayer::collectJuice(const GameTile& tile, Squeezed how) {
  // The test is repeated here because onMessage() comes without having asked.
  const JuiceCup* cup = isWanted(tile) ? cupFor(tile.getType()) : nullptr;
  if (!cup) return;
  setScore(getScore() + kPointsPerDrop);
  // The last argument chooses the splash: byClearer, as 1, gives the larger one.
  customer->removeOneEle(convertTileToLayerPos(tile.getPos()), tile.getType(), cup->position(),
                         static_cast<int>(how));
  if (customer->isCompleteOrder()) setWillWin();  // the banner waits for the last drink
}

// --- A full cup

void FruitLevelLayer::customerCollectFunc(const std::string& type) {
  JuiceCup* cup = cupFor(type);
  if (!cup) return;
  cup->onCollect();
  if (customer->getCountsByType(cup->getType().name()) > 0) return;

  finishedColours.push_back(cup->getType());
  // The division rounds down: with 0, 1 or 2 drinks pending this gives 0, 1 or 2 s, so the drink
  // starts after 0.5, 1.5 or 2.5 s. The increment puts this cup in line for the next one.
  const int wholeSecondsInLine = pendingDrinks++ * kTenthsPerDrink / 10;
  const auto drink = [this, cup] {
    cup->setVisible(false);
    customer->drunkJuice(cup->getType().name());
  };
  run(sequence({wait(static_cast<float>(wholeSecondsInLine) + 0.5f), call(drink),
                wait(kTenthsPerDrink / 10.f), call([this] { finishDrink(); })}));
}

void FruitLevelLayer::finishDrink() {
  // The decrement stands first so that it happens on each call. The win starts only when no drink
  // is pending, no drops are due and the flag is not yet set, so it cannot start twice.
  if (--pendingDrinks > 0 || customer->getTotalLeftCounts() > 0 || customer->getWinFlag()) return;
  customer->setWinFlag(true);
  scheduleOnce("showPassAnimation", 0.25f, [this] { showPassAnimation(); });
}

void FruitLevelLayer::onUpdate() {
  ModeLayer::onUpdate();
  if (finishedColours.empty()) return;
  // The exchange empties the list before the loop, so each finished colour is handled once.
  for (const TileType& fruit : std::exchange(finishedColours, {})) removeColorClearByType(fruit);
  holdBoard();
  // This releases the board held above, after the same time that the clearers need to be removed;
  // a change to one wait must be made to both.
  run(sequence({wait(kDissolveSeconds), call([this] { board().unlock(); })}));
}

void FruitLevelLayer::removeColorClearByType(const TileType& fruit) {
  for (const Held<GameTile>& clearer : board().getGameTileList("surface")->all<GameTile>()) {
    if (clearer->getType() != "surface_05_" + fruit.kind()) continue;
    clearer->getSprite()->run(together({scaleTo(0.5f, 0.01f), fadeOut(4.5f)}));
    run(sequence({wait(kDissolveSeconds), call([this, clearer] {
                    // The clearer may have left the board during the wait. The hold keeps the
                    // object valid for this question.
                    if (board().isOnBoard(clearer.get())) board().removeTile(clearer.get(), false);
                  })}));
  }
}
