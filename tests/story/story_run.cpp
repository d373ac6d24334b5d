/*
 * Hosts the game for one run: it starts the local servers, Java and the application, then moves
 * everything on frame by frame. letTimePass() advances the test clock and the ticker together, and
 * settle() waits after a frame for background work, so that a story doesn't depend on how fast
 * threads are. The log goes through hear(), which gathers unexpected warnings under a mutex for
 * the story to fail on.
 */
#include "tests/story/story_run.h"

#include <jni.h>

#include <filesystem>
#include <mutex>

#include "Classes/game_application.h"
#include "engine/base/background_work.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/files/file_source.h"
#include "engine/files/key_value_store.h"
#include "engine/java/environment.h"
#include "engine/stage/stage.h"
#include "framework/scene_manager.h"
#include "host/jvm/jvm.h"
#include "host/phone/phone.h"
#include "host/server/sdk/sdk_server.h"
#include "logic/logic.h"
#include "logic/ticker.h"
#include "source/pelora/ad/ad_data.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/sleep.h"
#include "tests/host/server/test_server.h"
#include "tests/story/phone.h"
#include "tests/story/prepared_save.h"

// By this name Java takes the program itself for libgame.so.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad_game(JavaVM* vm, void*) {
  engine::java::setVm(vm);
  pelora::JniHelper::setJavaVM(vm);
  return JNI_VERSION_1_8;
}

namespace {

std::string variable(const char* name, const char* usual = "") {
  const char* value = std::getenv(name);
  return value ? value : usual;
}

void seedAll(unsigned seed) {
  // The C library and the engine have separate generators, and both must start from the seed for a
  // run to be repeatable.
  std::srand(seed);
  engine::seedRandom(seed);
}

}  // namespace

struct StoryRun::State {
  Start start;
  std::string storyFolder;
  std::string dataFolder;
  bool isEnglish = false;
  bool isTall = false;

  pelora::HeldSleeps sleeps;
  std::unique_ptr<host::TestServer> server;
  std::unique_ptr<host::SdkServer> sdkServer;
  std::unique_ptr<engine::Screen> screen;
  std::unique_ptr<GameApplication> application;
  double millisOwed = 0;  // to the clocks, which count whole ones
  // What is left until the next tick; letTimePass() keeps it between 1 and 1000.
  int millisToTick = 1000;

  std::mutex logMutex;
  std::string log;
  std::vector<std::string> complaints;
  std::vector<std::string> expected;

  void hear(const engine::LogLine& line);
  void startServers();
  void settle();
};

void StoryRun::State::hear(const engine::LogLine& line) {
  static const bool prints = !variable("STORY_LOG").empty();
  const std::string text = line.tag + ": " + line.text;
  if (prints) std::printf("%s\n", text.c_str());
  const std::lock_guard lock(logMutex);
  log += text + '\n';
  const auto isIn = [&text](const std::string& part) { return text.find(part) != text.npos; };
  // An expected part may stand anywhere in "tag: text". The check is made as the line arrives, so
  // an expectation added later doesn't take back a complaint.
  if (line.level >= engine::LogLevel::warning && std::ranges::none_of(expected, isIn))
    complaints.push_back(text);
}

void StoryRun::State::startServers() {
  if (start.online) {
    server = std::make_unique<host::TestServer>(
        host::TestServerOptions{.neighbours = start.neighbours, .dataFile = storyFolder + "server.db"});
    // Runs before the game learns the server's address, so what the story arranges is in place for
    // the first request.
    if (start.server) start.server(*server);
    sdkServer = std::make_unique<host::SdkServer>(host::SdkServerOptions{
        .filesFolder = GAME_ASSETS_FOLDER, .dataFolder = storyFolder, .isEnglish = isEnglish});
  }
  constexpr int kPortThatNobodyHas = 1;
  // Without a server the game still gets an address, but one where its connections fail.
  host::useGameServer(server ? server->port() : kPortThatNobodyHas, host::TestServer::kSalt,
                      server ? server->englishPort() : kPortThatNobodyHas);
  host::useSdkServer(sdkServer.get());
}

// The Java side's answers may start work in the library, and that may ask Java again.
void StoryRun::State::settle() {
  // The second round waits for the work that the phone's answers started at the end of the first.
  for (int round = 0; round < 2; ++round) {
    // A request that the server keeps waiting never ends, and it may have got there only meanwhile.
    constexpr int kLooks = 30'000;
    int looks = 0;
    while (
        !engine::BackgroundWork::waitFor(server ? server->heldRequests() : 0, std::chrono::milliseconds(1))) {
      if (++looks < kLooks) continue;
      // As an error it lands among the complaints, so the run fails unless the story expects this
      // line.
      engine::log(engine::LogLevel::error, "story", "work in the background does not end");
      return;
    }
    if (round == 0) phone::settle();
  }
}

StoryRun::StoryRun(const Start& start, const std::string& storyFolder, const std::string& dataFolder)
    : state_(std::make_unique<State>()) {
  const std::string look = variable("STORY_LOOK", "zh");
  state_->start = start;
  state_->storyFolder = storyFolder;
  state_->dataFolder = dataFolder;
  // A story's own edition overrides the environment's, while the window's height still comes from
  // STORY_LOOK: "en-tall" with a Chinese story gives Chinese in the tall window.
  state_->isEnglish = start.edition ? start.edition == Edition::english : look.starts_with("en");
  state_->isTall = look.ends_with("tall");
}

