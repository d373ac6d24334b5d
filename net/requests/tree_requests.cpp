/*
 * Adds the message, in Base64 under "str", after the declared fields.
 */
#include "net/requests/tree_requests.h"

#include "source/pelora/core/encoding.h"

bool LybSendReq::encode(JsonAllocator& allocator, JsonValue& body) {
  Request::encode(allocator, body);
  addText(body, "str", pelora::base64Encode(text), allocator);
  return true;
}
