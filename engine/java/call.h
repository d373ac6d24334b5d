#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>

namespace engine::java {

using TextMap = std::unordered_map<std::string, std::string>;

// One argument of a call. Its type decides how Java must declare it: boolean, int, String or
// java.util.HashMap. It only refers to texts and maps, so it lives no longer than the call.
class Argument {
 public:
  using Value = std::variant<bool, int, std::string_view, const TextMap*>;

  Argument(bool value) : value(value) {}
  Argument(int value) : value(value) {}
  Argument(const char* text) : value(std::string_view(text)) {}
  Argument(const std::string& text) : value(std::string_view(text)) {}
  Argument(const TextMap& map) : value(&map) {}

  Value value;
};
using Arguments = std::initializer_list<Argument>;

// Calls a static method: call<int>("com/maker/Offers", "getDays") or
// call("com/maker/Offers", "openPage", {url, 3}). Result is void, bool, int, int64_t or
// std::string; with the arguments it makes up the signature by which the method is found.
// Without Java, or when the class or the method is missing or throws, it is 0, false or "".
// Any thread.
template <class Result = void>
Result call(const char* className, const char* method, Arguments arguments = {});

}  // namespace engine::java
