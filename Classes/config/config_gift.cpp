/*
 * Groups the gift packs by id and then by payment channel. A lookup turns the build's pay type
 * into a channel and falls back to channel 1 when the pack has no row for it.
 */
#include "Classes/config/config_gift.h"

#include "framework/launch_switches.h"
#include "source/pelora/core/sdk_services.h"

namespace {

constexpr int kDefaultChannel = 1;

int channelOf(int payType) {
  switch (payType) {
    case 3:
      return 2;
    case 5:
      return 3;
    case 7:
      return 4;
    default:
      return kDefaultChannel;
  }
}

}  // namespace

void CfgGiftInfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  text = CSVParser::cell(cells, LaunchSwitches::isEn() ? 10 : 8);
  // Needs the ids that readRow() has just filled in.
  tools = CSingleton<ConfigTool>::getInstance()->getToolInfos(toolIds);
}

void ConfigGift::loadDate() {
  for (CfgGiftInfo& pack : table::readList<CfgGiftInfo>("config/ConfigGift.csv")) {
    // The first row for an id and channel stays; a later one, or a second load, does not replace
    // it.
    packs_[pack.id].try_emplace(pack.channel, std::move(pack));
  }
}

const CfgGiftInfo* ConfigGift::getGiftInfoAuto(int id) {
  return getGiftInfo(id, channelOf(pelora::sdkServices().payment.defaultPayType()));
}

const CfgGiftInfo* ConfigGift::getGiftInfo(int id, int channel) {
  const auto pack = packs_.find(id);
  if (pack == packs_.end()) return nullptr;
  const auto found = pack->second.find(channel);
  return found == pack->second.end() ? getGiftInfoDefault(id) : &found->second;
}

const CfgGiftInfo* ConfigGift::getGiftInfoDefault(int id) {
  const auto pack = packs_.find(id);
  // For a known pack without channel 1, the brackets store an empty one and return it, which is
  // why these lookups cannot be const.
  return pack == packs_.end() ? nullptr : &pack->second[kDefaultChannel];
}
