/*
 * Builds a panel for each payment channel that sells the given price point and places the order
 * when one is tapped. init() hides the panels of all channels, shows those whose pack is on sale,
 * then lets stackChannels() close the gaps. order() reads m_payCallback and m_userData at the tap,
 * so the opener must set both before the player can choose.
 */
#include "Classes/scene/shop/choose_recharge_layer.h"

#include <cmath>

#include "Classes/config/config_shop.h"
#include "Classes/scene/shop/double_offer.h"
#include "logic/logic.h"

namespace {

struct Channel {
  int payType;
  const char* panel;
};
// From the top: wei xin, zhi fu bao (two wallets), di san fang (a third party), hua fei (the phone bill)
constexpr Channel kChannels[] = {{11, "wx"}, {10, "zfb"}, {12, "dsf"}, {1, "hf"}};

void stackChannels(const Ui& ui) {
  std::vector<engine::Node*> shown;
  for (const Channel& channel : kChannels)
    if (engine::Node* panel = ui.find(channel.panel); panel->isVisible()) shown.push_back(panel);
  // One panel stands at 260, two at 370 and 160; three or four start from the laid-out height of
  // "wx" and go down by 138.
  float y = shown.size() == 1 ? 260 : shown.size() == 2 ? 370 : std::trunc(ui.find("wx")->y());
  for (engine::Node* panel : shown) {
    panel->setY(y);
    y -= shown.size() == 2 ? 210 : 138;
  }
}

}  // namespace

bool isOnSale(const CfgShopDiamond& pack) {
  return Logic::isModelEnable(pack.getMode()) &&
         Logic::getPriceById(pack.getFeeId(), Logic::fixPayType(pack.getMode())) > 0;
}

bool ChooseRechargeLayer::init(int feeId, bool doubleOffer) {
  const std::map<int, CfgShopDiamond> packs = ConfigShop::getInstance()->getDiamondCfgByFeeid(feeId);
  if (packs.empty() || !BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/zffs");
  ui.onClick("close", [this] { closeLayer(); });
  const int firstMode = packs.begin()->second.getMode();
  for (const Channel& channel : kChannels) {
    ui.hide(channel.panel);
    ui.part(channel.panel).onClick("btn_fs", [=, this] { order(feeId, channel.payType, firstMode); });
  }

  int lastMode = -1;
  for (const auto& [id, pack] : packs) {
    if (!isOnSale(pack)) continue;
    lastMode = pack.getMode();
    // Counts of 60 and 6 give 66, or 132 with the double offer.
    const int diamonds = (pack.getBCounts() + pack.getGCounts()) * (doubleOffer ? 2 : 1);
    if (const Channel* channel = std::ranges::find(kChannels, lastMode, &Channel::payType);
        channel != std::end(kChannels)) {
      ui.show(channel->panel);
      ui.part(channel->panel).setText("Label_37", engine::fillText(getzhstr("sc_diamond"), {diamonds}));
    }
    if (doubleOffer && double_offer::useUp()) doubleOffer = false;
  }
  ui.setText("Label_40",
             engine::fillText(getzhstr("sc_price"), {Logic::getPriceMessById(feeId, lastMode, "%s")}));
  stackChannels(ui);
  return true;
}

void ChooseRechargeLayer::order(int feeId, int payType, int reportedMode) {
  // Copies the callback, because the payment may be confirmed after the dialog is gone; the grant
  // must not depend on this object, and closing goes through whileOpen().
  const auto onPaid = [=, grant = m_payCallback, close = whileOpen([this] { closeLayer(); })](int) {
    if (grant) grant(feeId, reportedMode);
    close();
  };
  Logic::getInstance()->orderPay(feeId, onPaid, m_userData, payType);
}
