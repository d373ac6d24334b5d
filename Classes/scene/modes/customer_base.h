#pragma once

#include <span>
#include <string>
#include <vector>

#include "Classes/scene/modes/guest.h"
#include "Classes/splash/tile_type.h"

namespace engine {
class Label;
}

// An animal that stays for a whole level and may want several things. Its kinds are the hedgehog of the juice
// levels, the bear of the ladybugs, the koala of the paths and the seal of the popsicles.
//
// Each target has three counts: what was ordered, what is still to be sent ("ready"), and what is still to
// arrive. A type that is no target has -1 of each. Places are the play layer's.
class CustomerBase : public Guest {
 public:
  // What an animal can be asked to play. A kind may have more; those above 50 give way only to their like.
  enum Event { received = 0, arrive, idle, fidget, win, lose };

  void setCounts(const std::vector<int>& ordered);  // in the order of the targets
  std::vector<TileType> getTargetTypes() const;
  int getTargetCountsByType(const std::string& type) const;
  int getReadyCountsByType(const std::string& type) const;
  int getCountsByType(const std::string& type) const;
  int getTotalLeftCounts() const;        // still to arrive
  virtual bool isCompleteOrder() const;  // nothing is left to send

  // Sends one piece; true when its target then wants no more. Without a target point it flies to its icon.
  bool removeOneEle(engine::Vec2 from, const std::string& type, engine::Vec2 target = {}, int extra = 0);
  std::function<void(const std::string& type)> collectFunc;  // hears of each arrival, once it is counted

  void startMove(float delay = 0);  // it shows where it stands
  void updateStep(int stepsLeft);
  virtual void playWin();
  virtual void setAnimation(int event, bool loops);

 protected:
  // One way to play an event. Of several one is drawn, by their shares.
  struct Clip {
    int event;
    const char* animation;
    int share = 1;
    int track = -1;                   // where that is not the event's number
    const char* thenLoops = nullptr;  // follows on the event's own track
  };
  struct Kind {
    const char* key;
    const char* skeleton;
    std::span<const Clip> clips;
  };
  struct Target {
    TileType type;
    engine::Node* icon = nullptr;  // both may be null
    engine::Label* label = nullptr;
  };

  void initKind(const BaseLevelInfo& level, const Kind& kind);
  virtual bool accepts(int event) const;
  virtual int getTargetIdxByType(const std::string& type) const;  // by category and kind; -1 for none
  // Starts the flight of a piece, which must end in countArrival(). False when the type has no picture.
  virtual bool launch(const std::string& type, engine::Vec2 from, engine::Vec2 target, int extra) = 0;
  void addFlyer(engine::Node* flyer, engine::Vec2 from);
  bool countSent(int index);  // true when that target wants no more
  void countArrival(const std::string& type);
  virtual void removeOneCall(int index, const std::string& type);  // after it was counted

  std::vector<Target> targets;

 private:
  struct Counts {
    int ordered;
    int ready;
    int left;
  };
  int countOf(const std::string& type, int Counts::*which) const;
  void showCount(size_t index);
  void onAnimationEnd(int track, int passes) override;

  std::vector<Counts> counts;  // of as many targets as have been given one
  std::span<const Clip> clips;
};
