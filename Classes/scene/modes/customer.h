#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/config/task_target.h"
#include "Classes/scene/modes/guest.h"
#include "Classes/splash/tile_type.h"

class BaseGameLayer;
class OrderBubble;

// An animal that wants a number of one thing and shows that in a bubble: the guests of an order level, the
// hippo, the penguins, the squirrel. Its mood follows the moves that are left.
//
// A piece is counted when it is sent; the bubble shows that when the piece has arrived.
class Customer : public Guest {
 public:
  // The skeleton calls them "action_1" and so on. It may have one in parts instead: "action_3_start".
  enum Act { idle = 1, arrive, impatient, worried, receive, leave, cheer, outOfMoves, walkOff };
  enum Part { whole = -1, start, loop, end };
  static constexpr int kAnyAnimal = -1;

  // The name is the element that it orders in an order level. In an ice candy level any name makes the
  // penguin with the bubble, and none one of those that take the candies.
  static Customer* create(const BaseLevelInfo* level, const std::string& name, BaseGameLayer* layer);
  using Guest::init;
  bool init(const BaseLevelInfo* level, const std::string& name, BaseGameLayer* layer);
  ~Customer() override;
  Customer();

  // In order and boss levels, where the level has it chosen: one of the five kinds that is not excluded.
  void initAnimation(const std::vector<int>& excludedKinds, int kind = kAnyAnimal);
  int getSkeletonType() const { return skeletonType; }
  const TileType& getTargetType() const { return targetType; }

  // The first call is the order. A smaller number later counts as pieces received, and 0 as served.
  void setCounts(int n);
  int getCounts() const { return count; }  // without those that are on their way

  // Comes in at the x of that place after the delay. The hippo walks to the middle instead.
  void startMove(engine::Vec2 place, float delay, std::function<void()> beforeArrival = {});
  void updateStep(int stepsLeft);
  void playWin(bool briefly);  // briefly: the penguin is glad of one candy
  void exitStage();
  void setAnimation(Act act, Part part = whole, bool loops = false);

  // --- customer_delivery.cpp. Places are the play layer's.
  // Sends one piece; true when that fills the order. The type matters where a group of types is ordered.
  bool removeOneEle(engine::Vec2 from, const std::string& type);
  // Only the flight, of a type or a picture file. A penguin is served by it, and goes.
  void removeOneIce(std::string name, engine::Vec2 target, engine::Vec2 from, float rotation);

 private:
  struct Clip {
    std::string name;
    int track;
  };
  Clip clipOf(Act act, Part part) const;
  void addAnimation(Act act, Part part, bool loops);  // passes over from what plays
  void play(const Clip& clip, bool loops);
  bool plays(Act act) const { return animState == act || animState / 10 == act; }
  void rest();
  void onAnimationEnd(int track, int passes) override;
  void addBubble();
  void openOrder();
  void enterStage();
  void showCount();

  void removeOneCall();  // a piece has arrived
  void thank();
  void takeCandy(float delay);

  BaseGameLayer* layer = nullptr;
  LevelModeType mode = LevelModeType::order;
  TileType targetType;
  int skeletonType = kAnyAnimal;
  bool isPatient = false;  // it has no order of its own to wait for
  std::string animName;

  int orderedCount = 0;  // the most that it has wanted
  int totalCount = 0;    // as last set
  int count = 0;
  int shownCount = 0;
  engine::Held<OrderBubble> bubble;
  engine::Vec2 bubblePlace;
  std::optional<engine::Vec2> feet;  // known while the order is open; before, pieces count without a flight
};
