/*
 * Sells more of one booster in one of three forms: for diamonds, singly for money, or in a pack
 * for money. init() picks the form by the kind of offer and fails if that offer cannot be made.
 * Purchases end in the function from showRechargeTips(), which shows the goods and passes the
 * close function on to that popup, whereas the close button calls it directly. For money, the
 * goods are granted in a payment callback that does not hold the dialog itself.
 */
#include "Classes/scene/level_dialogs/game_add_tool.h"

#include "Classes/config/config_gift.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/play/level_layout.h"
#include "engine/skeleton/skeleton.h"
#include "framework/game_tj.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "logic/one_save.h"

using engine::fillText;

namespace {

// In the order of their buttons.
struct Booster {
  int item;
  const char* animation;
};
constexpr Booster kBoosterRow[] = {{Item::hammer, "chuizi"},
                                   {Item::crossBomb, "zhadan"},
                                   {Item::magicWand, "mofabang"},
                                   {Item::shuffle, "chongpai"},
                                   {Item::threeMoves, "+3bu"}};

struct Pack {
  int pricePoint;
  int boosters;
  int worth;  // in diamonds; what the boosters leave of it comes as diamonds
};
// offerPack() finds a pack by the distance of the offer's kind from kFirstPack, so the order here
// decides which kind sells what.
constexpr Pack kPacks[] = {{2001, 2, 128}, {2002, 3, 228}, {2003, 5, 438}};
constexpr Pack kEmptyPack{2001, 0, 0};

constexpr int kPricePointAboveItem = 106;
constexpr double kShareOfPriceForThree = 0.8;
constexpr int kGiftWithPriceText = 5;
constexpr int kBoughtForGoods = 2;  // in the ledger

}  // namespace

bool GameAddTool::init(int toolId, int offerKind) {
  // Set before the offers below, which use it for price points, arrows and goods.
  tid_ = toolId;
  const CfgToolInfo* tool = ConfigTool::getInstance()->getToolInfoById(toolId);
  if (offerKind == kForDiamonds) setMaskAlpha(0);
  if (!tool || !BaseDialog::init()) return false;
  const bool isOffered = offerKind == kForDiamonds ? offerForDiamonds(*tool)
                         : offerKind == kForMoney  ? offerForMoney(*tool)
                                                   : offerPack(*tool, offerKind);
  // An offer is refused when the player's diamonds do not cover a single piece, or when the price
  // point has a negative price.
  if (!isOffered) return false;
  ui_.onClick(ui_.tryFind("close") ? "close" : "btn_guanbi", [this] {
    closeLayer();
    callCloseFunc(false);
  });
  return true;
}

bool GameAddTool::offerForDiamonds(const CfgToolInfo& tool) {
  const int price = tool.getDiamondInt();
  if (logic().player.getDiamond() < price) return false;
  // At a price of 9, three cost 21.6 instead of 27. The label and the charge both cut this to 21,
  // so the player pays what the button says.
  const double priceOfThree = 3 * price * kShareOfPriceForThree;

  ui_ = loadContent("ui/buy");
  ui_.setText("txt_shuoming", tool.getMess());
  ui_.setText("zsnum", logic().player.getDiamond());
  ui_.setText("btn_left/num_zuanshi", fillText("/%d", {price}));
  ui_.setText("btn_right/num_zuanshi", fillText("/%d", {static_cast<int>(priceOfThree)}));
  ui_.setText("btn_right/num_dazhe", fillText("/%d", {3 * price}));
  ui_.onClick("but_tili", [this] { jumpToShop(); });
  // The buttons keep a reference to tool, so the config's entry has to outlive the dialog.
  ui_.onClick("btn_left", [this, &tool, price] { buyForDiamonds(tool, 1, price); });
  ui_.onClick("btn_right", [this, &tool, priceOfThree] { buyForDiamonds(tool, 3, priceOfThree); });

  ui_.root()->setPosition(0, 90);
  engine::Skeleton* picture = addSkeleton(*ui_.root(), "spine/djgm_export/djgm", {0, -80});
  picture->setSkin("level");
  int column = 0;
  for (const Booster& booster : kBoosterRow) {
    // For the magic wand, column is 2: "jiantou_3" shows, and with a margin of 40 the dialog moves
    // to x 32. An item outside the row gets no arrow, no animation and no shift.
    ui_.show(fillText("jiantou_%d", {column + 1}), booster.item == tid_);
    if (booster.item == tid_) {
      picture->play(0, booster.animation, true);
      ui_.root()->setX(static_cast<float>(column) * screenMargin().x * 2 / 5);
    }
    ++column;
  }
  return true;
}

void GameAddTool::buyForDiamonds(const CfgToolInfo& tool, int count, double price) {
  const int diamonds = static_cast<int>(price);
  // Tested again, since the offer has only made sure of one piece and not of three, and the
  // balance may have changed while the dialog was open.
  if (logic().player.getDiamond() < diamonds) return jumpToShop();
  // Lives until the end of the method, so it spans the charge, the ledger entry and the grant.
  const OneSave whole(logic());
  logic().addcoin(Item::diamond, -diamonds);
  logic().addFeeTool(kBoughtForGoods, Item::diamond, diamonds, tid_, count);
  logic().addtool(tid_, count, true, 0);
  logic().up_buytool(tool.getItemid(), "normal tool", count, static_cast<float>(price),
                     GameCurrencyType::COIN);
  // The function is called at once here, while the offers for money keep it until the payment is
  // through.
  showRechargeTips(count, 0)();
}