StoryRun::~StoryRun() = default;

bool StoryRun::launch() {
  State& state = *state_;
  // In POSIX notation the sign is reversed: CST-8 lies eight hours ahead of UTC, without summer
  // time.
  setenv("TZ", "CST-8", 1);
  tzset();
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  setenv("GAME_LANGUAGE", state.isEnglish ? "en" : "zh", 1);
  engine::setLogSink([&state](const engine::LogLine& line) { state.hear(line); });
  Logic::deviceUptime = engine::uptimeMillis;
  Ticker::stepByHand();
  state.startServers();

  // The folder ends with "/", so parent_path() takes off just that: "x/first/" becomes "x/first".
  const std::string data = std::filesystem::path(state.dataFolder).parent_path();
  // A run is over before compiling Java would pay.
  JavaVM* vm = host::startJava(
      GAME_CLASS_PATH, {"-Dgame.data=" + data, "-Dgame.assets=" GAME_ASSETS_FOLDER, "-Xmx64m", "-Xint"});
  if (!vm || !host::loadLibrary(vm, "/libgame.so")) return false;
  phone::watch();
  // Java has to be running for its answers to be arranged, and the application must not have asked
  // yet.
  if (state.start.phone) state.start.phone();

  engine::setFileSource(engine::looseFiles(state.dataFolder));
  const int width = 640, height = state.isTall ? 1386 : 1136;
  if (!variable("STORY_PICTURES").empty())
    state.screen = engine::Screen::open({.width = width, .height = height});
  engine::Stage::get().setFrameSize({static_cast<float>(width), static_cast<float>(height)});

  seedAll(state.start.seed);
  state.application = state.start.atTitle ? std::make_unique<GameApplication>()
                                          : std::make_unique<GameApplication>(createMeadow);
  if (!state.application->launched()) return false;
  // Seeded again, so that what follows doesn't depend on how many random numbers the launch drew.
  seedAll(state.start.seed);
  host::appHasLaunched();
  // Only who comes by the title is a newcomer, whom full-screen ads spare for a while.
  if (!state.start.atTitle) pelora::ad::ADData::getInstance()->updateTime(3600, false);
  state.settle();
  return true;
}

void StoryRun::letTimePass(int milliseconds) {
  engine::advanceTestClock(milliseconds);
  // One tick for each full second, with the rest carried over: from 1000, a step of 2500 ms ticks
  // twice and leaves 500. The clock has already made the whole step, so both ticks see its final
  // time.
  for (state_->millisToTick -= milliseconds; state_->millisToTick <= 0; state_->millisToTick += 1000)
    Ticker::tickByHand();
}

void StoryRun::frame(float seconds) {
  state_->millisOwed += seconds * 1000.0;
  // The fraction is carried to the next frame, or the clocks would fall behind: at 1/60 s the
  // first frame moves them 16 ms and the second 17.
  const int whole = static_cast<int>(state_->millisOwed);
  state_->millisOwed -= whole;
  // Time moves before the stage's frame, which therefore sees the new clock.
  letTimePass(whole);
  const auto frame = [seconds] { engine::Stage::get().frame(seconds); };
  aroundFrame ? aroundFrame(frame) : frame();
  state_->settle();
}

void StoryRun::setBackground(bool background) {
  if (background) {
    // Touches are cancelled while the stage still runs, so that no press is held across the pause.
    // Coming back goes in the reverse order: the stage resumes before the application hears of it.
    engine::Input::get().cancelTouches();
    state_->application->enteredBackground();
    engine::Stage::get().pause();
  } else {
    engine::Stage::get().resume();
    state_->application->willEnterForeground();
  }
  host::setAppActive(!background);
  state_->settle();
}

void StoryRun::end() {
  // The scenes go while the application still lives, and the settings are saved last, so that
  // changes made on the way out reach the disk.
  engine::Stage::get().scenes.clear();
  state_->application->willEnd();
  engine::settings().save();
}

void StoryRun::savePicture(const std::string& name) {
  if (!state_->screen) return;
  const std::string folder = variable("STORY_PICTURES");
  std::filesystem::create_directories(folder);
  // The look becomes part of the name: "shop" in the tall English window is saved as
  // "shop.en-tall.png".
  const std::string look = std::string(state_->isEnglish ? "en" : "zh") + (state_->isTall ? "-tall" : "");
  state_->screen->draw();
  EXPECT_TRUE(state_->screen->savePicture(folder + "/" + name + "." + look + ".png"));
}

std::vector<std::string> StoryRun::takeComplaints() {
  const std::lock_guard lock(state_->logMutex);
  // Leaves an empty list behind, so a second call returns just what came since.
  return std::exchange(state_->complaints, {});
}

void StoryRun::expectLog(const std::string& part) {
  const std::lock_guard lock(state_->logMutex);
  // Matched as a substring, so an empty part would silence all further complaints.
  state_->expected.push_back(part);
}

bool StoryRun::hasLogged(const std::string& part) {
  const std::lock_guard lock(state_->logMutex);
  return state_->log.find(part) != std::string::npos;
}

// Null when the run is offline, as is the SDK server.
host::TestServer* StoryRun::server() { return state_->server.get(); }
host::SdkServer* StoryRun::sdkServer() { return state_->sdkServer.get(); }
bool StoryRun::isEnglish() const { return state_->isEnglish; }
