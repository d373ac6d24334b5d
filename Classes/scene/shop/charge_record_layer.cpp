/*
 * Shows the payments held in Logic's chargeInfo as rows of goods, price and time, and can clear
 * them. The rows are built once, when the layer opens, from one loaded cell that is copied for
 * each payment. Nothing here listens for changes, so payments that arrive later show up at the
 * next opening.
 */
#include "Classes/scene/shop/charge_record_layer.h"

#include "Classes/scene/shop/shop_parts.h"
#include "engine/widgets/list_view.h"
#include "framework/game_zone.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "source/pelora/pay/fee_info.h"
#include "source/pelora/pay/pay_manager.h"

namespace {

// Empty when there is no price table or no such price point; the row is still listed, just without
// goods.
std::string goodsOf(const ChargeItem& payment) {
  const pelora::pay::FeeInfo* prices = pelora::pay::PayManager::getDefaultFeeInfo();
  const pelora::pay::FeeItem* point = prices ? prices->getFeeItem(leadingInt(payment.getFee_id())) : nullptr;
  return point ? point->getDesc() : "";
}

}  // namespace

bool ChargeRecordLayer::init() {
  if (!BaseDialog::init()) return false;
  ui_ = Ui::load("ui/sc_zfjl", this);  // beside the content: it does not pop in
  initUI();
  return true;
}

void ChargeRecordLayer::initUI() {
  ui_.onClick("btn_qkjl", [this] { onClickClearRecord(); });
  ui_.onClick("close", [this] { removeFromParent(); });

  auto* list = ui_.find<engine::ListView>("ListView_Body");
  const Ui cell = Ui::load("ui/sc_zfjl_cell");
  for (const ChargeItem& payment : Logic::getInstance()->chargeInfo.entries) {
    const Ui row = copyOf(cell);
    row.root()->setSize({545, 50});
    row.setText("Label_Name", goodsOf(payment));
    // A fee of 1250 is handed on as 12.5; the cast keeps the division from dropping the fraction.
    row.fill("Label_Price", {static_cast<float>(payment.getFee()) / 100});
    row.setText("Label_Time", l2time(payment.getCreatetime()));
    list->append(row.root());
  }
  ui_.show("Label_No_Record", list->count() == 0);
  fixList(list, "crl_scheduleName");
}

void ChargeRecordLayer::onClickClearRecord() {
  ui_.find<engine::ListView>("ListView_Body")->removeAllRows();
  // Without this the rows would come back at the next opening.
  Logic::getInstance()->chargeInfo.entries.clear();
}

std::string ChargeRecordLayer::l2time(uint64_t seconds) {
  return game_zone::format(seconds, "%Y-%m-%d %H:%M");
}
