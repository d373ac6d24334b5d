#pragma once

#include <string>

namespace engine {

// The language of the device as two letters: "en", "zh". Tests and settings may name another; ""
// goes back to the device's own.
std::string languageCode();
void setLanguageCode(const std::string& code);

void keepScreenOn(bool on);

}  // namespace engine
