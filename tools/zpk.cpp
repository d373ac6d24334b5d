// Packs a folder into a resource package:
//   zpk FILE.zpk FOLDER [--chunk BYTES] [--plain] [--except SUBFOLDER]...
// Hidden files stay out. The same files always give the same package, byte for byte.

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <limits>
#include <stdexcept>
#include <string>
#include <vector>

#include "source/zp/package/format.h"
#include "source/zp/package/ipackage.h"

namespace {

struct Options {
  std::string package;
  std::filesystem::path folder;
  std::vector<std::filesystem::path> except;  // folders within it that stay out
  uint32_t chunkSize = 256 * 1024;            // of a file read in part, this much is inflated at least
  uint32_t flags = zp::FLAG_COMPRESSED;
};

bool parse(int count, char** arguments, Options& options) {
  std::vector<std::string> names;
  for (int i = 1; i < count; ++i) {
    if (std::strcmp(arguments[i], "--plain") == 0) {
      options.flags = 0;
    } else if (std::strcmp(arguments[i], "--except") == 0 && i + 1 < count) {
      options.except.emplace_back(arguments[++i]);
    } else if (std::strcmp(arguments[i], "--chunk") == 0 && i + 1 < count) {
      const unsigned long size = std::strtoul(arguments[++i], nullptr, 10);
      if (size < zp::smallestChunk || size > 1 << 30) return false;
      options.chunkSize = static_cast<uint32_t>(size);
    } else {
      names.emplace_back(arguments[i]);
    }
  }
  if (names.size() != 2) return false;
  options.package = names[0];
  options.folder = names[1];
  return true;
}

// Relative to the folder, with "/", in the order of their bytes.
std::vector<std::string> filesIn(const std::filesystem::path& folder,
                                 const std::vector<std::filesystem::path>& except) {
  std::vector<std::string> names;
  for (std::filesystem::recursive_directory_iterator entry(folder), end; entry != end; ++entry) {
    const auto name = entry->path().lexically_relative(folder);
    const bool staysOut = name.filename().string().starts_with('.') ||
                          std::ranges::any_of(except, [&](const auto& out) { return name / "" == out / ""; });
    if (staysOut) {
      entry.disable_recursion_pending();
    } else if (entry->is_regular_file()) {
      names.push_back(name.generic_string());
    }
  }
  std::sort(names.begin(), names.end());
  return names;
}

// Pictures and sounds are compressed already, and the font would have to be inflated at every start.
bool gainsLittle(const std::string& name) {
  return name.ends_with(".png") || name.ends_with(".jpg") || name.ends_with(".ogg") || name.ends_with(".otf");
}

void pack(const Options& options, const std::string& target) {
  const auto package = zp::createPackage(target, options.chunkSize, 0);
  if (!package) throw std::runtime_error("can't write " + target);
  for (const std::string& name : filesIn(options.folder, options.except)) {
    if (package->hasFile(name))
      throw std::runtime_error("only the case of letters sets this file apart: " + name);
    const auto path = options.folder / name;
    const uintmax_t size = std::filesystem::file_size(path);
    const uint32_t flags = gainsLittle(name) ? 0 : options.flags;
    if (size > std::numeric_limits<uint32_t>::max() ||
        !package->addFile(name, path, static_cast<uint32_t>(size), flags, nullptr, nullptr, 0)) {
      throw std::runtime_error("can't pack " + name);
    }
  }
  package->flush();
  if (package->isDirty()) throw std::runtime_error("can't write " + target);
}

}  // namespace

int main(int count, char** arguments) {
  Options options;
  if (!parse(count, arguments, options)) {
    std::cerr << "usage: zpk FILE.zpk FOLDER [--chunk BYTES] [--plain] [--except SUBFOLDER]...\n"
                 "Chunks have at least 4096 bytes; --plain compresses nothing.\n";
    return 2;
  }
  // A package that could not be finished never takes the place of a good one.
  const std::string unfinished = options.package + ".new";
  try {
    pack(options, unfinished);
    std::filesystem::rename(unfinished, options.package);
    return 0;
  } catch (const std::exception& error) {
    std::remove(unfinished.c_str());
    std::cerr << "zpk: " << error.what() << "\n";
    return 1;
  }
}
