/*
 * Follows a channel record from XML text to its listeners. MMChnl keeps two views of a reply: the
 * texts by key, which a new parse replaces, and typed fields, which keep their value until a reply
 * names them again. MMChnlLocal fills such a record from an asset and a saved reply, and
 * MMChnlManager loads it and tells the listeners. The tests also cover refused replies and reading
 * during a parse.
 */
#include "source/pelora/channel/mm_chnl.h"

#include <gtest/gtest.h>

#include <boost/property_tree/ptree.hpp>
#include <thread>

#include "source/pelora/channel/mm_chnl_local.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/xml_text.h"
#include "tests/source/pelora/core/device_folders.h"

namespace pelora {
namespace {

std::string response(const std::string& keys) { return "<response>" + keys + "</response>"; }

TEST(MMChnl, KeepsTextsAsTheyAreAndTypedFieldsUntilTheyAreNamedAgain) {
  MMChnl record;
  // Of two equal keys the last wins, and a number is read from the start of its text: " 120s"
  // gives 120 and "10,11" gives 10. The timestamp needs more than 32 bits.
  ASSERT_TRUE(
      record.parse("<response a='b'><!--note--><update>60</update><update> 120s</update><zunel>10,11</zunel>"
                   "<timestamp>5000000000</timestamp><headline> Hi "
                   "<b>you</b></headline><resultCode>ok</resultCode></response>"));
  EXPECT_EQ(record.fields().update, 120);
  EXPECT_EQ(record.fields().zunel, 10);
  EXPECT_EQ(record.fields().timestamp, 5'000'000'000);
  EXPECT_EQ(record.fields().headline, " Hi ");
  // Not named in the reply, so this is the default.
  EXPECT_EQ(record.fields().giftDelay, -1);
  EXPECT_EQ(record.getValue("zunel"), "10,11");
  for (const char* none : {"b", "<xmlcomment>", "<xmlattr>"}) EXPECT_EQ(record.getValue(none), std::nullopt);

  // An accepted reply without keys clears the texts but leaves the typed fields alone.
  ASSERT_TRUE(record.parse("<response/>"));
  EXPECT_EQ(record.getValue("zunel"), std::nullopt);
  EXPECT_EQ(record.fields().update, 120);
}

TEST(MMChnl, WhatIsRefusedChangesNoTypedField) {
  MMChnl record;
  record.parse(response("<audit>1</audit>"));
  // Empty text changes nothing at all, while the broken ones below are kept as XML string without
  // touching the keys.
  EXPECT_FALSE(record.parse(""));
  EXPECT_EQ(record.getXmlString(), response("<audit>1</audit>"));
  for (const char* text : {"<response><audit>2", "<other><audit>2</audit></other>"}) {
    EXPECT_FALSE(record.parse(text));
    EXPECT_EQ(record.getXmlString(), text);
    EXPECT_EQ(record.getValue("audit"), "1");
  }
  // The texts are already replaced when the resultCode refuses the reply; the typed fields are
  // not.
  EXPECT_FALSE(record.parse(response("<resultCode>-1</resultCode><audit>2</audit>")));
  EXPECT_EQ(record.getValue("audit"), "2");
  EXPECT_EQ(record.fields().audit, 1);
}

TEST(MMChnl, ANodeAddsItsKeys) {
  MMChnl record;
  record.parse(response("<audit>1</audit>"));
  // Unlike parse(), this keeps the keys that are there, and the node needs no <response> around
  // it.
  EXPECT_TRUE(record.parseNode(xmlToPtree("<lottery>1</lottery>")));
  EXPECT_EQ(record.getValue("audit"), "1");
  EXPECT_EQ(record.fields().lottery, 1);
}

TEST(MMChnl, WorksOutTheRedPacket) {
  // The value is worked out from cash and organicType; a "redpacket" sent in the reply is not
  // passed on.
  const std::pair<const char*, const char*> cases[] = {
      {"<redpacket>1</redpacket>", ""},
      {"<cash> 1</cash>", "0"},
      {"<cash>1</cash><organicType>0</organicType>", "1"},
      {"<cash>1</cash><organicType>1</organicType>", "0"},  // no device says that it is organic
  };
  for (const auto& [keys, expected] : cases) {
    MMChnl record;
    record.parse(response(keys));
    EXPECT_EQ(record.getValue("redpacket"), expected) << keys;
  }
}

TEST(MMChnl, AReaderNeverSeesItHalfFilled) {
  MMChnl record;
  // Long enough to need heap memory, so a read during a replacement could meet freed bytes.
  const std::string text = response("<a>1</a><shareurl>long enough to lie on the heap</shareurl>");
  record.parse(text);
  // Declared after record and text, so it is stopped and joined before they are destroyed, also
  // when an assertion leaves the test early.
  const std::jthread writer([&](std::stop_token stop) {
    while (!stop.stop_requested()) record.parse(text);
  });
  for (int i = 0; i < 20000; ++i) ASSERT_EQ(record.getValue("shareurl"), "long enough to lie on the heap");
}

struct LocalChannel : testing::Test {
  // Clears the saved reply for the next test. The body runs before phone is destroyed, so the
  // folders still exist.
  ~LocalChannel() override { MMChnlLocal::save(""); }
  const DeviceFolders phone;
};

TEST_F(LocalChannel, TheSavedReplyLiesOverTheAssetUnlessThatIsPinned) {
  const std::string asset = response("<audit>1</audit><k>asset</k>"), saved = response("<k>saved</k>");
  // With both readable, k comes from the saved reply and audit from the asset. A broken one is
  // skipped, and Debug in the asset shuts the saved reply out.
  const struct {
    std::string asset, saved;
    std::optional<std::string> key;
    int audit;
  } cases[] = {
      {asset, "", "asset", 1},
      {asset, "<broken", "asset", 1},
      {asset, saved, "saved", 1},
      {"<broken", saved, "saved", 0},
      {response("<Debug>1</Debug><k>asset</k>"), saved, "asset", 0},
      {"", "", std::nullopt, 0},
  };
  for (const auto& given : cases) {
    SCOPED_TRACE(given.asset + " and " + given.saved);
    phone.asset("MMChnl.xml", given.asset);
    MMChnlLocal::save(given.saved);
    MMChnlLocal record;
    EXPECT_EQ(record.genMMChnl(), given.key.has_value());
    EXPECT_EQ(record.getValue("k"), given.key);
    EXPECT_EQ(record.fields().audit, given.audit);
  }
}

TEST_F(LocalChannel, EveryListenerHearsOfItOnce) {
  phone.asset("MMChnl.xml", response("<k>asset</k>"));
  MMChnlManager manager;
  std::string heard;
  manager.addMMChnlChangedListener([&](MMChnl* record) {
    heard += "early ";
    // Calls back into the manager, which would hang if it held a plain lock while telling its
    // listeners.
    EXPECT_EQ(manager.getMMChnl(), record) << "no lock is held";
  });
  EXPECT_EQ(manager.getMMChnl()->getValue("k"), "asset") << "also before init()";
  EXPECT_TRUE(manager.init());
  // Added after init(), so it is called at once; the second init() must call nobody again.
  manager.addMMChnlChangedListener([&](MMChnl*) { heard += "late"; });
  EXPECT_FALSE(manager.init());
  EXPECT_EQ(heard, "early late");
}

TEST_F(LocalChannel, WithoutAnyThereAreDefaultsAndNoCalls) {
  MMChnlManager manager;
  manager.addMMChnlChangedListener([](MMChnl*) { ADD_FAILURE(); });
  manager.init();
  manager.addMMChnlChangedListener([](MMChnl*) { ADD_FAILURE(); });
  // A record exists even with no source to fill it.
  EXPECT_EQ(manager.getMMChnl()->fields().update, 10800);
}

}  // namespace
}  // namespace pelora
