/*
 * Checks the two stores of settings and the scrambling beneath them. QMUserDefault keeps its
 * values as strings in memory and writes them on save() as one JSON object, which
 * UserEncryptDefault stores in scrambled form under a single key. Tests go around the upper store
 * to read or plant that text directly. DataFolder::restart() stands for a new start of the
 * program, after which only saved values are left.
 */
#include <gtest/gtest.h>

#include "framework/qm_user_default.h"
#include "framework/scramble_table.h"
#include "framework/user_encrypt_default.h"
#include "framework/xor_crypto.h"
#include "tests/framework/data_folder.h"

namespace {

struct SettingsTest : testing::Test {
  DataFolder folder;
  // The instance is asked for on each call, so that no test holds on to one across
  // DataFolder::restart().
  static QMUserDefault& store() { return *QMUserDefault::getInstance(); }
};

TEST_F(SettingsTest, EveryValueReadsAsEveryType) {
  struct {
    const char* text;
    int integer;
    // An integer is read from the leading digits, so 12abc gives 12 and x gives 0. As a boolean
    // only the empty text, 0 and false are false, which makes x true although its integer is 0.
    bool boolean;
  } cases[] = {{"0", 0, false}, {"2", 2, true}, {"-5", -5, true},    {"true", 0, true},
               {"", 0, false},  {"x", 0, true}, {"12abc", 12, true}, {"false", 0, false}};
  for (const auto& [text, integer, boolean] : cases) {
    store().setStringForKey("k", text);
    EXPECT_EQ(store().getStringForKey("k", "default"), text);
    // The defaults passed here and below differ from each expected value, so a wrong fallback to
    // them would show.
    EXPECT_EQ(store().getIntegerForKey("k", 7), integer) << text;
    EXPECT_EQ(store().getBoolForKey("k", !boolean), boolean) << text;
  }
  store().setIntegerForKey("k", -5);
  EXPECT_EQ(store().getStringForKey("k"), "-5");
  store().setBoolForKey("k", true);
  EXPECT_EQ(store().getStringForKey("k"), "true");
  EXPECT_EQ(store().getStringForKey("absent", "default"), "default");
  EXPECT_EQ(store().getIntegerForKey("absent", 7), 7);
  EXPECT_TRUE(store().getBoolForKey("absent", true));
}

// The scrambled text holds a zero wherever a byte equals the table's; none of them may cut it.
TEST_F(SettingsTest, SavesEveryByte) {
  std::string all;
  for (int c = 0; c < 256; ++c) all += std::string(9, static_cast<char>(c));
  store().setStringForKey("all", all);
  // The length is given because the key holds a zero byte, at which a plain literal would end.
  // Quote, backslash and line end must survive the JSON as well.
  store().setStringForKey(std::string("k\0\"", 3), "果树\n\\\"");
  store().save();
  store().setStringForKey("lost", "1");
  DataFolder::restart();
  EXPECT_EQ(store().getStringForKey("all"), all);
  EXPECT_EQ(store().getStringForKey(std::string("k\0\"", 3)), "果树\n\\\"");
  EXPECT_EQ(store().getStringForKey("lost", "gone"), "gone");
}

TEST_F(SettingsTest, SavesOneCompactObjectInScrambledForm) {
  store().save();
  std::string saved = engine::settings().text("defaultEncryptData");
  // Scrambling keeps the length, so an empty object takes two bytes.
  EXPECT_EQ(saved.size(), 2u);
  XORCrypto::decode(saved, kScrambleTable);
  EXPECT_EQ(saved, "{}");
  store().setIntegerForKey("a", 1);
  store().save();
  EXPECT_EQ(UserEncryptDefault::getStringForKey("defaultEncryptData"), "{\"a\":\"1\"}");
}

TEST_F(SettingsTest, LoadsWhatItCanAndKeepsWhatItHasOtherwise) {
  store().setStringForKey("kept", "1");
  // A name under which nothing is stored counts as success and leaves the values alone. Text that
  // cannot be parsed, as below, fails but leaves them alone too.
  EXPECT_TRUE(store().setFileName("nothing there"));
  EXPECT_EQ(store().getStringForKey("kept"), "1");

  UserEncryptDefault::setStringForKey("broken", "{\"a\":");
  EXPECT_FALSE(store().setFileName("broken"));
  EXPECT_EQ(store().getStringForKey("kept"), "1");

  // An object that parses replaces all values, so kept is gone. Of two equal keys the first wins,
  // and a value that is no string is passed over.
  UserEncryptDefault::setStringForKey("odd", R"({"a":"first","n":1,"a":"second"})");
  EXPECT_TRUE(store().setFileName("odd"));
  EXPECT_EQ(store().getStringForKey("a"), "first");
  EXPECT_EQ(store().getStringForKey("n", "none"), "none");
  EXPECT_EQ(store().getStringForKey("kept", "none"), "none");

  // Valid JSON that is no object loads as an empty store.
  UserEncryptDefault::setStringForKey("list", "[1]");
  EXPECT_TRUE(store().setFileName("list"));
  EXPECT_EQ(store().getStringForKey("a", "none"), "none");
}

TEST_F(SettingsTest, ScrambledValuesReadByType) {
  using Store = UserEncryptDefault;
  EXPECT_EQ(Store::getIntegerForKey("k", 5), 5);
  EXPECT_TRUE(Store::getBoolForKey("k", true));
  EXPECT_EQ(Store::getFloatForKey("k", 1.5f), 1.5f);
  Store::setStringForKey("k", "abc");
  EXPECT_EQ(Store::getIntegerForKey("k", 5), 0);
  EXPECT_FALSE(Store::getBoolForKey("k", true));
  Store::setIntegerForKey("k", 2);
  // This store is stricter than QMUserDefault, where 2 reads as true. Defaults serve only for
  // absent keys, not for text like abc.
  EXPECT_FALSE(Store::getBoolForKey("k", true));
  Store::setBoolForKey("k", true);
  EXPECT_TRUE(Store::getBoolForKey("k"));
  Store::setFloatForKey("k", 1.5f);
  EXPECT_EQ(Store::getStringForKey("k"), "1.500000");
  Store::setDoubleForKey("k", 0.1);
  // Doubles pass through float precision, so what comes back is 0.1f widened and not 0.1.
  EXPECT_EQ(Store::getDoubleForKey("k"), static_cast<double>(0.1f));
}

TEST_F(SettingsTest, ScramblesFiles) {
  folder.put("plain.txt", "plain");
  auto bytes = XORCrypto::encodeFile("plain.txt", kScrambleTable);
  ASSERT_TRUE(bytes);
  EXPECT_NE(*bytes, "plain");
  XORCrypto::decode(*bytes, kScrambleTable);
  EXPECT_EQ(*bytes, "plain");
  EXPECT_EQ(XORCrypto::encodeFile("missing.txt", kScrambleTable), std::nullopt);
}

}  // namespace
