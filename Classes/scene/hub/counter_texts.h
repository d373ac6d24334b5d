#pragma once

#include <string>

// Amounts as the counters of a map show them. From 100000 on they are shortened.
std::string fruitTotalText(int fruit);       // "12.3w" (wan, ten thousand); in English "123k"
std::string diamondTotalText(int diamonds);  // "12/": the digits' strip draws ten thousand for "/"
// Hours, minutes and seconds. A strip of digits has no ":" and draws it for "/".
std::string clockText(int seconds, char separator);
