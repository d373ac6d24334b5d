/*
 * Fills the parts that ranking and friend rows share, finding the nodes by name in whatever layout
 * the row was loaded from.
 */
#include "Classes/scene/friends/rank_row.h"

#include "Classes/scene/common/evt_layer.h"
#include "net/records/player_info.h"

namespace rank_row {

void showPlayer(const Ui& row, const std::string& id, const std::string& name, const char* head,
                int headSize) {
  EvtLayer::setTxtName(row.text("name"), name, id, 5);
  EvtLayer::showHead(row.image(head), id, static_cast<unsigned>(genIdHash(id)), headSize);
}

// Switches all three nodes on each call, so that a row filled again for another place shows just
// one of them.
void showPlace(const Ui& row, int place, bool isOwn) {
  const bool isCrowned = place <= 3;
  row.show("crown", isCrowned);
  row.show("idn", !isCrowned && !isOwn);
  row.show("idn_zj", !isCrowned && isOwn);
  if (isCrowned) {
    row.setPicture("crown", engine::fillText("ui/haoy/hy_img_hg_%d.png", {place}));
  } else {
    row.setText(isOwn ? "idn_zj" : "idn", place);
  }
}

const char* face(bool isOwn) { return isOwn ? "ui/haoy/ty_tiao4.png" : "ui/haoy/ty_tiao5.png"; }

}  // namespace rank_row
