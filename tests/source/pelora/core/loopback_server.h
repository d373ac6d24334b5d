/*
 * Runs an httplib server on its own thread and a free port, so tests can talk to it over a real
 * connection. Routes are set before start(), the address is valid after it, and the destructor
 * stops the server and joins the thread.
 */
#pragma once

#include <httplib.h>

#include <string>
#include <thread>

// A real HTTP server on this machine. Set its answers on `server`, then start it.
template <class Server = httplib::Server>
class LoopbackServer {
 public:
  template <class... Arguments>
  explicit LoopbackServer(Arguments... arguments) : server(arguments...) {}
  ~LoopbackServer() {
    server.stop();
    if (thread_.joinable()) thread_.join();
  }

  void start() {
    // Binding here, before the thread starts, makes the port known when start() returns. Waiting
    // for is_running() ensures that a stop() soon afterwards meets a running server.
    port_ = server.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  int port() const { return port_; }
  std::string address() const { return "127.0.0.1:" + std::to_string(port_); }
  std::string url(const std::string& path) const { return "http://" + address() + path; }

  Server server;

 private:
  int port_ = 0;
  std::thread thread_;
};
