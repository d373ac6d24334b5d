// What the server refuses. What it accepts is seen in the tests of the SDK's services.

#include <gmock/gmock.h>
#include <httplib.h>

#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/http.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/signing.h"
#include "source/pelora/core/value_request.h"
#include "tests/source/pelora/core/device_folders.h"
#include "tests/source/pelora/served_sdk.h"

namespace {

using namespace pelora;
using testing::HasSubstr;

// The first order is valid, and each refused one differs from it in a single thing: the key, the
// price or the item.
TEST(SdkServer, GivesAnOrderIdOnlyForASignedOrderAtTheListedPrice) {
  const ServedSdk server;
  // Signs the four fields before the signature joins them, as it cannot cover itself. A reply
  // without a transactionId gives the default instead of an exception.
  const auto orderId = [&](const char* id, const char* price, const char* key) {
    RequestFields order = {{"appid", "a"}, {"payId", id}, {"payPrice", price}, {"payDesc", ""}};
    order.emplace_back("sign", signParams({order.begin(), order.end()}, key));
    const auto reply = http::get(withValue(server.address() + "/pay/unifiedorder/v2", joinAsJson(order)));
    return stringToPtree(reply.body).get("transactionId", "");
  };
  const std::string first = orderId("1", "600", "desktop");
  EXPECT_NE(first, "");
  // The same order placed again is a new one and gets an id of its own.
  EXPECT_THAT(orderId("1", "600", "desktop"), testing::Not(testing::AnyOf("", first)));
  EXPECT_EQ(orderId("1", "600", "other"), "");
  EXPECT_EQ(orderId("1", "1", "desktop"), "");
  EXPECT_EQ(orderId("77", "600", "desktop"), "");
}

TEST(SdkServer, TakesALongOrderLogOfAnEarlierRunButNoForgedOne) {
  const DeviceFolders folders;
  // Stands for what an earlier run left behind, so it has to be written before the server starts.
  DeviceFolders::put(folders.data + "sdk_server.json", R"({"signConstant":"00000042"})");
  const ServedSdk server({.dataFolder = folders.data});
  EXPECT_EQ(server.secrets().signConstant, "00000042");
  const std::string fields = "1#2#3#4#5#6#7#8#9#10#11#12#13";
  const auto upload = [&](const std::string& check) {
    std::string log = fields + "#5#" + check;
    // Each pass doubles the log: after 8 passes it holds 256 equal entries, joined by semicolons.
    for (int i = 0; i < 8; ++i) log += ";" + log;
    return http::post(server.address() + "/pyGame", valueParameter(log)).body;
  };
  EXPECT_THAT(upload(generateSign(fields, 5)), HasSubstr("<ResultCode>1<"));
  // The entries say 5 but the check was made with 6, so it does not fit them.
  EXPECT_THAT(upload(generateSign(fields, 6)), HasSubstr("<ResultCode>0<"));
}

TEST(SdkServer, SurvivesNonsenseAndServesNoOtherFile) {
  const ServedSdk server;
  // %2F and %2E are an encoded slash and dot, so these paths climb out of the folder only once
  // they are decoded. Others have no file name, a malformed value or none.
  for (const char* target :
       {"/promotion/..%2FMMChnl.xml", "/promotion/%2E%2E", "/promotion/", "/MMChnl.xml", "/dhvm",
        "/dhvm?value====", "/pay/unifiedorder/v2?value=%", "/promotion/config"}) {
    EXPECT_THAT(http::get(server.address() + target).status, testing::AnyOf(400, 404)) << target;
  }
  for (const char* path : {"/redpackDraw/v1", "/adconfig/v1"})
    EXPECT_EQ(http::post(server.address() + path, "?").status, 400);
  // After all this the server must still answer an ordinary request.
  EXPECT_EQ(http::get(server.address() + "/getTime").status, 200);
}

TEST(SdkServer, TakesNoLargeBodyHoweverItIsSent) {
  const ServedSdk server;
  // 2 << 20 is 2 MiB.
  const std::string large(2 << 20, 'x');
  httplib::Client plain(server.address()), packing(server.address());
  // Packed, the repeated letter shrinks to a tiny body, so a limit on the bytes sent would let it
  // pass; the unpacked size must count.
  packing.set_compress(true);
  // A body from a provider without a length goes out in chunks, with no Content-Length by which
  // the server could refuse it beforehand.
  const auto inChunks = [&large](size_t, httplib::DataSink& sink) {
    sink.write(large.data(), large.size());
    sink.done();
    return true;
  };
  plain.Post("/v4/pushads", large, "text/plain");
  plain.Post("/v4/pushads", inChunks, "text/plain");
  packing.Post("/v4/pushads", large, "text/plain");
  plain.Post("/v4/pushads", "small", "text/plain");
  // The one that arrived is the small body, which also shows that the address is right and the
  // server still takes posts.
  EXPECT_EQ(server.arrived("/v4/pushads").size(), 1u);
}

}  // namespace
