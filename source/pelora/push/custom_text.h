#pragma once

#include <string>
#include <unordered_map>
#include <vector>

namespace pelora::push {

// The text of a push message, "key=value,key=value", as a map. Spaces count nowhere. An item
// without a value is skipped, and of equal keys the first stays.
std::unordered_map<std::string, std::string> string2Map(const std::string& text);

// The parts between the delimiters, without their spaces. A delimiter at the end adds no part.
std::vector<std::string> getStrings(std::string text, char delimiter);

// Replaces every `from`, from left to right; what was put in is not looked at again.
std::string replaceChars(std::string text, const std::string& from, const std::string& to);

}  // namespace pelora::push
