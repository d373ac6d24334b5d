#pragma once

// The first purchase of diamonds brings twice as many, where the sales channel says so.
namespace double_offer {

bool isOpen();
// Ends it for good, unless the channel doubles every purchase. Tells whether it has ended.
bool useUp();

}  // namespace double_offer
