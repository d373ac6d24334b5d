/*
 * Runs a queue of customers, of whom the first three stand at the counter. A collected piece goes
 * from onCollect() through collectRemove() to a customer; one who is thereby served waits in
 * mFinished until onUpdate() sends him off, and his callback then calls the next. Two counts run
 * side by side: the pieces still wanted, which decide the win, and mCustomersLeft, which is what
 * the label and getLeftValue() show. All orders are queued in initLevelMode(), before
 * customerEnter() brings in the first three.
 */
#include "Classes/scene/modes/order_level_layer.h"

#include <algorithm>
#include <numeric>

#include "Classes/audio/audio.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/play/board_pieces.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/draw/label.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr size_t kPlaces = 3;
constexpr Digits kSignDigits{"fonts/order_animal_num.png", {18, 26}, '0'};

// Some customers order any piece of a group.
bool isInGroup(const TileType& order, const TileType& type) {
  if (order.name() == special_postions_typ) return type.name().starts_with("obstacle_12");
  return order.name() == special_ele_typ && fruit::isOrderedAsSpecial(type);
}

// Of those who still want something and would take the piece, the one who is nearest to being served.
template <class Takes>
Customer* receiverAmong(const OrderLevelLayer::Customers& customers, Takes takes) {
  Customer* best = nullptr;
  for (const auto& customer : customers) {
    if (customer->getCounts() < 1 || !takes(customer->getTargetType())) continue;
    // On a tie the one further ahead in the queue keeps the piece.
    if (!best || customer->getCounts() < best->getCounts()) best = customer.get();
  }
  return best;
}

int piecesWantedBy(const OrderLevelLayer::Customers& customers) {
  int pieces = 0;
  for (const auto& customer : customers) pieces += customer->getCounts();
  return pieces;
}

}  // namespace

void OrderLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  ModeLayer::initLevelMode(level);
  // An order list set on the layer goes before the one in the level.
  const TaskTarget orders = getTaskTarget() ? *getTaskTarget() : level->getTaskTarget();
  for (size_t i = 0; i < std::min(orders.targetTypes.size(), orders.targetCounts.size()); ++i) {
    // The first gap ends the list: counts of 5, 0 and 3 make one customer.
    if (orders.targetTypes[i].empty() || orders.targetCounts[i] < 1) break;
    enqueue(orders.targetTypes[i], orders.targetCounts[i]);
  }
  mCustomersLeft = static_cast<int>(mQueue.size());
  Sprite* sign = addPicture(*this, "ui/gq/zxm_zs_syjs.png", {screenMargin().x + 56, fromTop(854)}, 17);
  mCustomersLabel = addDigits(*sign, kSignDigits, mCustomersLeft, {45, 32}, 17);
  mCustomersLabel->setName("customersLeft");
}

void OrderLevelLayer::enqueue(const std::string& element, int count) {
  Customer* customer = Customer::create(mLevelInfo, element, this);
  customer->setCounts(count);
  customer->setRemoveAllFunc([this, customer](Vec2 place) { callNextCustomer(place, *customer); });
  // The label and getLeftValue() change here together, not when the customer is taken out of
  // mQueue.
  customer->setDownFunCall([this] { mCustomersLabel->setText(std::to_string(--mCustomersLeft)); });
  customer->setPosition(-50, fromTop(915));
  customer->setScale(scaleUnderNotch(0.9f));
  // The queue's size before the push sets the depth, so each newcomer stands one step behind the
  // one before.
  addChild(customer, Guest::kZ - static_cast<int>(mQueue.size()));
  mQueue.emplace_back(customer);
}

OrderLevelLayer::Customers OrderLevelLayer::standing() const {
  // A copy, so a loop over it is not upset when mQueue changes.
  return {mQueue.begin(), mQueue.begin() + static_cast<std::ptrdiff_t>(std::min(kPlaces, mQueue.size()))};
}

std::vector<Skeleton*> OrderLevelLayer::animals() const {
  std::vector<Skeleton*> skeletons;
  for (const auto& customer : mQueue) skeletons.push_back(customer->getSkeleton());
  return skeletons;
}

// --- Coming and going

