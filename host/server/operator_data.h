#pragma once

#include <string>

#include "host/server/json.h"

namespace host {

enum class Language { chinese, english };

// What the operator of the server has written; operator/operator.jsonc explains it. Data that can't be read
// or used throws, with what is wrong as the exception's text.
class OperatorData {
 public:
  explicit OperatorData(const std::string& file);

  // With its texts in that language, and whole addresses.
  const json& in(Language language) const { return language == Language::english ? english_ : chinese_; }

  void change(const std::string& changes);  // a JSON merge patch
  void setFilesAddress(std::string address);

 private:
  void use(json written);

  std::string filesAddress_;
  json written_, chinese_, english_;
};

}  // namespace host
