/*
 * Checks which record class parseProto makes from a reply, going by the command number. recordOf()
 * parses the text and hands the document over; the tests then compare the record's dynamic type or
 * expect none.
 */
#include "net/command_table.h"

#include <gtest/gtest.h>
#include <rapidjson/document.h>

#include <typeinfo>

#include "net/replies/friends_list.h"
#include "net/replies/medal_replies.h"
#include "net/replies/result_replies.h"
#include "net/replies/task_replies.h"
#include "net/replies/tree_replies.h"

namespace {

engine::Held<ModelBase> recordOf(int cmd, const std::string& reply) {
  rapidjson::Document document;
  EXPECT_EQ(parseJsonText(reply, document), 0);
  return parseProto(cmd, document);
}

// The commands whose names are easily mixed up.
TEST(CommandTable, KnowsWhichRecordAnswersACommand) {
  const struct {
    int cmd;
    const std::type_info& record;
  } cases[] = {
      {1003, typeid(FriendsList)},
      {1004, typeid(FriendsList)},
      {1011, typeid(TreeFriendAddCancelRsp)},
      {1012, typeid(TreeFriendDelRsp)},
      {1080, typeid(TaskDailyGetRsp)},
      {1081, typeid(TaskDaily)},
      {1082, typeid(TaskTimeGetRsp)},
      {1083, typeid(TaskTime)},
      {1086, typeid(ActivityMedalGetRsp)},
      {1087, typeid(ActivityMedalRsp)},
  };
  for (const auto& [cmd, type] : cases) {
    SCOPED_TRACE(cmd);
    // The two friends lists, 1003 and 1004, come with an array as their body; the other commands
    // here have an object.
    const auto record = recordOf(cmd, cmd < 1010 ? R"({"body":[]})" : R"({"body":{"result":0}})");
    ASSERT_TRUE(record);
    // Through a reference to the polymorphic base, typeid gives the class of the object itself and
    // not ModelBase.
    const ModelBase& found = *record;
    EXPECT_TRUE(typeid(found) == type) << typeid(found).name();
  }
}

TEST(CommandTable, GivesNothingForOtherRepliesAndWithoutABody) {
  for (const int cmd : {1000, 1021, 1022, 1036, 1066, 1088, 1097, 1107, 200001})
    EXPECT_FALSE(recordOf(cmd, R"({"body":{"result":0}})")) << cmd;
  // The same content counts only inside "body"; at the top level it gives no record.
  EXPECT_TRUE(recordOf(1053, R"({"body":{"info":{}}})"));
  EXPECT_FALSE(recordOf(1053, R"({"info":{}})"));
}

}  // namespace
