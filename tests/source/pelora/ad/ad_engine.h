#pragma once

#include <gmock/gmock.h>

#include <utility>

#include "engine/base/clock.h"
#include "source/pelora/ad/ad_manager_impl.h"

// A configuration in short: placements as {sid, ecpm, priority, source}, the rest as JSON.
struct Unit {
  std::string sid;
  int ecpm = 0;
  int priority = 0;
  std::string source = "net";
  std::string type = "video";
};

inline std::string adConfigText(const std::vector<Unit>& units, const std::string& strategies,
                                const std::string& positions, const std::string& more = R"("limit": {})") {
  std::map<std::string, std::string> bySource;
  for (const Unit& u : units) {
    std::string& list = bySource[u.source];
    list += std::string(list.empty() ? "" : ",") + R"({"sid": ")" + u.sid + R"(", "code": "code_)" + u.sid +
            R"(", "type": ")" + u.type + R"(", "ecpm": )" + std::to_string(u.ecpm) + R"(, "priority": )" +
            std::to_string(u.priority) + "}";
  }
  std::string sources;
  for (const auto& [name, list] : bySource)
    sources += std::string(sources.empty() ? "" : ",") + R"({"name": ")" + name +
               R"(", "appkey": "secret", "placements": [)" + list + "]}";
  return R"({"adSources": [)" + sources + R"(], "strategys": [)" + strategies + R"(], "adPositions": [)" +
         positions + "], " + more + "}";
}

inline std::string adPosition(const std::string& name, const std::string& type, const std::string& strategy,
                              const std::string& more = R"("rate": 100, "extraparam": {})") {
  return R"({"name": ")" + name + R"(", "type": ")" + type + R"(", "strategy": ")" + strategy + R"(", )" +
         more + "}";
}

// The ad engine on a platform that only notes what it is asked. The test answers for it. Both clocks
// stand still.
class AdEngine : public pelora::ad::ADManagerImpl {
 public:
  using ADCache = pelora::ad::ADCache;
  using AdStatus = pelora::ad::AdStatus;

  AdEngine() : ADManagerImpl(data) { engine::setTestClock(1'700'000'000'000, 5'000); }
  ~AdEngine() override { engine::useRealClock(); }

  void configure(const std::string& text) {
    loadAdConfig(pelora::ad::ADConfig::create(text, false, false), true);
  }

  // One strategy of all the units, and the position "p" that it serves.
  void configure(const std::string& strategy, const std::vector<Unit>& units,
                 const std::string& settings = "", const std::string& limits = "") {
    std::string sids;
    for (const Unit& unit : units) sids += (sids.empty() ? "\"" : ",\"") + unit.sid + "\"";
    const std::string kind = strategy.substr(0, strategy.find('_'));
    configure(adConfigText(units,
                           R"({"name": ")" + strategy + R"(", "sids": [)" + sids + "]" +
                               (settings.empty() ? "" : ",") + settings + "}",
                           adPosition(kind == "banner" ? "banner" : "p", kind, strategy),
                           R"("limit": {)" + limits + "}"));
  }

  // What the platform was asked since the last time, as "load a, open a, end".
  std::string asked() { return std::exchange(asked_, ""); }

  Ad last(const std::string& sid) { return ads_.at(sid); }  // the latest that it was asked to load
  void loads(const std::string& sid) { last(sid)->setStatus(AdStatus::loaded); }
  void fails(const std::string& sid) { last(sid)->setStatus(AdStatus::loadFailed); }
  void pass(int seconds) {
    for (; seconds > 0; --seconds) {
      engine::advanceTestClock(1000);
      tick();
    }
  }

  int64_t getElapsedRealtime() const override { return engine::uptimeMillis(); }
  pelora::ad::ScreenSize getScreenSize() override { return {}; }
  bool loadAdSourceOnPlatform(pelora::ad::ADSource* source) override { return source->name != "missing"; }
  void loadAdOnPlatform(ADCache* ad) override {
    ads_[ad->placement->sid] = ad->shared_from_this();
    note("load", ad);
    if (onLoad) onLoad(*ad);
  }
  void openAdOnPlatform(ADCache* ad) override {
    opened = ad->shared_from_this();
    note("open", ad);
  }
  void closeAdOnPlatform(ADCache* ad) override { note("close", ad); }
  void discardAdOnPlatform(ADCache* ad) override { note("discard", ad); }
  void onLoadEnd(int, ADCache*) override { note("end", nullptr); }
  void onConfigResult(pelora::ad::ConfigResult result) override {
    configResults += std::to_string(static_cast<int>(result));
  }

  pelora::ad::ADData data;
  Ad opened;
  std::function<void(ADCache&)> onLoad;
  std::string configResults;

 private:
  bool connectPlatform() override { return true; }
  void note(const std::string& what, const ADCache* ad) {
    asked_ += (asked_.empty() ? "" : ", ") + what + (ad ? " " + ad->placement->sid : "");
  }

  std::string asked_;
  std::map<std::string, Ad> ads_;
};
