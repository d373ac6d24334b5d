/*
 * Declares a record of unsigned 64-bit values that goes through JSON under the fields' own names.
 * The fields marked required have to be in the text, while the two with key() may be missing. The
 * two unmapped ones stay out of the JSON and are not carried over a restart.
 */
#pragma once

#include "net/model_base.h"

// The clocks that the game continues with after a restart, in seconds.
class TimeRec : public Serialization {
 public:
  // Compare two stamps before subtracting them: the values are unsigned, so a later one taken from
  // an earlier one wraps round to a huge number.
  FIELDS_OF(TimeRec)
  FIELD(uint64_t, tm_start, tm_start, required("tm_start"))
  FIELD(uint64_t, tm_pre, tm_pre, required("tm_pre"))
  FIELD(uint64_t, tm_enegy, tm_enegy, required("tm_enegy"))
  FIELD(uint64_t, tm_allplay, tm_allplay, required("tm_allplay"))
  FIELD(uint64_t, tm_branch, tm_branch, required("tm_branch"))
  FIELD(uint64_t, st_cloud, st_cloud, required("st_cloud"))
  FIELD(uint64_t, tm_share, tm_share, required("tm_share"))
  FIELD(uint64_t, tm_focus, tm_focus, required("tm_focus"))
  FIELD(uint64_t, tm_zdenegy, tm_zdenegy, required("tm_zdenegy"))
  FIELD(uint64_t, tm_xgsec, tm_xgsec, required("tm_xgsec"))
  FIELD(uint64_t, tm_xgday, tm_xgday, required("tm_xgday"))
  FIELD(uint64_t, xgcount, xgcount, required("xgcount"))
  FIELD(uint64_t, tm_unlimitenegy, tm_unlimitenegy, required("tm_unlimitenegy"))
  FIELD(uint64_t, tm_shopreset, tm_shopreset, required("tm_shopreset"))
  FIELD(uint64_t, tm_nettime, tm_nettime, key("tm_nettime"))
  FIELD(uint64_t, tm_hdranktip, tm_hdranktip, key("tm_hdranktip"), 1)
  FIELD(uint64_t, tm_treest, tm_treest, unmapped)
  FIELD(uint64_t, tm_msglist, tm_msglist, unmapped)

  bool parse(const std::string& text) override { return parseAs("TimeRec::parse", text); }
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
};
