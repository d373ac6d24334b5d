#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <rapidjson/document.h>

#include <functional>

#include "net/net_settings.h"
#include "net/requests/account_requests.h"
#include "net/requests/event_requests.h"
#include "net/requests/friend_requests.h"
#include "net/requests/progress_requests.h"
#include "net/requests/task_requests.h"
#include "net/requests/tree_requests.h"

namespace {

class Requests : public testing::Test {
 protected:
  ~Requests() override {
    for (std::string* text : {&ProtoBase::id, &ProtoBase::wxname, &ProtoBase::lsn, &ProtoBase::sessionkey})
      text->clear();
    netSettings() = {};
  }
};

TEST_F(Requests, MakeASignedEnvelope) {
  netSettings().salt = "123456789";
  ProtoBase::id = "1001";
  ProtoBase::wxname = "小\"明\"";
  ProtoBase::lsn = "device";
  ProtoBase::sessionkey = "key";
  PassUpReq request;
  request.setlv(3);
  EXPECT_EQ(request.toString(),
            R"({"cmd":1026,"id":"1001","wxid":"","wxname":"小\"明\"","wxhead":"","lsn":"device","imsi":"",)"
            R"("imei":"","mmid":"","pid":"","pack":"","ver":"","m_model":"","isrt":0,"sessionkey":"key",)"
            R"("body":{"lv":3,"star":0,"score":0},"sign":"31a53c400aa0cbcbc06c01ba3b37311a"})");
  // Without a body the signature is that of an empty one.
  EXPECT_THAT(TimeReq().toString(),
              testing::EndsWith(R"("body":{},"sign":"0e850a366e862f1009cb284020e2a188"})"));
  EXPECT_THAT(PushData().toString(),
              testing::EndsWith(R"("sessionkey":"key","sign":"0e850a366e862f1009cb284020e2a188"})"));
}

TEST_F(Requests, CountThemselves) {
  const int first = TimeReq().getTag();
  EXPECT_EQ(Login().getTag(), first + 1);
}

template <class Request>
std::string bodyOf(const std::function<void(Request&)>& fill = [](Request&) {}) {
  Request request;
  fill(request);
  rapidjson::Document body(rapidjson::kObjectType);
  return request.encode(body.GetAllocator(), body) ? jsonText(body) : "none";
}

// The bodies that are more than their declared fields, and those whose keys or defaults surprise.
TEST_F(Requests, WriteTheirBodies) {
  EXPECT_EQ(bodyOf<PushData>(), "none");
  EXPECT_EQ(bodyOf<PushData>([](PushData& push) {
              push.ids = {"1", "2"};
              push.info = "hi";
            }),
            R"({"p_user":"1#2","p_info":"hi"})");
  EXPECT_EQ(bodyOf<SocialFriendListReq>(), R"({"fb_id":""})");
  EXPECT_EQ(bodyOf<SocialFriendListReq>([](auto& list) {
              list.ids = {"a", "b", "c"};
            }),
            R"({"fb_id":"a#b#c"})");
  EXPECT_EQ(bodyOf<LybSendReq>([](auto& message) { message.text = "a"; }),
            R"({"type":0,"optid":"","priv":0,"str":"YQ=="})");
  EXPECT_EQ(bodyOf<TaskSubmitReq>([](auto& submit) {
              submit.stages = {4, 5, 6};
            }),
            R"({"taskid":0,"subid":0,"ptime":0,"pjx":0,"value":0,"msg":"","pstage":"4#5#6"})");
  EXPECT_EQ(bodyOf<TaskDailyReq>([](TaskDailyReq& daily) { daily.tasks.time = 1600000000; }),
            R"({"time":1600000000,"task":[]})");
  EXPECT_EQ(bodyOf<TaskDailyReq>([](TaskDailyReq& daily) {
              daily.tasks.tasks.resize(1);
              daily.tasks.tasks[0].setEventId(2);
            }),
            R"({"time":0,"task":[{"eventId":2,"targetNum":0,"liqu":0}]})");
  EXPECT_EQ(bodyOf<TaskTimeReq>([](TaskTimeReq& timed) { timed.task.setEventId(2); }),
            R"({"targetNum":0,"eventId":2,"liqu1":0,"liqu2":0,"liqu3":0})");
  EXPECT_EQ(bodyOf<FxMoreLvSubmitReq>(), "none");
  EXPECT_EQ(bodyOf<FxMoreLvSubmitReq>([](auto& levels) {
              levels.scores = {{12, 300}, {3, 150}};
            }),
            R"({"subdata":"3#150,12#300"})");
  EXPECT_EQ(bodyOf<MtMsgHandleReq>(), R"({"msgid":"","type":0,"state":1})");
  EXPECT_EQ(bodyOf<ResetShopReq>(), R"({"type":0,"ver":1})");
  EXPECT_EQ(bodyOf<ActionRankInfo>(), R"({"id":1})");
  EXPECT_EQ(bodyOf<SkinInfoBuyReq>(), R"({"optid":0,"type":0})");
  EXPECT_EQ(bodyOf<SkinInfoReq>(), R"({"optid":""})");
  EXPECT_EQ(bodyOf<WxBindReq>([](WxBindReq& bind) { bind.setWxhead("h"); }),
            R"({"wxid":"","wxhead":"h","wxname":""})");
}

}  // namespace
