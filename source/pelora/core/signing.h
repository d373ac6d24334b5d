#pragma once

#include <map>
#include <string>

namespace pelora {

// The signature of a request's parameters, in upper case: the MD5 of "a=1&b=2&key=" and the key.
// Parameters without a value take no part; nothing is escaped.
std::string signParams(const std::map<std::string, std::string>& parameters, const std::string& key);

// Ties a text to a number: the MD5, in lower case, that others recompute with the sign constant
// of sdk_settings.h.
std::string generateSign(const std::string& text, int number);

// Letters and digits for one-off values. It seeds rand() with the time in seconds, so two calls
// in one second give the same text, and the game's random numbers go on from there.
std::string randomString(int length);

}  // namespace pelora
