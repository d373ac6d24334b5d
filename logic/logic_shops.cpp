/*
 * Handles the fruit shop, the turntable and the decorations, mostly by sending requests. The
 * shop's stock lives in fruitShop.entries: nt_resetshop_if() empties it and asks the server for a
 * reset, while resetFruitShopData() draws new offers from the game's own tables. Both save the
 * stock after changing it.
 */
#include <cstdlib>
#include <optional>

#include "Classes/config/config_fruit_shop.h"
#include "Classes/config/config_skin.h"
#include "Classes/config/config_tool.h"
#include "framework/names/items.h"
#include "logic/after_reply.h"
#include "logic/logic.h"
#include "logic/until_answered.h"
#include "net/requests/progress_requests.h"

namespace {

// Nothing for a place whose row in the table is no good.
std::optional<FruitShopCft> drawOffer(const CfgConfigFruitShop& place) {
  if (place.toolIds.empty() || place.priceRange.size() < 2) return std::nullopt;
  const int id = place.toolIds[static_cast<size_t>(std::rand()) % place.toolIds.size()];
  const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(id);
  if (!item) return std::nullopt;
  const int lowest = place.priceRange[0];
  const int span = place.priceRange[1] - lowest;
  // The upper end is left out: a range of 10 to 15 draws 10 to 14. An equal or reversed range
  // gives the lower price.
  const int fruitForDiamond = lowest + (span > 0 ? std::rand() % span : 0);

  FruitShopCft offer;
  offer.setid(id);
  offer.setnumb(place.getPropNum());
  const float diamonds = static_cast<float>(place.getPropNum()) * item->getDiamond();
  // Drawn 12, with 3 pieces at 2 diamonds each: 12 * 6 = 72 fruit. Fractions are cut only here.
  offer.setprice(static_cast<int>(static_cast<float>(fruitForDiamond) * diamonds));
  return offer;
}

template <class SkinRequest>
void sendSkin(int kind, int skinId) {
  SkinRequest request;
  request.optid = skinId;
  request.type = kind;
  request.send(false);
}

}  // namespace

// --- The fruit shop ---

bool Logic::nt_resetshop_if(int type) {
  // The stock stays only while its reset time lies ahead, the reset is unpaid and there are
  // offers.
  if (getShopresettime() > getAutotime() && type != kPaidShopReset && !fruitShop.entries.empty())
    return false;
  // Saved empty before asking, so that without a reply the next call asks again.
  fruitShop.entries.clear();
  savefruitshop();
  nt_resetshop(type);
  return true;
}

void Logic::nt_resetshop(int type) {
  // Set up before sending; the diamonds are taken when the reply comes, not with the request.
  afterReply(*this, Command::fruitShop, [this, type](int) {
    if (type == kPaidShopReset) addcoin(Item::diamond, -kShopResetPrice);
  });
  ResetShopReq request;
  request.setType(type);
  request.send(false);
}

void Logic::resetFruitShopData() {
  fruitShop.entries.clear();
  for (const auto& [id, place] : ConfigFruitShop::getInstance()->records())
    if (const std::optional<FruitShopCft> offer = drawOffer(place)) fruitShop.entries.push_back(*offer);
  savefruitshop();
}

// --- The turntable ---

bool Logic::nt_dzp() {
  if (!turntable.entries.empty()) return false;
  DzpReq().send(false);
  return true;
}

// --- Decorations ---

void Logic::nt_skininfo(const std::string& playerId) {
  SkinInfoReq request;
  request.optid = playerId;
  if (playerId != player.getId()) return request.send(false);
  // Else what he has bought would stay locked until the next login.
  sendUntilAnswered(*this, "skins",
                    [request](Done done) { SkinInfoReq(request).send(std::move(done), false); });
}

void Logic::nt_skinbuy(int kind, int skinId) { sendSkin<SkinInfoBuyReq>(kind, skinId); }
void Logic::nt_skinuse(int kind, int skinId) { sendSkin<SkinInfoUseReq>(kind, skinId); }

// What he wears was told when he put it on. A new phone has its own defaults on, which must not replace that.
void Logic::nt_sumbitZbInfo() {
  // Each one is told by the same request as a purchase.
  for (const SkinItem& skin : skinInfo.items)
    if (!skin.isLock() && skin.condition >= CfgSkinInfo::byFruit) nt_skinbuy(skin.type, skin.id);
}
