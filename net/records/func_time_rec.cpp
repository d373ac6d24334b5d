/*
 * Copies named integers from the members of a JSON object into a map and back; members that are no
 * 32-bit integer are skipped, known names overwritten.
 */
#include "net/records/func_time_rec.h"

#include <rapidjson/document.h>

bool FuncTimeRec::parsejson(JsonValue& value) {
  for (const auto& member : value.GetObject())
    if (member.value.IsInt()) stamps[member.name.GetString()] = member.value.GetInt();
  return true;
}

bool FuncTimeRec::encodejson(JsonAllocator& allocator, JsonValue& object) {
  for (const auto& [name, stamp] : stamps)
    object.AddMember(JsonValue(name.c_str(), allocator), JsonValue(stamp), allocator);
  return true;
}
