/*
 * Writes the task bodies that declared fields alone don't cover: numbers joined in one text, a
 * nested array, and a fixed key order.
 */
#include "net/requests/task_requests.h"

#include <rapidjson/document.h>

#include "framework/numbers.h"

bool TaskSubmitReq::encode(JsonAllocator& allocator, JsonValue& body) {
  Request::encode(allocator, body);
  // Four or more stages send an empty text, not the first three; {4, 5} gives "4#5".
  addText(body, "pstage", stages.size() <= 3 ? joinNumbers(stages, '#') : "", allocator);
  return true;
}

bool TaskDailyReq::encode(JsonAllocator& allocator, JsonValue& body) {
  JsonValue list(rapidjson::kArrayType);
  for (TaskDailyInfo& task : tasks.tasks) fields::writeElement(task, allocator, list);
  body.AddMember("time", static_cast<uint64_t>(tasks.time), allocator);
  body.AddMember("task", list, allocator);
  return true;
}

bool TaskTimeReq::encode(JsonAllocator& allocator, JsonValue& body) {
  static constexpr auto order =
      fields::inOrder<TaskTime>({"targetNum", "eventId", "liqu1", "liqu2", "liqu3"});
  fields::writeJson(order, &task, allocator, body);
  return true;
}
