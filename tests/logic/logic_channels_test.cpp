/*
 * Tests whether social login and sharing are on offer, which depends on the SDK services, the
 * launch switches and the button switches. The constructor sets up a state in which both are, and
 * the tests then change one condition after another.
 */
#include <gtest/gtest.h>

#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "tests/logic/fresh_logic.h"

namespace {

// Without a device the package has no name, which is also that of the product until it is set.
class LogicChannelsTest : public testing::Test {
 protected:
  LogicChannelsTest() {
    auto& services = pelora::sdkServices();
    services.supportsSocialLogin = [this](int type) { return type == supported; };
    services.channel.value = [this](const std::string& key) {
      return key == "shareurl" && !shareUrl.empty() ? std::optional(shareUrl) : std::nullopt;
    };
    logic->buttonControl.switches.assign(27, 1);
  }
  // Services, settings and switches are global or static, so they are put back by hand for later
  // tests.
  ~LogicChannelsTest() override {
    pelora::sdkServices() = {};
    pelora::sdkSettings() = {};
    LaunchSwitches::setEn(0);
    LaunchSwitches::setNeedLogin(true);
    Logic::mIsAli = 0;
  }

  FreshLogic logic;
  int supported = 1;
  std::string shareUrl = "address";
};

TEST_F(LogicChannelsTest, SocialLoginGoesByEdition) {
  EXPECT_TRUE(logic->is_fx());
  supported = 3;
  EXPECT_FALSE(logic->is_fx());
  // Login type 3 counts for this edition, type 1 for the one before.
  LaunchSwitches::setEn(1);
  EXPECT_TRUE(logic->is_fx());
  LaunchSwitches::setNeedLogin(false);
  EXPECT_FALSE(logic->is_fx());

  LaunchSwitches::setEn(0);
  supported = 1;
  pelora::sdkSettings().package = "product";
  pelora::sdkSettings().editionPackages[0] = pelora::sdkSettings().editionPackages[1] = "edition";
  EXPECT_FALSE(logic->is_fx()) << "a package of another channel";
}

TEST_F(LogicChannelsTest, SharingNeedsAllOfIt) {
  EXPECT_TRUE(logic->is_share());
  // Each missing part is put back before the next is taken away, so that it alone explains the
  // refusal; setIsAli comes last because nothing in the test undoes it.
  shareUrl = "";
  EXPECT_FALSE(logic->is_share());
  shareUrl = "address";
  logic->buttonControl.switches[26] = 0;
  EXPECT_FALSE(logic->is_share());
  logic->buttonControl.switches[26] = 1;
  supported = 0;
  EXPECT_FALSE(logic->is_share());
  supported = 1;
  Logic::setIsAli();
  EXPECT_FALSE(logic->is_share());
}

}  // namespace
