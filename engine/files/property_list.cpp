/*
 * Turns XML property lists into nested maps and lists of values, and texts of numbers in braces
 * into points and rectangles. parsePropertyList() parses the text, steps over the plist wrapper
 * and gives the top dictionary to readDictionary(). From there readValue() chooses a conversion by
 * element name and recurses through readDictionary() and readArray(). The XML tree lives only as
 * long as that call, so what is returned holds copies of the text.
 */
#include "engine/files/property_list.h"

#include <tinyxml2.h>

#include <array>
#include <charconv>

#include "engine/base/log.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

using tinyxml2::XMLElement;

// The view points into the XML document, so it must not outlive it.
std::string_view kindOf(const XMLElement& element) { return element.Name(); }

std::string textOf(const XMLElement& element) {
  const char* text = element.GetText();
  return text ? text : "";
}

Value readValue(const XMLElement& element);

ValueMap readDictionary(const XMLElement& dictionary) {
  ValueMap map;
  const XMLElement* key = dictionary.FirstChildElement("key");
  while (key) {
    // Takes the next sibling of whatever kind: in key a, key b, true, the key a is skipped and b
    // becomes true. A key that comes twice keeps its last value.
    const XMLElement* value = key->NextSiblingElement();
    // A key without a value is followed by the next key.
    if (value && kindOf(*value) != "key") map[textOf(*key)] = readValue(*value);
    key = key->NextSiblingElement("key");
  }
  return map;
}

ValueList readArray(const XMLElement& array) {
  ValueList list;
  for (const XMLElement* item = array.FirstChildElement(); item; item = item->NextSiblingElement()) {
    list.push_back(readValue(*item));
  }
  return list;
}

Value readValue(const XMLElement& element) {
  const std::string_view kind = kindOf(element);
  if (kind == "dict") return readDictionary(element);
  if (kind == "array") return readArray(element);
  if (kind == "true") return true;
  if (kind == "false") return false;
  if (kind == "integer") return Value(textOf(element)).asInt();
  if (kind == "real") return Value(textOf(element)).asDouble();
  // An element of any other name gives its text, which is empty when it has none.
  return textOf(element);
}

// The numbers of "{a,b,…}", also with inner braces; false when there are not exactly as many.
template <size_t count>
bool readNumbers(std::string_view text, std::array<float, count>& numbers) {
  size_t found = 0;
  // Separators are skipped wherever they stand, so "{{1,2},{3,4}}" and "1 2 3 4" both give 1, 2,
  // 3, 4.
  for (size_t at = 0; at < text.size();) {
    if (std::string_view("{}, \t").find(text[at]) != std::string_view::npos) {
      ++at;
      continue;
    }
    float number = 0;
    const auto [end, error] = std::from_chars(text.data() + at, text.data() + text.size(), number);
    // The test on found comes before the write, so a fifth number for an array of four never lands
    // behind its end.
    if (error != std::errc() || found == count) return false;
    numbers[found++] = number;
    at = static_cast<size_t>(end - text.data());
  }
  return found == count;
}

}  // namespace

ValueMap readPropertyList(const std::string& name) {
  const std::optional<std::string> xml = files().read(name);
  return xml ? parsePropertyList(*xml) : ValueMap{};
}

ValueMap parsePropertyList(std::string_view xml) {
  tinyxml2::XMLDocument document;
  if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) {
    log(LogLevel::warning, "files", std::string("broken property list: ") + document.ErrorStr());
    return {};
  }
  const XMLElement* root = document.RootElement();
  // The wrapper is optional: a text whose root is the dictionary itself is read too.
  if (root && kindOf(*root) == "plist") root = root->FirstChildElement();
  return root && kindOf(*root) == "dict" ? readDictionary(*root) : ValueMap{};
}

Vec2 parsePoint(std::string_view text) {
  std::array<float, 2> n{};
  return readNumbers(text, n) ? Vec2{n[0], n[1]} : Vec2{};
}

Rect parseRect(std::string_view text) {
  std::array<float, 4> n{};
  return readNumbers(text, n) ? Rect{n[0], n[1], n[2], n[3]} : Rect{};
}

}  // namespace engine
