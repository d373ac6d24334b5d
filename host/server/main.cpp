/*
 * Reads the options, starts the game server and sleeps until SIGINT or SIGTERM arrives. Values are
 * laid over each other: those of optionsOfProgram() first, then the default ports, then the
 * command line, and last the salt from the environment. Wrong use ends the program with status 2
 * before there is a server, a failed start with EXIT_FAILURE.
 */
#include <getopt.h>
#include <signal.h>

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "host/server/program.h"

namespace {

constexpr const char* help = R"(The game server, for games on this machine.

  --port N          listen there (default: 5901; 0: on any free one)
  --english-port N  and there, for the English edition (default: 6501)
  --data FILE       keep the players in this database; without it they are gone at the end
  --operator FILE   take prizes, notices and posts from this file
  --no-neighbours   add no made-up players
  --help            show this

GAME_SERVER_SALT in the environment is what the games sign their requests with.
)";
constexpr int kWrongUse = 2;

// Help that was asked for goes to the standard output, complaints go to the standard error.
[[noreturn]] void end(int status, const std::string& text) {
  std::fputs(text.c_str(), status == EXIT_SUCCESS ? stdout : stderr);
  std::exit(status);
}

int readPort(std::string_view text) {
  // The narrow type sets the range: from_chars reports 65536 as too large, and takes no minus sign
  // for an unsigned number.
  uint16_t port = 0;
  const auto [last, error] = std::from_chars(text.data(), text.data() + text.size(), port);
  // Text behind the number is no error to from_chars, it just stops there. With "80x" it ends at
  // the x, so the second test refuses it.
  if (error != std::errc() || last != text.data() + text.size())
    end(kWrongUse, "a port is a number up to 65535\n");
  return port;
}

host::ServerOptions readOptions(int argc, char** argv) {
  // The empty entry at the end tells getopt_long where the table stops.
  static const option known[] = {{"port", required_argument, nullptr, 'p'},
                                 {"english-port", required_argument, nullptr, 'e'},
                                 {"data", required_argument, nullptr, 'd'},
                                 {"operator", required_argument, nullptr, 'o'},
                                 {"no-neighbours", no_argument, nullptr, 'n'},
                                 {"help", no_argument, nullptr, 'h'},
                                 {}};
  host::ServerOptions options = host::optionsOfProgram();
  options.port = 5901;
  options.englishPort = 6501;
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    switch (found) {
      case 'p':
        options.port = readPort(optarg);
        break;
      case 'e':
        options.englishPort = readPort(optarg);
        break;
      case 'd':
        options.dataFile = optarg;
        break;
      case 'o':
        options.operatorFile = optarg;
        break;
      case 'n':
        options.neighbours = false;
        break;
      // Also reached with '?', which getopt_long gives for an unknown option or a missing value.
      default:
        end(found == 'h' ? EXIT_SUCCESS : kWrongUse, help);
    }
  }
  // Words left over that belong to no option are wrong use too.
  if (optind < argc) end(kWrongUse, help);
  const char* salt = std::getenv("GAME_SERVER_SALT");
  if (!salt || !*salt) end(kWrongUse, "GAME_SERVER_SALT must be set, to the same text as for the games\n");
  options.salt = salt;
  return options;
}

}  // namespace

int main(int argc, char** argv) {
  const host::ServerOptions options = readOptions(argc, argv);

  // The signals that end the program wait for it here, not on one of the server's threads.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  // Must come before the server is built, since a new thread inherits the signal mask of the one
  // that starts it.
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  const host::GameServer server(options);
  // One port is enough to test: the server has either both or neither.
  if (server.port() == 0) {
    std::fprintf(stderr, "%s\n", server.problem().c_str());
    return EXIT_FAILURE;
  }
  std::printf("listening on port %d, and for the English edition on %d\n", server.port(),
              server.englishPort());
  // Into a pipe or file the line would otherwise stay in the buffer during the wait, unseen by
  // whoever started the program.
  std::fflush(stdout);
  int signal = 0;
  // Returning afterwards destroys the server, which waits for the requests in progress.
  sigwait(&ends, &signal);
  return EXIT_SUCCESS;
}
