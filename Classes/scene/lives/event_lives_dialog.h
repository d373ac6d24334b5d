#pragma once

#include <functional>
#include <string>

#include "Classes/scene/common/base_dialog.h"

// The ways to one more life in an event, by the numbers that its record gives them.
enum class LifeWay { diamonds = 1, fruit = 2, share = 3, video = 4 };

// What differs between the events. None of the functions may use the dialog: a share or a video can outlive
// it.
struct LifeOffer {
  std::string screenFile;  // made of ui/lives/event_lives.xml
  int awaitedState = 0;    // a SubmitState
  std::string shareTag;
  int shareKind = 0;
  std::string videoPosition;

  std::function<int(LifeWay)> usesLeft;
  std::function<int(LifeWay)> price;    // in diamonds or fruit
  std::function<void(LifeWay)> submit;  // a copy of the record with one life more and one use less
  std::function<void(LifeWay)> apply;  // the same change in the record itself; the dialog has taken the price
  std::function<void()> videoStarts{};  // for the statistics; may be empty
  bool pricesFollowRecord = false;      // read again at the payment, and when the shop has closed
};

// Sells a life of an event for diamonds or fruit, or gives one for a share or a video, and then closes.
class EventLivesDialog : public BaseDialog {
 public:
  using BaseDialog::init;
  bool init(LifeOffer offer);
  void update(float) override;

  void updateList();
  virtual void updateLifeShow() = 0;  // a life was added: for the screen below

 private:
  bool offers(LifeWay way) const;
  void take(LifeWay way);
  void buy(LifeWay way);
  void share();
  std::function<void()> granting(LifeWay way);
  void finish();

  LifeOffer offer_;
  Ui ui_;
};
