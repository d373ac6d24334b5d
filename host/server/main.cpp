#include <getopt.h>
#include <signal.h>

#include <cstdio>
#include <cstdlib>

#include "host/server/game_server.h"

namespace {

constexpr const char* help = R"(The game server, for games on this machine.

  --port N     listen there (default: 5901)
  --data FILE  keep the players in this file; without it they are gone at the end
  --help       show this

GAME_SERVER_SALT in the environment is what the games sign their requests with.
)";

}  // namespace

int main(int argc, char** argv) {
  static const option known[] = {{"port", required_argument, nullptr, 'p'},
                                 {"data", required_argument, nullptr, 'd'},
                                 {"help", no_argument, nullptr, 'h'},
                                 {}};
  host::ServerOptions options;
  options.port = 5901;
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    if (found == 'p') {
      options.port = std::atoi(optarg);
    } else if (found == 'd') {
      options.dataFile = optarg;
    } else {
      std::fputs(help, found == 'h' ? stdout : stderr);
      return found == 'h' ? EXIT_SUCCESS : 2;
    }
  }
  if (const char* salt = std::getenv("GAME_SERVER_SALT")) options.salt = salt;

  // The signals that end the program wait for it here, not on one of the server's threads.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  const host::GameServer server(options);
  if (server.port() == 0) {
    std::fprintf(stderr, "port %d is not free\n", options.port);
    return EXIT_FAILURE;
  }
  std::printf("listening on port %d\n", server.port());
  std::fflush(stdout);
  int signal = 0;
  sigwait(&ends, &signal);
  return EXIT_SUCCESS;
}
