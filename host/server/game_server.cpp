/*
 * Runs one service behind two HTTP servers, one for each language, which share the service and the
 * offered files. A POST goes through serve(), which opens the body with the salt, has the service
 * answer and packs the reply; a GET goes to serveFile(). Whatever fails at the start ends up as
 * text in problem_ and leaves state_ empty, so the public methods look at state_ first.
 */
#include "host/server/game_server.h"

#include <httplib.h>

#include <map>
#include <mutex>
#include <utility>

#include "engine/files/file_source.h"
#include "host/server/loopback.h"
#include "host/server/service.h"
#include "host/server/wire.h"

namespace host {

namespace {

using httplib::Request;
using httplib::Response;

// The way in for one edition of the game.
struct Door {
  // Declared before listening, which refers to it: members are destroyed in reverse, so the
  // listening ends while the server still exists.
  httplib::Server server;
  std::optional<Loopback> listening;

  std::string filesAddress() const {
    return "http://127.0.0.1:" + std::to_string(listening->port()) + "/files";
  }
};

}  // namespace

struct GameServer::State {
  // The service gets the member and not the parameter, which has been moved from by then. The
  // address of the files can only be set after open(), as it contains the port that was really
  // bound.
  explicit State(ServerOptions given) : options(std::move(given)), service(options) {
    open(chinese, options.port, Language::chinese);
    open(english, options.englishPort, Language::english);
    service.setFilesAddress(chinese.filesAddress());
  }

  // Sets the routes first and listens last, because requests can come in as soon as the Loopback
  // exists. A throw for the second door also closes the first, since finished members are
  // destroyed.
  void open(Door& door, int port, Language language) {
    // The body is read here, since the library would take it for a form, of which it allows only 8 KB.
    door.server.Post("/[a-z]+",
                     [=, this](const Request&, Response& response, const httplib::ContentReader& read) {
                       std::string body;
                       const bool isWhole = read([&body](const char* data, size_t size) {
                         body.append(data, size);
                         return true;
                       });
                       if (isWhole) serve(body, language, response);
                     });
    // The pattern must fit the whole path and allows no slash and just one dot in the name:
    // my-tree.png fits, a/b.png doesn't. serveFile() relies on this when it appends the name to a
    // folder.
    door.server.Get(R"(/files/([\w-]+\.\w+))", [this](const Request& request, Response& response) {
      serveFile(request.matches[1], response);
    });
    if (door.listening.emplace(door.server, port).port() == 0)
      throw std::runtime_error("port " + std::to_string(port) + " is taken, or is no port");
  }

  void serve(const std::string& body, Language language, Response& response) {
    const std::optional<wire::Request> request = wire::openRequest(body, options.salt);
    if (!request) {
      response.status = 403;
      return;
    }
    // Nothing is answered until this is called, so an intercept can hold a request back, change
    // its reply or let it take effect and still return "", which becomes a 503.
    const auto answer = [&] {
      return wire::textOf(service.answer(request->envelope, request->body, language));
    };
    const std::string reply = options.intercept ? options.intercept(request->describe(), answer) : answer();
    if (reply.empty())
      response.status = 503;
    else
      response.set_content(wire::packReply(reply), "application/octet-stream");
  }

  void serveFile(const std::string& name, Response& response) {
    std::optional<std::string> bytes;
    // Other files of the folder, such as the operator's own data, are not read for a download.
    if (name.ends_with(".png") || name.ends_with(".jpg"))
      bytes = engine::readFile(engine::folderOf(options.operatorFile) + name);
    // Both servers' threads read the map while offerFile() may write to it. An offered file wins
    // over a picture of the same name on disk.
    const std::lock_guard lock(filesMutex);
    if (const auto offered = files.find(name); offered != files.end()) bytes = offered->second;
    if (bytes)
      response.set_content(*bytes, "application/octet-stream");
    else
      response.status = 404;
  }

  const ServerOptions options;
  Service service;
  std::mutex filesMutex;
  std::map<std::string, std::string> files;
  Door chinese, english;  // last, so that their threads end first
};

GameServer::GameServer(ServerOptions options) {
  // Catches what State's constructor throws as well, such as a port that is taken.
  try {
    if (options.salt.empty()) throw std::runtime_error("there is no salt, so anybody could sign a request");
    state_ = std::make_unique<State>(std::move(options));
  } catch (const std::exception& problem) {
    problem_ = problem.what();
  }
}

GameServer::~GameServer() = default;

int GameServer::port() const { return state_ ? state_->chinese.listening->port() : 0; }
int GameServer::englishPort() const { return state_ ? state_->english.listening->port() : 0; }
const std::string& GameServer::problem() const { return problem_; }

std::string GameServer::changeOperatorData(const std::string& changes) {
  if (!state_) return problem_;
  try {
    state_->service.changeOperatorData(changes);
    return "";
  } catch (const std::exception& problem) {
    return problem.what();
  }
}

std::string GameServer::offerFile(const std::string& name, std::string bytes) {
  if (!state_) return "";
  const std::lock_guard lock(state_->filesMutex);
  // A name that was offered before gets the new bytes. The address names the Chinese server's
  // port, but serves both editions, as both look into the same map.
  state_->files[name] = std::move(bytes);
  return state_->chinese.filesAddress() + '/' + name;
}

}  // namespace host
