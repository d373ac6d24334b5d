/*
 * Fills a window from JSON or cells and writes it back as cells. Both ways of reading end in
 * fix(), because the paths and the limit depend on fields that must be read before.
 */
#include "net/replies/config_rsp.h"

#include "engine/files/file_source.h"
#include "net/file_names.h"

namespace {

// Downloaded files lie in the writable folder, all others come with the game.
std::string pathOf(const std::string& file, const std::string& url) {
  // A name that fails this check gets an empty path, whether it was downloaded or not.
  if (!staysInFolder(file)) return "";
  return url.empty() ? file : engine::files().writableFolder() + file;
}

}  // namespace

bool CfgWindowItem::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  fix();
  return true;
}

void CfgWindowItem::init(const std::vector<std::string>& cells) {
  fields::readRow(*this, cells);
  fix();
}

bool CfgWindowItem::encode(std::string& text) {
  std::vector<std::string> cells = fields::writeRow(*this);
  // The emptied cell keeps its "^" in front, so the row still has the place that kCellsNeeded
  // counts.
  cells.back().clear();  // the last one is not kept, only its place
  text = joinCells(cells);
  return true;
}

void CfgWindowItem::fix() {
  // A window that is off keeps a limit of 0.
  if (on == 1 && limitCounts < 1) limitCounts = -1;
  iconPath = pathOf(icon, iconUrl);
  picturePath = pathOf(picture, pictureUrl);
}

bool CfgWindowItem::havePos(int kind) const {
  // Numbers must be above 0, but a list only has to hold something, so {0} counts.
  switch (kind) {
    case 0:
      return show > 0;
    case 1:
      return popout1 > 0;
    case 2:
      return popout2 > 0;
    case 3:
      return !popout3.empty();
    case 4:
      return !popout4.empty();
    case 5:
      return !popout5.empty();
    case 6:
      return !popout6.empty();
    case 7:
      return !popout7.empty();
    case 8:
      return popout8 > 0;
    case 9:
      return !popout9.empty();
    case 10:
      return !popout10.empty();
    default:
      return false;
  }
}

int ConfigRsp::changeFlag(int id) {
  const auto item = getCfgItemByGId(id);
  // A limit of -1 fails here too, and a second call for the same window returns 0.
  if (!item || item->getLimitCounts() < 1 || item->getSwitch() == 0) return 0;
  item->setSwitch(0);
  return 1;
}