void OrderLevelLayer::customerEnter() {
  std::vector<int> kinds;
  // Each is told the kinds of those before him, so the list must grow in the order of the places.
  for (int place = 0; const auto& customer : standing()) {
    bringIn(*customer, counterPlace(place), 0.35f * static_cast<float>(place), kinds);
    kinds.push_back(customer->getSkeletonType());
    ++place;
  }
  setTargetValue(mCustomersLeft);
}

void OrderLevelLayer::bringIn(Customer& customer, float x, float delay, const std::vector<int>& otherKinds) {
  customer.initAnimation(otherKinds);
  customer.startMove({x, 0}, delay, [this, &customer] { customer.updateStep(getSteps()); });
  // The type is copied when the action is made, so the later call does not depend on the customer.
  run(sequence(
      {wait(delay + 1), call([this, type = customer.getTargetType()] { doEnterAction(board(), type); })}));
}

void OrderLevelLayer::callNextCustomer(Vec2 place, const Customer& done) {
  // The queue lets go of him here, yet his kind is read below, so something else must still hold
  // him, as the layer does with its children.
  std::erase(mQueue, &done);
  if (mQueue.empty()) showPassAnimation();
  // With fewer than three left, all of them stand at the counter already and nobody is waiting.
  if (mQueue.size() < kPlaces) return;
  // Once the leaver is out, index 2 is the first who was waiting. With A to E in the queue and B
  // leaving, A, C, D and E remain, and D comes to B's place.
  bringIn(*mQueue[2], place.x, 0.2f,
          {done.getSkeletonType(), mQueue[0]->getSkeletonType(), mQueue[1]->getSkeletonType()});
}

void OrderLevelLayer::updateStep() {
  for (const auto& customer : standing()) customer->updateStep(getSteps());
}

void OrderLevelLayer::onUpdate() {
  // The list is emptied before the loop, so each is sent off once, and what callRemove() sets off
  // may add to it.
  for (const auto& customer : std::exchange(mFinished, {})) customer->callRemove();
  if (getGameState() == GameState::goalReached) return;
  if (isWon(getGameState()) && !std::exchange(mHasCheered, true)) {
    audio_play_reward_game();
    addCheeringAnimals();
  }
  BaseGameLayer::onUpdate();
}

// --- Serving

// One piece may serve two: who ordered its kind, and who ordered its group.
void OrderLevelLayer::onCollect(GameTile* tile, int amount) {
  // The receivers are chosen anew for each piece, so when the first one completes an order, the
  // second can go to another customer.
  for (int piece = 0; piece < amount; ++piece) {
    BaseGameLayer::onCollect(tile, amount);
    if (!tile || tile->getType().empty()) return;
    const TileType& type = tile->getTileType();
    Customer* ofKind = receiverAmong(standing(), [tile](const TileType& order) {
      return order.name() != special_ele_typ && tile->isSimilar(order);
    });
    Customer* ofGroup = receiverAmong(standing(), [&type](const TileType& order) {
      return isInGroup(order, type) && order.isFruit() == type.isFruit();
    });
    // The mark comes once for a doubled piece, and just when somebody takes it as its own kind.
    if (piece == 0 && amount == 2 && ofKind) showDoubled(*tile);
    collectRemove(ofKind, *tile);
    collectRemove(ofGroup, *tile);
  }
}

void OrderLevelLayer::collectRemove(Customer* customer, const GameTile& tile) {
  // Null means that nobody at the counter takes the piece.
  if (!customer || customer->getCounts() < 1) return;
  if (!customer->removeOneEle(convertTileToLayerPos(tile.getPos()), tile.getNormalType())) return;
  // He is not sent off here but when onUpdate() runs.
  mFinished.emplace_back(customer);
  // Counts the whole queue, also those still waiting behind the counter. The win is thus settled
  // with the last piece, while the last customers are still standing there.
  if (piecesWantedBy(mQueue) == 0) setWillWin();
}

bool OrderLevelLayer::isCustomType(const TileType& type) {
  return receiverAmong(standing(), [&type](const TileType& order) {
           return GameManage::compareTileType(order, type) || isInGroup(order, type);
         }) != nullptr;
}

int OrderLevelLayer::getLeftPercent() {
  const std::vector<int> counts = mLevelInfo->getTaskTarget().targetCounts;
  const int total = std::accumulate(counts.begin(), counts.end(), 0);
  // Multiplied before it is divided: 7 of 30 pieces give 23, where the other order would give 0.
  return total == 0 ? 0 : 100 * piecesWantedBy(mQueue) / total;
}
