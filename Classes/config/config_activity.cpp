/*
 * Fills the activity's settings from one row of cells, then goes over the numbers and the dates
 * again.
 */
#include "Classes/config/config_activity.h"

#include "framework/numbers.h"

void ConfigActivity::init(const table::Cells& values) {
  const auto all = fields::of<ConfigActivity>();
  // Checked before anything is written, so a short row leaves the earlier settings whole.
  if (values.size() < all.size()) return;
  fields::readRow(*this, values);
  // Numbers may be written as lists too; their first entry counts.
  for (const fields::Field& field : all) {
    if (field.kind != fields::Kind::integer) continue;
    field.as<int>(this) = leadingInt(CSVParser::replaceInvalidChar(values[field.mapping.column]));
  }
  table::Cells dates = CSVParser::getStringArrayByString(values[0], ',');
  // Ensures two entries: a missing date becomes empty and surplus ones are dropped.
  dates.resize(2);
  actyTime = {dates[0], dates[1]};
}
