#include <dlfcn.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <random>

#include "host/desktop/data_folder.h"
#include "host/jvm/jvm.h"
#include "host/library/library.h"
#include "host/library/options.h"
#include "host/phone/phone.h"
#include "host/server/program.h"
#include "host/server/sdk/sdk_server.h"
#include "source/zp/package/ipackage.h"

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
  host::ServerOptions options = host::optionsOfProgram();
  options.salt = salt;
  options.dataFile = dataFolder + "server.db";
  options.replacesDamagedData = true;
  auto server = std::make_unique<host::GameServer>(options);
  if (server->port() == 0) fail("playing without a game server: " + server->problem());
  host::useGameServer(server->port(), salt, server->englishPort());
  return server;
}

// The same for the SDK's servers.
std::unique_ptr<host::SdkServer> startSdkServer(const std::string& dataFolder, const std::string& assets,
                                                bool isEnglish) {
  if (std::getenv("GAME_CONFIG_SERVER") || std::filesystem::exists(assets + "/settings.cfg")) return nullptr;
  auto server = std::make_unique<host::SdkServer>(
      host::SdkServerOptions{.filesFolder = assets, .dataFolder = dataFolder, .isEnglish = isEnglish});
  host::useSdkServer(server.get());
  return server;
}

// The edition follows the user's locale, unless the command line or the environment says otherwise.
std::string chooseLanguage(const std::string& asked) {
  std::string_view locale;
  for (const char* name : {"LANG", "LC_MESSAGES", "LC_ALL"})
    if (const char* value = std::getenv(name); value && *value) locale = value;
  const char* usual = locale.starts_with("zh") ? "zh" : "en";
  setenv("GAME_LANGUAGE", asked.empty() ? usual : asked.c_str(), !asked.empty());
  return std::getenv("GAME_LANGUAGE");
}

int play(std::vector<std::string> words, const host::Options& options) {
  const std::string dataFolder =
      options.run.dataFolder.empty() ? host::usualDataFolder() : options.run.dataFolder;
  if (const std::string trouble = host::claimDataFolder(dataFolder); !trouble.empty()) return fail(trouble);
  engine::setLogLevel(options.run.logLevel);
  if (!engine::isLogged(engine::LogLevel::debug)) setenv("GAME_QUIET", "1", 1);
  const std::string language = chooseLanguage(options.language);
  setenv("LC_ALL", "C.UTF-8", 1);  // Java reads and writes the names of files in the locale's encoding

  // All that it needs lies where the build puts it: library and classes beside this program.
  const std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  const std::string library = folder / "libgame.so";
  const std::string assets = folder.parent_path() / "assets";
  if (const std::string package = assets + "/001_cn.zpk"; !zp::openPackage(package, zp::OPEN_READ_ONLY))
    return fail(package + " is missing or damaged; remove it and build again");

  const auto server = startServer(dataFolder, assets);
  const auto sdkServer = startSdkServer(dataFolder, assets, language == "en");
  const std::string data = std::filesystem::path(dataFolder).parent_path();  // without the last "/"
  const std::string verbose = engine::isLogged(engine::LogLevel::debug) ? "true" : "false";
  JavaVM* vm = host::startJava(
      folder / "java/game_java.jar",
      {"-Dgame.data=" + data, "-Dgame.assets=" + assets, "-Dgame.verbose=" + verbose, "-Xmx64m"});
  if (!vm || !host::loadLibrary(vm, library)) return fail("Java does not start");

  void* loaded = dlopen(library.c_str(), RTLD_NOW | RTLD_NOLOAD);
  const auto run = loaded ? reinterpret_cast<decltype(&SDL_main)>(dlsym(loaded, "SDL_main")) : nullptr;
  if (!run) return fail(dlerror());
  words.insert(words.end(), {"--data", dataFolder});
  std::vector<char*> argv;
  for (std::string& word : words) argv.push_back(word.data());
  argv.push_back(nullptr);
  return run(static_cast<int>(words.size()), argv.data());
}

}  // namespace

int main(int argc, char** argv) {
  const int result = play({argv, argv + argc}, host::readOptions(argc, argv));
  // Other threads, Java's among them, may still run: no static destructors.
  std::fflush(nullptr);
  std::_Exit(result);
}
