/*
 * Finds the member "body" in a reply that is an object and lets the record's own parsejson read
 * it.
 */
#include "net/model_base.h"

#include <rapidjson/document.h>

bool ModelBase::parseProto(rapidjson::Document& reply) {
  if (!reply.IsObject()) return false;
  const auto body = reply.FindMember(TAG_body);
  return body != reply.MemberEnd() && parsejson(body->value);
}
