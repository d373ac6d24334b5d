/*
 * Carries the clocks to JSON and back. The order of writing is the list below, not that of the
 * header, so a new field that has to be saved must be entered here too.
 */
#include "net/records/time_rec.h"

READS_ITS_FIELDS(TimeRec)

bool TimeRec::encodejson(JsonAllocator& allocator, JsonValue& object) {
  static constexpr auto inOrder =
      fields::inOrder<TimeRec>({"tm_start", "tm_pre", "tm_enegy", "tm_zdenegy", "tm_allplay", "tm_branch",
                                "st_cloud", "tm_share", "tm_focus", "tm_xgsec", "tm_xgday", "xgcount",
                                "tm_unlimitenegy", "tm_shopreset", "tm_nettime", "tm_hdranktip"});
  fields::writeJson(inOrder, this, allocator, object);
  return true;
}
