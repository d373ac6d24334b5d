#pragma once

#include "framework/names/commands.h"
#include "net/json_fields.h"
#include "net/proto_base.h"

// A request is its command and the members of its body: the declared fields (framework/fields.h), in
// their order. One without fields sends an empty body. Where nothing else is said, an "optid" is the
// player whom the request is about, and several of them stand in one text, "1001#1002".
template <class Self, int kCommand, NET_PRORITY kPrority = NET_PRORITY_NORMAL>
class Request : public ProtoBase {
 public:
  Request() : ProtoBase(kCommand, kPrority) {}

  bool encode(JsonAllocator& allocator, JsonValue& body) override {
    if constexpr (requires { Self::kFieldsLine; })
      fields::writeJson(static_cast<const Self&>(*this), allocator, body);
    return true;
  }
};
