#pragma once

#include <string>
#include <vector>

namespace pelora {

// Values as text: bool as "true" or "false", whole numbers in decimal, float with 7 and double
// with 16 digits after the point. Always true.
bool valueToString(const bool& value, std::string& out);
bool valueToString(const int& value, std::string& out);
bool valueToString(const long& value, std::string& out);
bool valueToString(const long long& value, std::string& out);
bool valueToString(const unsigned int& value, std::string& out);
bool valueToString(const unsigned long& value, std::string& out);
bool valueToString(const unsigned long long& value, std::string& out);
bool valueToString(const float& value, std::string& out);
bool valueToString(const double& value, std::string& out);

// Text as value: whatever number the text begins with, after white space. Always true; what
// tells that there is no number depends on the type:
// - int, long, float and double become 0;
// - long long and the unsigned types keep the value they had.
// A bool is true for "true" in any case of letters, else false. Of a fraction, 7 digits count.
bool stringToValue(const char* text, bool& out);
bool stringToValue(const char* text, int& out);
bool stringToValue(const char* text, long& out);
bool stringToValue(const char* text, long long& out);
bool stringToValue(const char* text, unsigned int& out);
bool stringToValue(const char* text, unsigned long& out);
bool stringToValue(const char* text, unsigned long long& out);
bool stringToValue(const char* text, float& out);
bool stringToValue(const char* text, double& out);

template <class T>
requires std::is_arithmetic_v<T>
bool stringToValue(const std::string& text, T& out) { return stringToValue(text.c_str(), out); }

// The pieces between the delimiters, empty ones too; nothing for the empty text.
std::vector<std::string> split(std::string text, const std::string& delimiter);

// Takes out every space, line feed and carriage return, also those between words.
void trim(std::string& text);

std::string formatInt(int value);
std::string formatInt64(long long value);
std::string intToString(int value);
int stringToInt(const std::string& text);  // as stringToValue reads it

}  // namespace pelora
