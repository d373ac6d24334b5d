#pragma once

#include <string>

#include "engine/base/counted.h"
#include "net/json_fields.h"
#include "net/serialization.h"

// Members of the envelope around every reply.
inline constexpr const char* TAG_cmd = "cmd";
inline constexpr const char* TAG_error = "error";
inline constexpr const char* TAG_result = "result";
inline constexpr const char* TAG_desc = "desc";
inline constexpr const char* TAG_body = "body";
inline constexpr const char* TAG_info = "info";

// Base of every reply and of most saved records. The transport hands a reply's command id and
// error code to its receiver apart from the reply, so the three header fields stay at their
// defaults unless somebody sets them.
class ModelBase : public engine::Counted, public Serialization {
 public:
  int getCmd() const { return cmd_; }
  void setCmd(int cmd) { cmd_ = cmd; }
  int getError() const { return error_; }
  void setError(int error) { error_ = error; }
  std::string getDesc() const { return desc_; }
  void setDesc(std::string desc) { desc_ = std::move(desc); }

  // Reads the payload of a reply, its member "body", which may be of any kind.
  bool parseProto(rapidjson::Document& reply);

 private:
  int cmd_ = 0;
  int error_ = -1;
  std::string desc_;
};