bool GameAddTool::offerForMoney(const CfgToolInfo& tool) {
  // An item with the number 5 would be sold at price point 111.
  const int pricePoint = tid_ + kPricePointAboveItem;
  if (Logic::getPriceById(pricePoint, 0) < 0) return false;
  ui_ = loadContent("ui/gmdj_2");
  ui_.setPicture("btn_t1/img_wp", tool.getPath());
  ui_.setText("txt_name", tool.getName());
  ui_.setText("txt_shuoming", tool.getMess());
  ui_.setText("btn_jg0/txt_jg", Logic::getPriceMessById(pricePoint, 0, "%s"));

  const auto onPaid = [&tool, pricePoint, show = showRechargeTips(1, 0)](int paid) {
    // An answer for another price point grants nothing.
    if (paid != pricePoint) return;
    logic().addtool(tool.getId(), 1, true, 0);
    logic().up_paytool(tool.getItemid(), tool.getPrice(), tool.getDiamond());
    show();
  };
  ui_.onClick("btn_jg0", [=, this] {
    logic().orderPay(pricePoint, onPaid, fillText("%d_%d", {tid_, 1}), 0);
  });
  return true;
}

bool GameAddTool::offerPack(const CfgToolInfo& tool, int kind) {
  // A kind below kFirstPack turns into a huge index, so the single test below catches both ends of
  // the range.
  const auto index = static_cast<size_t>(kind - kFirstPack);
  const Pack& pack = index < std::size(kPacks) ? kPacks[index] : kEmptyPack;
  if (Logic::getPriceById(pack.pricePoint, 0) < 0) return false;
  // A pack worth 128 with 2 boosters at 30 diamonds each leaves 68 diamonds. If the boosters are
  // worth more than the pack, max() gives 0 instead of a negative grant.
  const int diamonds = std::max(0, static_cast<int>(pack.worth - pack.boosters * tool.getDiamond()));
  const CfgGiftInfo* gift = ConfigGift::getInstance()->getGiftInfoAuto(kGiftWithPriceText);

  ui_ = loadContent("ui/yxjm_lb");
  ui_.setPicture("qb/wp", tool.getPath());
  ui_.setText("txt_dj", tool.getName());
  ui_.setText("qb/sl", fillText("/%d", {pack.boosters}));
  ui_.setText("zs/txt_sl", fillText(Logic::isEn() ? "%d/" : "%d", {diamonds}));
  ui_.setText("txt_1", Logic::getPriceMessById(pack.pricePoint, 0, gift ? gift->getText() : "%s"));
  if (diamonds <= 9) ui_.find("zs")->setX(ui_.find("zs")->x() - 50);

  // pack may be held by reference, as it lies in a constant table that lasts as long as the
  // program.
  const auto onPaid = [item = tid_, &pack, diamonds,
                       show = showRechargeTips(pack.boosters, diamonds)](int paid) {
    if (paid != pack.pricePoint) return;
    logic().addtool(item, pack.boosters, false, 0);
    logic().addtool(Item::diamond, diamonds, false, 0);
    // Saved after both grants, so that the boosters and the diamonds are stored together.
    logic().saveplayer();
    const std::string name = fillText("gift_%d_%d", {pack.pricePoint, item});
    logic().up_paytool(name, Logic::getPriceById(pack.pricePoint, 0), static_cast<float>(pack.worth));
    logic().up_use(name, 1, static_cast<float>(pack.worth), "use gift");
    logic().up_bonus_tool(Item::diamond, diamonds, 2, "");
    logic().up_bonus_tool(item, pack.boosters, 2, "");
    show();
  };
  // Pairs of item and count, the boosters first and the diamonds second.
  const std::string goods = fillText("%d_%d_%d_%d", {tid_, pack.boosters, Item::diamond, diamonds});
  ui_.onClick("btn_ljgm", [&pack, onPaid, goods] { logic().orderPay(pack.pricePoint, onPaid, goods, 0); });
  return true;
}

std::function<void()> GameAddTool::showRechargeTips(int count, int diamonds) {
  const auto handOver = whileOpen([this](BaseDialog* popup) {
    buyEnable_ = true;
    // Passed on before closeLayer(), while the dialog is still there to give it away.
    passCloseFuncTo(popup);
    closeLayer();
  });
  // Holds the item's number and not the dialog. The popup is created in any case; what touches the
  // dialog goes through handOver.
  return [item = tid_, count, diamonds, handOver] {
    handOver(diamonds > 0 ? CommonRewardLayer::create({Item::diamond, item}, {diamonds, count},
                                                      CommonRewardLayer::kAroundDiamonds)
                          : CommonRewardLayer::create({item}, {count}, CommonRewardLayer::kDiamondsIfAny));
  };
}

void GameAddTool::jumpToShop() {
  setBuyEnable(false);
  // Runs when the shop closes. The balance may have grown by then, so the label is set anew before
  // the callback of the dialog's owner.
  openDiamondShop(whileOpen([this] {
    ui_.setText("zsnum", logic().player.getDiamond());
    if (afterShopCallback) afterShopCallback();
  }));
}
