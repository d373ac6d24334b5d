#include "host/server/loopback.h"

#include <httplib.h>

namespace host {

Loopback::Loopback(httplib::Server& server, int port) : server_(server) {
  constexpr const char* kThisMachine = "127.0.0.1";
  constexpr int kLastPort = 65535;
  constexpr size_t kThreads = 8;
  server.new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
  // The library's own options would let a second server take half of the requests.
  server.set_socket_options([](socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  server.set_keep_alive_max_count(1);  // else stopping waits for idle connections
  if (port == 0)
    port_ = std::max(server.bind_to_any_port(kThisMachine), 0);
  else if (port > 0 && port <= kLastPort && server.bind_to_port(kThisMachine, port))
    port_ = port;
  if (port_ == 0) return;
  thread_ = std::thread([&server] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();  // before that, stop() would do nothing
}

Loopback::~Loopback() {
  server_.stop();
  if (thread_.joinable()) thread_.join();
}

}  // namespace host
