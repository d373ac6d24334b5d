#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

// One value for a placeholder: a number or a text.
class FormatArgument {
 public:
  template <class T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>, int> = 0>
  FormatArgument(T value)
      : integer_(static_cast<long long>(value)), real_(static_cast<double>(value)), kind_(Kind::integer) {}
  FormatArgument(double value) : integer_(0), real_(value), kind_(Kind::real) {}
  FormatArgument(std::string_view text) : text_(text), kind_(Kind::text) {}
  FormatArgument(const char* text) : text_(text ? text : ""), kind_(Kind::text) {}
  FormatArgument(const std::string& text) : text_(text), kind_(Kind::text) {}

  std::string asText() const;
  long long asInteger() const;
  double asReal() const;

 private:
  enum class Kind { integer, real, text };
  std::string_view text_;
  long long integer_ = 0;
  double real_ = 0;
  Kind kind_;
};

// Fills the placeholders of a text that may come from a data file or a server: %d, %i, %u, %s
// and %f with their usual flags, widths and precisions, and %%. Each takes the next argument,
// converted to its kind. A placeholder without an argument gives nothing, surplus arguments are
// ignored, and any other "%" stays as it is.
std::string fillText(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

}  // namespace engine
