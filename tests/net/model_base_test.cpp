/*
 * Tests how records are read from JSON and written back, with a small record, Sample, that is
 * declared by the same macros as the real ones. The macros list the fields and generate
 * parsejson() and encodejson(); parse() and encode() work on text, while parseProto() takes a
 * whole reply and reads its body.
 */
#include <gtest/gtest.h>
#include <rapidjson/document.h>

#include "net/default_msg.h"

namespace {

// Has one field of each sort: required ones, an optional one that is read by key, and one that is
// unmapped and so absent from the JSON. A last argument, as the 1 of level, is the default.
class Sample : public ModelBase {
 public:
  FIELDS_OF(Sample)
  FIELD(std::string, id, Id, required("id"))
  FIELD(int, level, Level, required("level"), 1)
  FIELD(uint64_t, time, Time, required("time"))
  FIELD(unsigned, count, Count, key("count"))
  FIELD(int, hidden, Hidden, unmapped, 5)
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
};
READS_ITS_FIELDS(Sample)
WRITES_ITS_FIELDS(Sample)

TEST(Record, ReadsKeyByKeyAndStopsAtAFailingRequiredOne) {
  // The expected values show how far reading got. Fields are read in the order of their
  // declaration, and a failure keeps those before it: with level 7.0, id is "a" while level stays
  // 1 and time and count stay 0.
  struct Case {
    const char* text;
    bool read;
    const char* id;
    int level;
    uint64_t time;
    unsigned count;
  };
  const Case cases[] = {
      {R"({"id":"a","level":7,"time":8,"count":9})", true, "a", 7, 8, 9},
      {R"({"id":"a","level":7.0,"time":8,"count":9})", false, "a", 1, 0, 0},  // a fraction is no integer
      {R"({"id":"a","level":2147483648,"time":8})", false, "a", 1, 0, 0},     // too large
      {R"({"id":"a","level":-2147483648,"time":"x"})", true, "a", -2147483647 - 1, 0,
       0},                                               // 64 bits: any kind passes
      {R"({"id":"a","level":7})", false, "a", 7, 0, 0},  // but not a missing key
      {R"({"id":"a","id":"b","level":7,"time":-1,"count":4294967297})", true, "a", 7, ~0ull, 1},
      {"{\"id\":\"a\\u0000b\",\"level\":7,\"time\":8}", true, "a", 7, 8, 0},
      {"{}", false, "", 1, 0, 0},
      {"[]", false, "", 1, 0, 0},
      {"", false, "", 1, 0, 0},
      {R"({"id":"a","level":7,"time":8} x)", false, "", 1, 0, 0},
  };
  for (const Case& c : cases) {
    Sample sample;
    EXPECT_EQ(sample.parse(c.text), c.read) << c.text;
    EXPECT_EQ(sample.getId(), c.id) << c.text;
    EXPECT_EQ(sample.getLevel(), c.level) << c.text;
    EXPECT_EQ(sample.getTime(), c.time) << c.text;
    EXPECT_EQ(sample.getCount(), c.count) << c.text;
  }
}

TEST(Record, WritesItsFieldsInOrder) {
  Sample sample;
  sample.setId("q\"\n中");
  sample.setTime(~0ull);
  std::string text;
  EXPECT_TRUE(sample.encode(text));
  // Fields that were not set are written with their defaults, hidden is left out, and characters
  // outside ASCII stay as they are.
  EXPECT_EQ(text, "{\"id\":\"q\\\"\\n中\",\"level\":1,\"time\":18446744073709551615,\"count\":0}");
  std::string untouched = "as it was";
  EXPECT_FALSE(DefaultMsg().encode(untouched));
  EXPECT_EQ(untouched, "as it was");
}

TEST(Record, DeepNestingDoesNoHarm) {
  EXPECT_FALSE(Sample().parse(std::string(500000, '[')));
  // This one is complete JSON, so it is the depth that is tested and not the missing end.
  // Recursion at 500000 levels could exhaust the stack.
  EXPECT_FALSE(Sample().parse("{\"id\":" + std::string(500000, '[') + std::string(500000, ']') + "}"));
}

TEST(Record, PayloadIsTheBody) {
  rapidjson::Document reply;
  DefaultMsg msg;
  reply.Parse(R"({"error":0})");
  EXPECT_FALSE(msg.parseProto(reply));
  reply.Parse(R"({"body":{"result":3,"desc":"ok"},"desc":"outer"})");
  EXPECT_TRUE(msg.parseProto(reply));
  EXPECT_EQ(msg.getResult(), 3);
  EXPECT_EQ(msg.text, "ok");
  // The outer "desc" is not read: only what is inside the body counts.
  EXPECT_EQ(msg.getDesc(), "");
  // An array is accepted as a body but has no fields, so the result stays 3 from before.
  reply.Parse(R"({"body":[]})");
  EXPECT_TRUE(msg.parseProto(reply));
  EXPECT_EQ(msg.getResult(), 3);
}

TEST(Record, ObjectsAreMovedOut) {
  // Must outlive inner, whose members remain in the document's memory.
  rapidjson::Document document;
  document.Parse(R"({"a":{"b":1}})");
  JsonValue inner;
  EXPECT_TRUE(Serialization::getJsonObj(document, "a", inner));
  EXPECT_TRUE(inner.HasMember("b"));
  // The first call left null in place of the object, so there is none to find.
  EXPECT_FALSE(Serialization::getJsonObj(document, "a", inner));
}

}  // namespace
