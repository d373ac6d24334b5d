#pragma once

#include "net/model_base.h"

// Counts the notifications that the game itself schedules, so that a day brings only a few.
class PushRec : public Serialization {
 public:
  FIELDS_OF(PushRec)
  VALUE(int, max, required("max"), 4)  // a day
  VALUE(int, curr, required("curr"))   // counted today
  VALUE(uint64_t, day, required("day"))
  // The seconds for which one was last scheduled: lives full, fruit ripe, lives on the next day.
  FIELD(uint64_t, tm_push_enegy, tm_push_enegy, required("tm_push_enegy"))
  FIELD(uint64_t, tm_push_fruit, tm_push_fruit, required("tm_push_fruit"))
  FIELD(uint64_t, tm_push_enegy_nextday, tm_push_enegy_nextday, required("tm_push_enegy_nextday"))

  bool parse(const std::string& text) override { return parseAs("PushRec::parse", text); }
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  static uint64_t dayday();  // today's number by the device's calendar; grows, but not evenly
  // Both start the count anew on a new day and return how many are left. The second one first
  // takes back those that have not been shown yet.
  int check_when_add();
  int check_when_clean();
  bool check() const { return curr < max; }
  void add() { curr += 1; }
};
