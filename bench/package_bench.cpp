// 2,000 small and 20 large files, read from a mounted package and, as the measure, inflated by
// zlib alone from one flat file; the package may cost 1.3 times as much. Then opening a package, in
// proportion to the number of its files, and finding a name among them, which costs the same in all.
#include <benchmark/benchmark.h>
#include <unistd.h>
#include <zlib.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "source/pelora/core/file_utils_android.h"
#include "source/zp/file_utils.h"

namespace {

// One file in both forms. The bodies stay in memory, as the readers take from them the names, the
// lengths to expect and the offsets in the flat file.
struct Body {
  std::string name;
  std::string bytes;
  std::string packed;
};

// Text that zlib shrinks to about a third, like most of a game's lists and layouts.
std::string text(size_t length, uint32_t& random) {
  static const char* const words[] = {"<node name=\"", "\" x=\"", "\" y=\"", "picture",
                                      "button",        "\"/>\n",  "12",      "7"};
  std::string bytes;
  while (bytes.size() < length) {
    // Unsigned arithmetic wraps, so each run makes the same sequence. The caller's value moves on,
    // which gives the next file other text.
    random = random * 1664525 + 1013904223;
    // The top three bits are 0 to 7, one for each of the eight words.
    bytes += words[random >> 29];
    bytes += static_cast<char>('a' + (random >> 20) % 26);
  }
  // The last round may overshoot, so the text is cut to the exact length.
  bytes.resize(length);
  return bytes;
}

class Files {
 public:
  Files() {
    std::filesystem::create_directories(folder);
    pelora::FileUtilsAndroid::useFolders({{folder, "", folder}});
    uint32_t random = 1;
    for (int i = 0; i < 2020; ++i) {
      // The small files run from 500 to 10,495 bytes, the large ones from 200,000 to 4,000,000.
      const size_t length = i < 2000 ? 500 + i * 5 : (i - 1999) * 200'000;
      Body body{"ui/file" + std::to_string(i) + ".xml", text(length, random), {}};
      // compress needs room for the worst case and puts the real length in size, to which the
      // buffer is then cut.
      body.packed.resize(compressBound(length));
      uLongf size = body.packed.size();
      compress(reinterpret_cast<Bytef*>(body.packed.data()), &size,
               reinterpret_cast<const Bytef*>(body.bytes.data()), length);
      body.packed.resize(size);
      bodies.push_back(std::move(body));
    }
    std::ofstream flat(folder + "flat", std::ios::binary);
    const auto package = zp::createPackage(folder + "bench.zpk", 256 * 1024, 0);
    for (const Body& body : bodies) {
      // Nothing separates the bodies, so a reader finds one by adding up the packed sizes before
      // it.
      flat << body.packed;
      // The stream is a temporary that closes at the end of the statement, so the file is complete
      // when addFile reads it. The next body overwrites it.
      std::ofstream(folder + "body", std::ios::binary) << body.bytes;
      const auto size = static_cast<uint32_t>(body.bytes.size());
      if (!package->addFile(body.name, folder + "body", size, zp::FLAG_COMPRESSED, nullptr, nullptr, 0))
        std::abort();
    }
    package->flush();
    if (zp::FileUtils::getInstance()->addPackage("bench.zpk") != 0) std::abort();
  }
  // Runs at exit and takes the packages of emptyFiles along, which lie in the same folder.
  ~Files() { std::filesystem::remove_all(folder); }

  // The process number keeps runs at the same time apart. The closing slash matters, since file
  // names are appended directly.
  const std::string folder =
      (std::filesystem::temp_directory_path() / ("package_bench_" + std::to_string(getpid()))).string() + "/";
  std::vector<Body> bodies;
};

// Built at the first call, which the benchmarks make before their timed loops, so that making the
// files is not measured.
const Files& files() {
  static const Files instance;
  return instance;
}

// The first argument is the index of the first file, the second how many follow: {2000, 20} reads
// the large ones.
void readFlatFile(benchmark::State& state) {
  const auto first = files().bodies.begin() + state.range(0);
  const auto last = first + state.range(1);
  long start = 0;
  for (auto body = files().bodies.begin(); body != first; ++body)
    start += static_cast<long>(body->packed.size());
  std::FILE* flat = std::fopen((files().folder + "flat").c_str(), "rb");
  for (auto _ : state) {
    std::fseek(flat, start, SEEK_SET);
    for (auto body = first; body != last; ++body) {
      std::string packed(body->packed.size(), '\0');
      std::string bytes(body->bytes.size(), '\0');
      // Goes in as the room in bytes and comes out as the length that was written.
      uLongf size = bytes.size();
      if (std::fread(packed.data(), 1, packed.size(), flat) != packed.size() ||
          uncompress(reinterpret_cast<Bytef*>(bytes.data()), &size,
                     reinterpret_cast<const Bytef*>(packed.data()), packed.size()) != Z_OK) {
        state.SkipWithError("not read");
      }
      benchmark::DoNotOptimize(bytes.data());
    }
  }
  std::fclose(flat);
}

void readPackage(benchmark::State& state) {
  const auto first = files().bodies.begin() + state.range(0);
  const auto last = first + state.range(1);
  for (auto _ : state) {
    for (auto body = first; body != last; ++body) {
      const std::string bytes = zp::FileUtils::getInstance()->getFileData(body->name);
      // Comparing lengths alone adds next to nothing to the time.
      if (bytes.size() != body->bytes.size()) state.SkipWithError("not read");
      benchmark::DoNotOptimize(bytes.data());
    }
  }
}

// An index without data: files of no length.
std::string emptyFiles(int64_t count) {
  const std::string path = files().folder + std::to_string(count) + ".zpk";
  // A benchmark function may be called several times until its iteration count is settled, and
  // findName shares two sizes with openIndex, so a package made before is used again.
  if (std::filesystem::exists(path)) return path;
  const auto package = zp::createPackage(path, 4096, 0);
  for (int64_t i = 0; i < count; ++i) {
    package->closeFile(package->createFile("images/" + std::to_string(i) + ".png", 0, 0, 0, 0, 0));
  }
  return path;
}

void openIndex(benchmark::State& state) {
  const std::string path = emptyFiles(state.range(0));
  // The result is dropped within the same iteration, so letting go of it is timed too.
  for (auto _ : state) benchmark::DoNotOptimize(zp::openPackage(path, zp::OPEN_READ_ONLY));
  state.SetComplexityN(state.range(0));
}

void findName(benchmark::State& state) {
  const auto package = zp::openPackage(emptyFiles(state.range(0)), zp::OPEN_READ_ONLY);
  // The smallest package holds images/0.png to images/1023.png, so the name is found in each.
  for (auto _ : state) benchmark::DoNotOptimize(package->hasFile("images/999.png"));
}

BENCHMARK(readFlatFile)->Args({0, 2000})->Args({2000, 20})->Unit(benchmark::kMillisecond);
BENCHMARK(readPackage)->Args({0, 2000})->Args({2000, 20})->Unit(benchmark::kMillisecond);
// Gives 1024, 4096, 16384 and 65536 files; Complexity fits a growth curve to the times, using the
// count set by SetComplexityN.
BENCHMARK(openIndex)->RangeMultiplier(4)->Range(1024, 65536)->Unit(benchmark::kMillisecond)->Complexity();
// The sizes are 64 times apart, so a search that walked the names would show it.
BENCHMARK(findName)->Arg(1024)->Arg(65536);

}  // namespace
