#include "source/pelora/ad/ad_config.h"

#include "source/pelora/ad/ad_log.h"
#include "tests/source/pelora/ad/ad_engine.h"

namespace {

using namespace pelora::ad;
using testing::ElementsAre;
using testing::Key;

std::shared_ptr<ADConfig> read(const std::string& text) { return ADConfig::create(text, false, false); }

const std::string kSource = R"("adSources": [{"name": "s"}])";
const std::string kPosition = R"("adPositions": [{"name": "p"}])";

TEST(AdConfig, NeedsASourceAndAPositionBeforeTheFirstBadNumber) {
  const std::pair<std::string, bool> cases[] = {
      {"", false},
      {"{}", false},
      {"{" + kSource, false},
      {"{" + kSource + "}", false},
      {"{" + kSource + "," + kPosition + "}", true},
      {R"({"debug": " -1 ",)" + kSource + "," + kPosition + "}", true},
      {R"({"debug": true,)" + kSource + "," + kPosition + "}", false},
      {R"({"adSources": [{"name": "s"}, {"placements": [{"ecpm": 12.5}]}],)" + kPosition + "}", false},
      {"{" + kSource + R"(, "strategys": [{"rates": [1, "1e3"]}],)" + kPosition + "}", false},
      {"{" + kSource + R"(, "adPositions": [{"name": "p"}, {"name": "q", "rate": ""}]})", true},
  };
  for (const auto& [text, isValid] : cases) EXPECT_EQ(read(text) != nullptr, isValid) << text;
}

TEST(AdConfig, ABadNumberKeepsWhatWasReadBeforeItWhereverThatStands) {
  const auto config = read(R"({"expires": 5, "update": null, "md5": "m",)" + kSource + "," + kPosition + "}");
  EXPECT_EQ(config->md5, "m");
  EXPECT_EQ(config->update, 1800);
  EXPECT_EQ(config->expires, 10800);
}

TEST(AdConfig, TheFirstOfANameStaysAndUnusedStrategiesGo) {
  const auto config = read(R"({
    "adSources": {"x": {"name": "mobvista", "appid": 1, "placements": [{"sid": " a b\nc", "ecpm": "7"}]},
                  "y": {"name": "mobvista", "appid": 2}, "z": {"name": "Mobvista"}},
    "strategys": [{"name": "used", "sids": ["a", 1, true]}, {"name": "used"}, {"name": "idle"}],
    "adPositions": [{"name": "p", "strategy": "used", "extraparam": {"subStyle": 4}}, {"name": "q", "strategy": "none"}]})");
  const ADSource& source = *config->sources.at("mobvista");
  EXPECT_EQ(source.toString(),
            "{\n    \"name\": \"mobvista\",\n    \"appid\": \"1\",\n    \"appkey\": \"\"\n}\n");
  EXPECT_EQ(source.placements.at(0)->sid, "abc");
  EXPECT_EQ(source.placements.at(0)->name, "mobvista");
  EXPECT_EQ(source.placements.at(0)->ecpm, 7);
  EXPECT_EQ(source.limit.preload, 1);
  EXPECT_EQ(config->sources.at("Mobvista")->limit.preload, 2);
  EXPECT_THAT(config->strategies, ElementsAre(Key("used")));
  EXPECT_THAT(config->strategies.at("used")->sids, ElementsAre("a", "1", "true"));
  EXPECT_EQ(config->getPositionByName("p")->getSubStyle(), 4);
  EXPECT_FALSE(config->getPositionByName("q")->levelLimits);
}

TEST(AdConfig, LimitsFallBackWhereAListIsShort) {
  CfgLimit limit;
  limit.parse(std::string(
      R"({"preload": 3, "reLoadInterval": 19, "checkInvalidInterval": 20, "video": [10, 4], "icon": [1, 2, 3, 4, 5, 6]})"));
  const auto valuesOf = [&](const char* kind) {
    return std::vector{limit.getLimitTimes(kind), limit.getMaxNums(kind),     limit.getDelayTimes(kind),
                       limit.getPreloadNum(kind), limit.getTimeoutTime(kind), limit.getThreadNum(kind)};
  };
  EXPECT_THAT(valuesOf("video"), ElementsAre(10, 4, -1, 3, 8, 1));
  EXPECT_THAT(valuesOf("icon"), ElementsAre(1, 2, 3, 4, 5, 6));
  EXPECT_THAT(valuesOf("other"), ElementsAre(-1, -1, -1, 3, 8, 1));
  EXPECT_EQ(limit.reLoadInterval, 90);
  EXPECT_EQ(limit.checkInvalidInterval, 20);
}

TEST(AdConfig, EqualByMd5OrElseByText) {
  const auto with = [](const std::string& more) {
    return read("{" + kSource + "," + kPosition + more + "}");
  };
  EXPECT_TRUE(with(R"(,"md5": "a")")->isConfigEqual(with(R"(,"md5": "a", "debug": 1)")));
  EXPECT_FALSE(with(R"(,"md5": "a")")->isConfigEqual(with(R"(,"md5": "b")")));
  EXPECT_TRUE(with("")->isConfigEqual(with("")));
  EXPECT_FALSE(with("")->isConfigEqual(with(" ")));
}

TEST(AdConfig, AppKeysAreMaskedForTheLog) {
  EXPECT_EQ(maskAppKeys(R"({"appkey" : "a\"b", "name": "appkey", "x": {"appkey":123}, "appkey": "cut)"),
            R"({"appkey" : "***", "name": "appkey", "x": {"appkey":"***"}, "appkey": "***")");
}

}  // namespace
