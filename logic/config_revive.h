#pragma once

#include <cstdint>

#include "framework/singleton.h"
#include "net/replies/cfg_revive_rsp.h"

// Chooses which offer a window may show when a level is lost or something runs out. The windows, by
// type: 3 for a lost level, 4 for a lost level of an event, 5 for lives, 6 for fruit.
//
// The game's own offers come from config/ConfigRevive.csv. The server can replace and add some;
// what came of it is saved and used from then on.
class ConfigRevive : public CSingleton<ConfigRevive> {
 public:
  void init();                           // loads the offers
  void startDay();                       // none of them has been shared yet
  void setNetConfig(CfgReviveRsp* rsp);  // the server's offers
  bool mergeList();                      // false when the server sent none
  void saveConfig();

  // The offer for a window, if any: -1 or null. With needAdd5step 1 only those that go with
  // paying in diamonds.
  int getCanShowId(int type, int needAdd5step) const;
  engine::Held<CfgReviveItem> getCanShowCfg(int type, int needAdd5step) const;
  engine::Held<CfgReviveItem> getCfgById(int id) const { return local_.getCfgItemByGId(id); }

  void shareOneTimes(int id);  // counted at once, saved with the next change of the offers

  static int l2time(uint64_t seconds);  // 20190305 for any moment of that day in UTC+8

 private:
  CfgReviveRsp local_;  // the offers in use
  CfgReviveRsp net_;    // those of the server that are not among them yet
};
