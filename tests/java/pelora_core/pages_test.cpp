#include <gmock/gmock.h>

#include "source/pelora/core/notices.h"
#include "source/pelora/core/notification_ids.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/user_agreement.h"
#include "tests/java/jvm.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Pages : public JavaTest {};

class NotificationIds : public JavaTest {
 protected:
  NotificationIds() { pelora::clearNotificationIds(); }

  static int add(const std::string& text) {
    return pelora::registerNotificationId(text, 1'700'000'000, 1, {});
  }
  static int idAt(int place) {
    return pelora::Preferences::getInstance()->getValue<int>("NotificationId_" + std::to_string(place), -1);
  }
};

}  // namespace

TEST_F(Pages, JavaShowsAgreementPrivacyPageAndToast) {
  EXPECT_TRUE(pelora::openUserAgreement());
  answer("CoreNative.openUserAgreement", "false");
  EXPECT_FALSE(pelora::openUserAgreement());
  pelora::openProtocol();
  pelora::makeText("");
  pelora::makeText("得到😀");
  EXPECT_THAT(takeCalls(), ElementsAre("CoreNative.openUserAgreement()", "CoreNative.openUserAgreement()",
                                       "CoreNative.openProtocol()", "CoreNative.makeText(\"\")",
                                       "CoreNative.makeText(\"得到😀\")"));
}

TEST_F(Pages, TheAcceptedAgreementIsKeptInTheFile) {
  pelora::Preferences::getInstance()->setValue("UserAgreementAccept", false);
  EXPECT_FALSE(pelora::isUserAgreementAccepted());
  pelora::setUserAgreementAccepted();
  EXPECT_TRUE(pelora::isUserAgreementAccepted());
  EXPECT_TRUE(
      pelora::Preferences(dataFolder() + "PeloraPrefs.xml").getValue<bool>("UserAgreementAccept", false));
}

TEST_F(Pages, ANoticeOpensOnlyWithAHeadline) {
  EXPECT_EQ(pelora::openNotice(), 0);
  EXPECT_THAT(takeCalls(), IsEmpty());
  pelora::sdkServices().channel.headline = [] { return "news"; };
  EXPECT_EQ(pelora::getNoticeHeadline(), "news");
  EXPECT_EQ(pelora::openNotice(), 1);
  EXPECT_THAT(takeCalls(), ElementsAre("CoreNative.openNotice()"));
  pelora::sdkServices() = {};
}

TEST_F(NotificationIds, FillThirtyPlacesAndNoMore) {
  std::vector<int> ids;
  for (int i = 0; i < 31; ++i) ids.push_back(add("energy " + std::to_string(i)));
  for (int i = 0; i < 30; ++i) EXPECT_EQ(idAt(i), ids[i]);
  EXPECT_NE(ids[30], ids[29]);
  pelora::unregisterNotificationId(ids[30]);  // was never kept
  pelora::unregisterNotificationId(ids[3]);
  EXPECT_EQ(idAt(3), -1);
  const int id = add("fruit");
  EXPECT_EQ(idAt(3), id);
  pelora::clearNotificationIds();
  for (int i = 0; i < 30; ++i) EXPECT_EQ(idAt(i), -1);
}

TEST_F(NotificationIds, AreTheSameInEveryRun) {
  EXPECT_EQ(add("fruit"), 1965720158);
  add("fruit");
  pelora::unregisterNotificationId(1965720158);
  EXPECT_EQ(idAt(0), -1);
  EXPECT_EQ(idAt(1), 1965720158);
}
