#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/json_text.h"
#include "tests/source/pelora/ad/ad_engine.h"

namespace {

using namespace pelora::ad;
using testing::EndsWith;
using testing::HasSubstr;

// The members from "agent" on, as "key=value ".
std::string members(const std::string& json) {
  std::string all;
  for (const auto& [key, value] : pelora::stringToPtree(json)) all += key + "=" + value.data() + " ";
  return all.substr(all.find("agent="));
}

TEST(AdCache, TheStatusOnlyRisesAndEachRiseIsToldOnce) {
  AdEngine ads;
  ads.configure("video_waterfall", {{"a"}});
  std::string told;
  ads.setAdStatusChangedCallback(
      [&](ADCache* ad) { told += std::to_string(static_cast<int>(ad->getStatus())); });
  for (const int status : {2, 3, 6, 3, 6, 8, 7}) ads.last("a")->setStatus(AdStatus{status});
  EXPECT_EQ(told, "12368");  // the first: what there was when the callback came
  EXPECT_EQ(ads.last("a")->getPrevStatus(), AdStatus::opened);
}

TEST(AdCache, OfSuccessAndFailureOnlyTheFirstCounts) {
  AdEngine ads;
  ads.configure("video_waterfall", {{"a"}});
  ads.loads("a");
  ads.openAD("p");
  ads.opened->openResultSuccess();
  ads.opened->openResultFail();
  EXPECT_EQ(ads.opened->getStatus(), AdStatus::opened);
}

TEST(AdCache, HasThreeTexts) {
  AdEngine ads;
  ads.configure("video_waterfall", {{"a", 5}}, "", R"("videoTitle": "Watch")");
  ADCache& ad = *ads.last("a");
  ad.setSize(30, 40);
  ad.setExtraParams("ecpm", "12");
  ad.setSDKEcpm("15");
  EXPECT_EQ(
      members(ad.toString()),
      "agent=net type=video code=code_a sid=a ecpm=5 videoTitle=Watch lockStatus=-1 status=1 positionName= "
      "strategyName=video_waterfall strategyType=video openType= width=30 height=40 ");
  ad.setOpenParam(1, 2, 3, 4, 5, 6, 7);
  EXPECT_THAT(members(ad.toString()),
              EndsWith("openType= height=4 limitSize=6 openParam=5 subStyle=7 width=3 x=1 y=2 "));
  EXPECT_THAT(members(ad.toLogString()), HasSubstr("type=video sid=a ecpm=12 "));
  EXPECT_THAT(members(ad.toString(9, 8, 7, 6, 0)),
              testing::AllOf(HasSubstr("code=code_a sid=a ecpm=12 "),
                             EndsWith("openType= x=9 y=8 width=7 height=6 ")));
}

}  // namespace
