#pragma once

#include <string_view>

namespace engine {

// The number with which a text starts, after white space and a sign; 0 when there is none. A whole
// number beyond the type's range is its last one. Unlike the C library's functions this never reads
// past the end and knows no locale. Number is int64_t, uint64_t or double.
template <class Number>
Number leadingNumber(std::string_view text);

}  // namespace engine
