#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "source/pelora/ad/json_parse_utils.h"

// The ad configuration: networks with their ad units, the strategies that load them, and the
// positions that show them. Each record's parse() throws as JSONParseUtils does.
namespace pelora::ad {

// What paces loading and showing. A kind is "video", "plaque" (full screen), "banner" and so on.
struct CfgLimit {
  void parse(const Json& object);
  void parse(const std::string& text);  // the empty text is an empty object

  // -1 when the kind has none
  int getLimitTimes(const std::string& kind) const;  // seconds between shows; of a banner or icon: on screen
  int getMaxNums(const std::string& kind) const;     // shows in a day
  int getDelayTimes(const std::string& kind) const;  // seconds of use, over all runs, before the first show

  int getPreloadNum(const std::string& kind) const;   // ads that are kept ready
  int getTimeoutTime(const std::string& kind) const;  // seconds for a load
  int getThreadNum(const std::string& kind) const;    // loads at once

  std::map<std::string, std::vector<int>> kinds;  // the six values above, as many as were given
  int adInterval = -1;                            // seconds between ads of kinds without their own
  int preload = 2;
  int timeout = 8;
  int threadNum = 1;
  int reLoadInterval = 90;        // seconds until failed ads are tried again
  int checkInvalidInterval = 60;  // seconds between looks for expired ads
  std::string videoTitle;
};

// One ad unit of a network.
struct Placement {
  struct SpecialCfg {
    void parse(const Json& object);
    std::string renderType;
  };

  void parse(const Json& object);
  std::string toString() const;

  std::string name;          // of its network
  std::string strategyName;  // of the last strategy that lists it
  std::string code;          // by which the network knows it
  std::string unitId;
  std::string type;
  std::string sid;  // by which strategies list it
  std::string model;
  int priority = 0;
  int ecpm = 0;                  // what it earns
  std::atomic<int> failNum = 0;  // failures in a row, kept by the strategies
};
using Placements = std::vector<std::shared_ptr<Placement>>;

// The maker's own network, which is reached through an address of the channel configuration.
inline constexpr const char* ownSourceName = "Zunel";

// One ad network.
struct ADSource {
  void parse(const Json& object);
  // For Java. Both hold the app key: log them through maskAppKeys().
  std::string toString() const;
  std::string toString(const std::string& apiUrl, const std::string& domainUrl) const;

  std::string name;
  std::string appId;
  std::string appKey;
  Placements placements;
  CfgLimit limit;
};

enum class LoadType {
  serial,      // one placement after the other
  fixedCount,  // "load_counts" at once
  byEcpm,      // all of one price at once
  byPriority,  // all of one priority at once
};

struct ADStrategy {
  void parse(const Json& object);

  int getThreadNum() const { return threadNum; }
  int getFloorFlag() const { return floor; }
  int getWaterfallInvalidTimes() const { return waterfallTimeout; }
  LoadType getAdLoadType() const { return LoadType{loadType}; }  // may be none of the four

  std::string name;  // tells its kind of ad, and how it picks; "type" does not
  std::string type;
  int rate = 0;
  std::vector<int> rates;  // weights of the sids; without them the best paid comes first
  std::vector<std::string> sids;
  int threadNum = 1;
  int floor = 0;  // not 0: one of the cheapest placements is always kept ready beside the others
  int loadType = 0;
  int waterfallTimeout = 60;  // minutes for which a loaded ad is good
};

// A place in the game where an ad can open.
struct ADPosition {
  struct limit {
    void parse(const Json& object);

    int subStyle = 0;
    int delaySecond = 0;  // after the first launch
    int startLv = 0;
    int endLv = 0;
    int lvInterval = 0;
  };

  void parse(const Json& object);
  int getSubStyle() const { return levelLimits ? levelLimits->subStyle : 0; }

  std::string name;
  std::string type;
  std::string strategy;
  int rate = 0;                        // the chance in percent that it opens when asked
  std::shared_ptr<limit> levelLimits;  // without them the position never counts as ready
};

struct ADConfig {
  // Null unless the text has a source and a position. A bad number ends the reading, and what came
  // before it counts. The flags choose the step that the statistics hear of: whether the text is the
  // server's, and whether no earlier one was saved.
  static std::shared_ptr<ADConfig> create(const std::string& text, bool isNet, bool isNew);
  bool parse(const std::string& text, bool isNet, bool isNew);

  bool isConfigEqual(const std::shared_ptr<ADConfig>& other) const;
  void fixStrategy();  // drops those that no position names
  std::shared_ptr<ADPosition> getPositionByName(const std::string& name) const;
  int getAdInviladTimes() const { return adInvalidTimes; }

  std::string text;
  int debug = 0;  // 1 in the packaged one: no other is used
  std::string md5;
  std::string userLabel;
  int update = 1800;    // 0: a download that keeps failing is given up
  int expires = 10800;  // seconds until the next download
  int adInvalidTimes = 45;
  int isNewUser = 0;
  std::map<std::string, std::shared_ptr<ADSource>> sources;
  std::map<std::string, std::shared_ptr<ADStrategy>> strategies;
  std::map<std::string, std::shared_ptr<ADPosition>> positions;
  CfgLimit limit;

 private:
  void read(const Json& document);
};

// Names of strategies and positions carry their meaning in words that may stand anywhere.
inline bool contains(const std::string& name, const char* word) { return name.find(word) != name.npos; }

}  // namespace pelora::ad
