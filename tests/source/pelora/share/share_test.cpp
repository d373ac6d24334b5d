/*
 * Checks how share parameters are stored and how a server's reply becomes the fields of a
 * WXShareData. The second test scripts replies on a ServedSdk and joins the five fields with bars,
 * so a missing one shows as nothing between them.
 */
#include <gmock/gmock.h>

#include "source/pelora/share/share_manager.h"
#include "tests/source/pelora/served_sdk.h"

namespace {

using namespace pelora::share;

constexpr const char* kPath = "/AloneShareServlet";

TEST(ShareInfo, NamedAccessorsReplaceAndAddButTheOthersDoNot) {
  // setValue leaves an existing title alone, so C is dropped, while title() replaces A with B.
  // getUrl() adds an empty url, getValue("text") adds nothing.
  ShareInfo info;
  info.setValue("title", "A");
  info.title("B");
  info.setValue("title", "C");
  info.platForm(SharePlatform::facebook);
  EXPECT_EQ(info.getValue("text"), "");
  EXPECT_EQ(info.getUrl(), "");
  EXPECT_EQ(info.getParams(),
            (ShareInfo::Params{
                {"shareTo", "1"}, {"platform", "3"}, {"shareType", "0"}, {"title", "B"}, {"url", ""}}));
}

TEST(ShareText, IsTheFirstMemberOfTheReply) {
  ServedSdk server;
  const auto ask = [] {
    const WXShareData data = ShareManager::getWXShare(12, 3400);
    return data.resultCode + "|" + data.resultMsg + "|" + data.url + "|" + data.title + "|" + data.content;
  };
  // z wins over a by its place in the text. A first member that is no object gives no fields, even
  // with a title beside it.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"z": {"resultCode": 1, "resultMsg": "m", "url": "u", "title": "t", "content": "c"}, "a": {}})",
       "1|m|u|t|c"},
      {R"([{"title": "t"}])", "|||t|"},
      {R"({"resultCode": "1", "title": "t"})", "||||"},
      {"{}", "||||"},
      {"<html>", "||||"},
  };
  for (const auto& [reply, fields] : cases) {
    server.answer(kPath, reply);
    EXPECT_EQ(ask(), fields) << reply;
  }
  EXPECT_EQ(server.lastText(kPath), "pid=&lsn=&imsi=&chlid=&appid=&imei=&level=12&score=3400");
  server.fail(kPath, 404);
  EXPECT_EQ(ask(), "||||");
}

}  // namespace
