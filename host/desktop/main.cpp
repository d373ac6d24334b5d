#include <dlfcn.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <random>

#include "host/desktop/options.h"
#include "host/jvm/jvm.h"
#include "host/library/library.h"
#include "host/server/game_server.h"

namespace {

int fail(const std::string& what) {
  std::fprintf(stderr, "%s\n", what.c_str());
  return EXIT_FAILURE;
}

// A game server of the player's own, unless the build's settings or the environment name another one
// (Classes/build_settings.h). The game finds it through the environment.
std::unique_ptr<host::GameServer> startServer(const std::string& dataFolder, const std::string& assets) {
  if (std::getenv("GAME_SERVER") || std::filesystem::exists(assets + "/settings.cfg")) return nullptr;
  std::random_device random;
  const std::string salt = std::to_string(100'000'000 + random() % 900'000'000);
  auto server = std::make_unique<host::GameServer>(
      host::ServerOptions{.salt = salt, .dataFile = dataFolder + "server.json"});
  const std::string address = "127.0.0.1:" + std::to_string(server->port());
  for (const char* edition : {"GAME_SERVER", "GAME_SERVER_EN"}) setenv(edition, address.c_str(), 1);
  setenv("GAME_SERVER_SALT", salt.c_str(), 1);
  return server;
}

int play(const engine::RunOptions& options, const host::BoardOptions& board) {
  std::error_code error;
  std::filesystem::create_directories(options.dataFolder, error);
  if (error) return fail("cannot create " + options.dataFolder + ": " + error.message());

  // All that it needs lies where the build puts it: library and classes beside this program.
  const std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  const std::string library = folder / "libgame.so";
  const std::string assets = folder.parent_path() / "assets";
  const auto server = startServer(options.dataFolder, assets);
  const std::string data = std::filesystem::path(options.dataFolder).parent_path();  // without the last "/"
  JavaVM* vm = host::startJava(folder / "java/game_java.jar",
                               {"-Dgame.data=" + data, "-Dgame.assets=" + assets, "-Xmx64m"});
  if (!vm || !host::loadLibrary(vm, library)) return fail("Java does not start");

  void* loaded = dlopen(library.c_str(), RTLD_NOW | RTLD_NOLOAD);
  const auto run = loaded ? reinterpret_cast<decltype(&runGame)>(dlsym(loaded, "runGame")) : nullptr;
  return run ? run(options, board) : fail(dlerror());
}

}  // namespace

int main(int argc, char** argv) {
  const host::Options options = host::readOptions(argc, argv);
  const int result = play(options.run, options.board);
  // Other threads, Java's among them, may still run: no static destructors.
  std::fflush(nullptr);
  std::_Exit(result);
}
