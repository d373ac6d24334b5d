/*
 * Reads level settings from a JSON array into a map by level. loadData() walks the declared fields
 * of StageInfo, looks up each one's key in the element and lets readValue() convert the value by
 * the kind of the field. A new field of a kind handled there therefore needs only its declaration.
 */
#include "Classes/config/config_stage.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "framework/csv_parser.h"

namespace {

// A value of another kind than the field's leaves the field as it is.
void readValue(const fields::Field& field, StageInfo& stage, const rapidjson::Value& value) {
  const bool isList = field.kind != fields::Kind::integer;
  if (isList && value.IsString()) {
    const std::string_view text(value.GetString(), value.GetStringLength());
    if (field.kind == fields::Kind::integerLists) {
      auto& groups = field.as<std::vector<std::vector<int>>>(&stage);
      // "1,2;3" becomes the groups {1, 2} and {3}. They are appended, which relies on the field
      // being empty, as it is in a fresh StageInfo.
      for (const std::string& group : CSVParser::getStringArrayByString(text, ';')) {
        groups.push_back(CSVParser::getIntArrayByString(group, ','));
      }
      return;
    }
    const std::vector<int> numbers = CSVParser::getIntArrayByString(text, ';');
    if (field.kind == fields::Kind::integers) {
      // A list takes any count of numbers, but a pair is set only by exactly two; with one or
      // three it keeps its former values. Every kind not named here is treated as a pair.
      field.as<std::vector<int>>(&stage) = numbers;
    } else if (auto& pair = field.as<StageInfo::Pair>(&stage); numbers.size() == pair.size()) {
      std::copy(numbers.begin(), numbers.end(), pair.begin());
    }
  } else if (value.IsInt() && !isList) {
    field.as<int>(&stage) = value.GetInt();
  } else if (value.IsInt() && field.kind == fields::Kind::integerLists) {
    // A single number stands for one group with one entry: 7 becomes {{7}}.
    field.as<std::vector<std::vector<int>>>(&stage) = {{value.GetInt()}};
  }
}

}  // namespace

bool ConfigStage::loadData() {
  const std::string text = engine::files().read("config/ConfigStage.json").value_or("");
  engine::log(text);
  rapidjson::Document document;
  if (const int error = engine::parseJson(text, document)) {
    engine::log(engine::fillText("GetParseError %d", {error}));
    return false;
  }
  // Valid JSON with something other than an array at the top counts as loaded, but adds no levels.
  if (!document.IsArray()) return true;
  for (const rapidjson::Value& element : document.GetArray()) {
    if (!element.IsObject()) continue;
    StageInfo stage;
    for (const fields::Field& field : fields::of<StageInfo>()) {
      const auto member = element.FindMember(field.mapping.key);
      if (member != element.MemberEnd()) readValue(field, stage, member->value);
    }
    // When a level occurs twice, the later element replaces the earlier one, also across repeated
    // loads.
    stages_.insert_or_assign(stage.level, std::move(stage));
  }
  return true;
}

const StageInfo* ConfigStage::getStageInfoByID(int level) const {
  const auto found = stages_.find(level);
  return found == stages_.end() ? nullptr : &found->second;
}
