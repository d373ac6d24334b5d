/*
 * Sends lists of ids as one joined text; an empty list leaves PushData without a body, but not
 * SocialFriendListReq.
 */
#include "net/requests/friend_requests.h"

#include "net/entries.h"

bool SocialFriendListReq::encode(JsonAllocator& allocator, JsonValue& body) {
  addText(body, "fb_id", joinTexts(ids), allocator);
  return true;
}

bool PushData::encode(JsonAllocator& allocator, JsonValue& body) {
  if (ids.empty()) return false;
  addText(body, "p_user", joinTexts(ids), allocator);
  addText(body, "p_info", info, allocator);
  return true;
}
