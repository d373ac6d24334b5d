/*
 * Stores assets in one folder under their SHA-256 instead of their names, so equal content needs
 * one place only. takeIn() brings a download to its place, filesOf() leads from names back to
 * paths, and commit() writes the manifest beside them. keepOnly() then clears out whatever a list
 * of assets doesn't mention.
 */
#include "engine/update/asset_store.h"

#include <openssl/evp.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <memory>
#include <set>

#include "engine/files/disk_sync.h"
#include "engine/files/file_names.h"
#include "engine/files/file_source.h"
#include "source/zp/package/ipackage.h"

namespace engine {
namespace {

constexpr const char* kManifest = "project.manifest";

// The suffix keeps a package's folder apart from a plain file with the same sum.
std::string placeOf(const Manifest::Asset& asset) { return asset.sha256 + (asset.packed ? ".unpacked" : ""); }

std::optional<std::string> readPacked(zp::IPackage& package, const std::string& name) {
  zp::IReadFile* file = package.openFile(name);
  if (!file) return std::nullopt;
  std::string bytes;
  std::array<char, 1 << 16> piece;
  while (const uint32_t count = file->read(piece.data(), piece.size())) bytes.append(piece.data(), count);
  // read() gives 0 at the end but may also stop early; the size tells the two apart. It has to be
  // asked before the file is closed.
  const bool isWhole = bytes.size() == file->getSize();
  package.closeFile(file);
  return isWhole ? std::optional(std::move(bytes)) : std::nullopt;
}

// Returns what went wrong, or an empty text. After a failure the files written so far remain, and
// takeIn() removes them.
std::string unpack(const std::string& archive, const std::string& folder) {
  const auto package = zp::openPackage(archive, zp::OPEN_READ_ONLY);
  if (!package || !createFolder(folder)) return "it is no package, or there is no room for it";
  for (uint32_t index = 0; index < package->getFileCount(); ++index) {
    // Zeroed and passed as one shorter, so the name ends in a zero even when it fills the buffer.
    std::array<char, 4096> buffer{};
    package->getFileInfoAt(index, buffer.data(), buffer.size() - 1, nullptr, nullptr, nullptr, nullptr,
                           nullptr);
    const std::string name = buffer.data();
    if (name.empty() || !staysInFolder(name)) return "it holds a name that leaves its folder";
    if (!package->hasFile(name)) continue;  // it was deleted
    const std::string path = folder + '/' + name;
    const auto bytes = readPacked(*package, name);
    if (!bytes || !createFolder(folderOf(path)) || !writeFile(path, *bytes, Outlives::kill))
      return name + " can't be unpacked";
  }
  return "";
}

}  // namespace

// 64 lower-case hex digits, or an empty text when the file can't be read. An empty file has a
// proper sum.
std::string sha256OfFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> sum(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  if (!file || !sum || !EVP_DigestInit(sum.get(), EVP_sha256())) return "";
  std::array<char, 1 << 16> piece;
  // The last piece is mostly shorter than the buffer and puts the stream in a failed state, so the
  // loop goes by the bytes received.
  while (file.read(piece.data(), piece.size()).gcount() > 0)
    EVP_DigestUpdate(sum.get(), piece.data(), static_cast<size_t>(file.gcount()));
  std::array<unsigned char, 32> bytes{};
  if (file.bad() || !EVP_DigestFinal(sum.get(), bytes.data(), nullptr)) return "";

  constexpr char kDigits[] = "0123456789abcdef";
  std::string text;
  for (const unsigned char byte : bytes) text += {kDigits[byte >> 4], kDigits[byte & 15]};
  return text;
}

bool AssetStore::isAllowed(const Asset& asset) { return !asset.name.empty() && staysInFolder(asset.name); }

std::string AssetStore::pathOf(const Asset& asset) const { return folder_ + placeOf(asset); }

bool AssetStore::holds(const Asset& asset) const {
  std::error_code ignored;
  return isAllowed(asset) && std::filesystem::exists(pathOf(asset), ignored);
}

// A package is unpacked beside the download and then renamed, so its final place never holds a
// half unpacked one.
std::string AssetStore::takeIn(const Asset& asset, const std::string& download) const {
  const std::string whole = asset.packed ? download + ".unpacked" : download;
  std::string trouble;
  if (asset.packed) {
    // Leftovers of an earlier try would otherwise mix with the new files.
    removeFolder(whole);
    trouble = unpack(download, whole);
  }
  // What is already held stays, and the new copy is dropped below.
  if (trouble.empty() && !holds(asset) && !renameFile(whole, pathOf(asset))) trouble = "it can't be stored";
  if (trouble.empty()) syncSoon(pathOf(asset));
  removeFile(download);
  if (asset.packed) removeFolder(whole);
  return trouble;
}

// All or nothing: one asset that is not held gives no list. Files of a package go by their path
// inside it, and a later asset replaces an earlier one's file of the same name.
std::optional<PathsByName> AssetStore::filesOf(const std::vector<Asset>& assets) const {
  namespace fs = std::filesystem;
  PathsByName paths;
  for (const Asset& asset : assets) {
    if (!holds(asset)) return std::nullopt;
    const std::string place = pathOf(asset);
    if (!asset.packed) {
      paths[asset.name] = place;
      continue;
    }
    std::error_code error;
    for (fs::recursive_directory_iterator entry(place, error), end; !error && entry != end;
         entry.increment(error))
      if (entry->is_regular_file(error)) paths[entry->path().lexically_relative(place)] = entry->path();
    // A walk that broke off would otherwise pass for a complete but shorter list.
    if (error) return std::nullopt;
  }
  return paths;
}

std::optional<Manifest> AssetStore::manifest() const {
  return Manifest::parse(readFile(folder_ + kManifest).value_or(""));
}

bool AssetStore::commit(const std::string& manifestText) const {
  return createFolder(folder_) && writeFile(folder_ + kManifest, manifestText);
}

// An empty list leaves only the manifest. What can't be removed stays without a word.
void AssetStore::keepOnly(const std::vector<Asset>& assets) const {
  std::set<std::string> kept = {kManifest};
  for (const Asset& asset : assets) kept.insert(placeOf(asset));
  std::error_code ignored;
  for (const std::string& name : listFolder(folder_))
    if (!kept.contains(name)) std::filesystem::remove_all(folder_ + name, ignored);
}

void AssetStore::clear() const { removeFolder(folder_); }

}  // namespace engine
