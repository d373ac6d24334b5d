/*
 * Fills the event's settings from one row of cells, all or nothing: a row with fewer cells than
 * there are declared fields is logged and leaves the old values standing.
 */
#include "Classes/config/config_event.h"

#include "engine/base/log.h"
#include "engine/base/text_format.h"

void ConfigEvent::init(const table::Cells& values) {
  const size_t needed = fields::of<ConfigEvent>().size();
  if (values.size() < needed) {
    engine::log(engine::fillText("ConfigEvent: %d settings of %d", {values.size(), needed}));
    return;
  }
  fields::readRow(*this, values);
}
