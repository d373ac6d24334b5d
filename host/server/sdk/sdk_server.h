#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace host {

struct SdkServerOptions {
  std::string filesFolder{};       // the app's loose files (assets/loose/), of which it serves its own
  std::string dataFolder{};        // keeps secrets, used codes and balances; else they go with the server
  std::string appKey = "desktop";  // what the Java side tells the SDK; orders are signed with it
  std::function<int64_t()> now{};  // seconds since 1970; by default the device's clock
  bool isEnglish = false;          // the game's edition, in whose language players are answered
};

// What the SDK must share with its servers (pelora::SdkSettings). Made up once for a data folder;
// servers without one have the same within a process, since the SDK takes its key only once.
struct SdkSecrets {
  std::string aesKey;
  std::string signConstant;
  std::string cashSalt;

  static const SdkSecrets& ofThisProcess();
};

// All of the SDK's servers in one, for playing on one machine and for tests (README.md). It listens
// on this machine only, on threads of its own, from construction to destruction.
class SdkServer {
 public:
  explicit SdkServer(SdkServerOptions options);
  ~SdkServer();
  SdkServer(const SdkServer&) = delete;
  SdkServer& operator=(const SdkServer&) = delete;

  std::string address() const;  // scheme, host and port; empty when it could not start
  const SdkSecrets& secrets() const;

  static constexpr const char* adConfigPath = "/adconfig/v1";
  static constexpr const char* promotionPath = "/promotion/config";

  // For tests. Paths are given without their query.

  struct Arrival {
    std::string target;  // path and query, as they were sent
    std::string contentType;
    std::string text;  // what it says, out of its Base64 and cipher
  };
  // The requests to a path, oldest first. Waits up to ten seconds until there are so many.
  std::vector<Arrival> arrived(const std::string& path, size_t atLeast = 0) const;

  void fail(const std::string& path, int status = 503);           // from now on
  void answer(const std::string& path, const std::string& body);  // with status 200; encrypted if usual
  void hold(const std::string& path);                             // requests arrive, but their answers wait
  void release(const std::string& path);                          // until this
  void restore(const std::string& path);                          // answers as usual again

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace host
