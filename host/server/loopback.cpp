#include "host/server/loopback.h"

#include <httplib.h>

namespace host {

namespace {

constexpr size_t kLongestRequest = 1 << 20;
constexpr size_t kLongestPath = 200;

// The status with which a request is turned away before its body is read; 0 for none. The library's limit
// holds only for a plain body of a known length.
int refusalOf(const httplib::Request& request) {
  if (request.path.size() > kLongestPath) return 414;
  if (request.method == "GET") return 0;
  if (request.method != "POST") return 405;
  if (request.has_header("Transfer-Encoding") || !request.has_header("Content-Length")) return 411;
  if (request.has_header("Content-Encoding") || request.is_multipart_form_data()) return 415;
  return 0;
}

void limitRequests(httplib::Server& server) {
  using Handled = httplib::Server::HandlerResponse;
  server.set_payload_max_length(kLongestRequest);
  server.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
    const int status = refusalOf(request);
    if (status != 0) response.status = status;
    return status != 0 ? Handled::Handled : Handled::Unhandled;
  });
}

}  // namespace

Loopback::Loopback(httplib::Server& server, int port) : server_(server) {
  constexpr const char* kThisMachine = "127.0.0.1";
  constexpr int kLastPort = 65535;
  constexpr size_t kThreads = 8;
  limitRequests(server);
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
