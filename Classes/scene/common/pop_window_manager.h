#pragma once

#include <deque>

#include "Classes/scene/common/evt_layer.h"
#include "framework/singleton.h"

// The windows that want to appear when the main screen opens, shown one after the other. A window that was
// marked with popNextWindows() brings up the next one when it leaves.
class PopWindowManager : public CSingleton<PopWindowManager> {
 public:
  // The lowest shows first.
  enum class PopWindowOrder {
    none = 0,
    giftPack = 1,
    giftItem = 2,
    loginCalendar = 3,
    monthlySignIn = 4,
    bindAccount = 7,
    newVersion = 8,
    visitIntroduction = 9,
    skinsIntroduction = 10,
    treeUpgrade = 12,
  };

  // Only queues it, for the main scene at this z and tag. An order that is queued already, or that was the
  // last one shown, is refused.
  void addWindowToMainScene(EvtLayer* layer, PopWindowOrder order, int z, int tag);
  // On the main scene, while it runs, and once nothing guards that. After four in a row the others wait until
  // another one is queued.
  void showOneWindow();
  // After a moment, and once no dialog lies in the main scene.
  void showOneWindowSoon(engine::Node& mainScene);
  void clearWindows();  // what shows already stays

 private:
  struct StrWindow {
    engine::Held<EvtLayer> layer;
    PopWindowOrder order;
    int z;
    int tag;
  };

  std::deque<StrWindow> queue_;  // by order
  int shownCount_ = 0;
  PopWindowOrder currentOrder_ = PopWindowOrder::none;  // it stays when that window has gone
};
