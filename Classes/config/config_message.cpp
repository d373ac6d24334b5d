/*
 * Fills message rows and draws one at random.
 */
#include "Classes/config/config_message.h"

#include "engine/base/random.h"

void ConfigMessageInfo::init(const table::Cells& cells) { fields::readRow(*this, cells); }

const ConfigMessageInfo* ConfigMessage::getRandomMessageinfo() const {
  // The cast cuts off the fraction: a share of 0.5 with 9 messages gives id 4.
  return find(static_cast<int>(engine::randShare() * static_cast<double>(records().size())));
}
