/*
 * Turns the JSON of a manifest into a Manifest and answers what an update asks of it: whether it
 * is newer, which assets differ, and where to fetch them. Parsing goes through member() and
 * textOf(), which turn absent or mistyped values into null and empty text, so that parse() alone
 * decides what is fatal. Names are taken over unchecked.
 */
#include "engine/update/manifest.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <cctype>
#include <map>

#include "engine/base/json.h"
#include "engine/base/numbers.h"

namespace engine {
namespace {

// The null value is static because a reference to it is returned; it also lets lookups go on
// without a check.
const rapidjson::Value& member(const rapidjson::Value& object, const char* key) {
  static const rapidjson::Value missing;
  return object.IsObject() && object.HasMember(key) ? object[key] : missing;
}

std::string textOf(const rapidjson::Value& value) {
  return value.IsString() ? std::string(value.GetString(), value.GetStringLength()) : "";
}

// Capitals are refused, since sums are compared as text.
bool isSum(const std::string& text) {
  return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

// "1.10" is {1, 10}, and so is "1.10.0".
std::vector<int64_t> numbersOf(std::string_view version) {
  std::vector<int64_t> numbers;
  // For "1.10" this reads 1, cuts off "1.", then reads 10 and finds no dot. The last step adds 1
  // to npos, which wraps to 0 and removes nothing.
  for (size_t dot = 0; dot != version.npos; version.remove_prefix(dot + 1)) {
    numbers.push_back(leadingNumber<int64_t>(version));
    dot = version.find('.');
  }
  while (!numbers.empty() && numbers.back() == 0) numbers.pop_back();
  return numbers;
}

}  // namespace

std::optional<Manifest> Manifest::parse(std::string_view json) {
  rapidjson::Document document;
  if (parseJson(json, document) != 0) return std::nullopt;
  Manifest manifest{textOf(member(document, "version")),
                    textOf(member(document, "versionUrl")),
                    textOf(member(document, "manifestUrl")),
                    textOf(member(document, "assetsUrl")),
                    {}};
  const rapidjson::Value& assets = member(document, "assets");
  // Having no assets at all is allowed, as in a version file; assets of another type are not.
  if (manifest.version.empty() || !(assets.IsObject() || assets.IsNull())) return std::nullopt;
  if (assets.IsNull()) return manifest;

  for (const auto& entry : assets.GetObject()) {
    const rapidjson::Value& size = member(entry.value, "size");
    manifest.assets.push_back({textOf(entry.name), textOf(member(entry.value, "sha256")),
                               size.IsUint() ? size.GetUint() : 0, member(entry.value, "packed").IsTrue()});
    // One bad sum rejects the whole manifest.
    if (!isSum(manifest.assets.back().sha256)) return std::nullopt;
  }
  return manifest;
}

bool Manifest::isNewerThan(const Manifest& other) const {
  // Compared number by number, so 1.10 is newer than 1.9, and 1.2.1 newer than 1.2.
  return numbersOf(version) > numbersOf(other.version);
}

std::vector<Manifest::Asset> Manifest::changesSince(const Manifest& other) const {
  std::map<std::string_view, std::string_view> sums;
  for (const Asset& asset : other.assets) sums[asset.name] = asset.sha256;
  std::vector<Asset> changes;
  // A name that the other lacks gets an empty sum here and so counts as changed. Assets that only
  // the other has are not reported.
  std::ranges::copy_if(assets, std::back_inserter(changes),
                       [&sums](const Asset& asset) { return sums[asset.name] != asset.sha256; });
  return changes;
}

std::string Manifest::urlOf(const Asset& asset) const {
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string url = assetsUrl.ends_with('/') ? assetsUrl : assetsUrl + '/';
  // Goes byte by byte and keeps slashes, so "a b/c" becomes "a%20b/c".
  for (const char letter : asset.name) {
    const auto byte = static_cast<unsigned char>(letter);
    if ((byte < 128 && std::isalnum(byte)) ||
        std::string_view("-._~/").find(letter) != std::string_view::npos) {
      url += letter;
    } else {
      url += {'%', kDigits[byte >> 4], kDigits[byte & 15]};
    }
  }
  return url;
}

}  // namespace engine
