#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace host {

// A JSON value for tests, without a JSON library's header. Paths are like "info/name" or "data/0/id";
// what is not there is "", 0 or empty.
class JsonText {
 public:
  using Member = std::pair<std::string, std::variant<int, int64_t, std::string>>;

  JsonText() = default;
  JsonText(std::initializer_list<Member> members);  // {{"lv", 3}, {"optid", id}}
  static JsonText of(std::string json);

  const std::string& json() const { return json_; }
  bool has(const std::string& path) const;
  std::string text(const std::string& path) const;
  int64_t number(const std::string& path) const;  // without its fraction
  JsonText at(const std::string& path) const;
  size_t size(const std::string& path = "") const;
  // That member of each entry of a list; numbers are written out.
  std::vector<std::string> each(const std::string& list, const std::string& key) const;

 private:
  std::string json_ = "{}";
};

}  // namespace host
