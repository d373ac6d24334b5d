// The SDK's start, through the launch, the Java side and the server.

#include "host/server/sdk/sdk_server.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/statistics/zktj.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using testing::HasSubstr;
using testing::IsSupersetOf;

// The manager must already have its channel, as the pointer is not checked; hence the tests ask
// only while the game runs.
const pelora::MMChnl& channel() { return *pelora::MMChnlManager::getInstance()->getMMChnl(); }

// The three runs share one Story, and with it what the phone has stored. The first has no server
// and uses the packaged files, the second fetches the served ones, and the third, again without a
// server, must find those.
TEST(SdkStart, ThePackagedConfigurationsHoldUntilTheServedOnesComeWhichAreKept) {
  Story story;
  story.play({.online = false}, [](Player& player) {
    player.frame(3);
    EXPECT_EQ(channel().getValue("zunel"), "10,11");
    EXPECT_EQ(channel().getValue("adconfigUrl"), std::nullopt);
    // The second number tells the sources apart: 4 in the run without a server, 0 once the served
    // files are in.
    EXPECT_THAT(phone::calls("cfgLoaded"),
                IsSupersetOf({"CoreNative.cfgLoaded(0, 4)", "CoreNative.cfgLoaded(2, 4)"}));
  });
  story.play([](Player& player) {
    player.frame(3);
    EXPECT_EQ(channel().type, pelora::MMChnl::Type::net);
    EXPECT_THAT(phone::calls("cfgLoaded"),
                IsSupersetOf({"CoreNative.cfgLoaded(0, 0)", "CoreNative.cfgLoaded(1, 0)",
                              "CoreNative.cfgLoaded(2, 0)"}));
    EXPECT_EQ(phone::calls("onMMChnlChanged").size(), 2u);
    EXPECT_EQ(pelora::callJava<std::string>("com/quimbel/core/kinetic/jni/MmChnlManager", "nativeGetValue",
                                            {"lottery"}),
              "1");
    // One start may ask for the channel only once.
    EXPECT_EQ(player.sdkServer().arrived("/upac/v1").size(), 1u);
  });
  // No frame is run here, so the kept values must be in force as soon as the game is up.
  story.play({.online = false}, [](Player&) {
    EXPECT_THAT(pelora::callJava<std::string>(pelora::coreClass, "nativeGetMMChl"), HasSubstr("adconfigUrl"));
    EXPECT_THAT(pelora::callJava<std::string>(pelora::coreClass, "nativeGetXYXCfg"),
                HasSubstr("/promotion/show"));
  });
}

TEST(SdkStart, LeavingTheGamePostsTheAdEvents) {
  play([](Player& player) {
    // The event is only noted here; leaving the game is what posts it.
    pelora::ZKTJ::getInstance()->adStatusReport({{"ad_status", "7"}, {"ad_sid", "seen"}});
    player.leaveFor(5);
    EXPECT_THAT(player.sdkServer().arrived("/v4/pushads", 1).back().text, HasSubstr("seen"));
  });
}

}  // namespace
