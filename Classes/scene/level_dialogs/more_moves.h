#pragma once

class CfgToolInfo;

// The terms on which a level goes on when its moves are used up.
namespace more_moves {

constexpr int kPaid = 5;
constexpr int kFree = 3;  // for a video or a share
constexpr int kPricePoint = 115;
constexpr int kDiamondsOnOtherLines = 50;  // the main line asks the item's price

// CfgReviveItem::getAdd3step()
constexpr int kForVideo = 1;
constexpr int kForShare = 2;

const CfgToolInfo& item();  // of five moves
bool canPayDiamonds();      // for that item
bool hasVoucher();          // the first rescue is free

}  // namespace more_moves
