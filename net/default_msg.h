#pragma once

#include "net/model_base.h"

// The reply that carries only a result; base of the many replies that are no more than that.
class DefaultMsg : public ModelBase {
 public:
  FIELDS_OF(DefaultMsg)
  FIELD(int, result, Result, key(TAG_result))
  VALUE(std::string, text, key(TAG_desc))  // apart from the header's getDesc()

  bool parsejson(JsonValue& value) override;
};

// The same for replies that must carry one.
class ResultMsg : public DefaultMsg {
 public:
  bool parsejson(JsonValue& value) override { return getJsonValue(value, TAG_result, result); }
};
