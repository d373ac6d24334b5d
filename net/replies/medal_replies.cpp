/*
 * Converts medals to and from JSON, the event medals field by field and the two profile levels as
 * one text.
 */
#include "net/replies/medal_replies.h"

#include <rapidjson/document.h>

#include "framework/csv_parser.h"

bool ActivityMedalRsp::encodejson(JsonAllocator& allocator, JsonValue& object) {
  return fields::writeJson(info, allocator, object);
}

bool ActivityMedalRsp::parsejson(JsonValue& value) { return fields::readJson(info, value); }

bool GameMedal::parsejson(JsonValue& value) {
  std::string text;
  getJsonValue(value, "medal", text);
  const std::vector<int> levels = CSVParser::getIntArrayByString(text, '#');
  // A level that the text lacks keeps its former value: "3" sets activityLevel and leaves fxLevel
  // alone.
  if (!levels.empty()) activityLevel = levels[0];
  if (levels.size() > 1) fxLevel = levels[1];
  return true;
}

bool GameMedal::encodejson(JsonAllocator& allocator, JsonValue& object) {
  const std::string text = std::to_string(activityLevel) + '#' + std::to_string(fxLevel);
  // The allocator makes the value copy the characters, which must outlive the local text.
  object.AddMember("medal", JsonValue(text.c_str(), allocator), allocator);
  return true;
}
