#include "source/pelora/channel/mm_chnl_local.h"

#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/preferences.h"

namespace pelora {
namespace {

constexpr const char* savedCopyKey = "MMChnl";

}  // namespace

bool MMChnlLocal::genMMChnl() {
  if (valid_) return true;
  const bool hasAsset = parse(FileUtils::getInstance()->getStringFromFile("MMChnl.xml"));
  const bool isPinned = hasAsset && getNumber("Debug") == 1;
  const bool hasCopy = !isPinned && parse(Preferences::getInstance()->getValue(savedCopyKey, ""));
  return valid_ = hasAsset || hasCopy;
}

void MMChnlLocal::save(const std::string& text) {
  Preferences::getInstance()->setValue(savedCopyKey, text);
  Preferences::getInstance()->save();
}

}  // namespace pelora
