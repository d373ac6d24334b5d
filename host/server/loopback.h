#pragma once

#include <thread>

namespace httplib {
class Server;
}

namespace host {

// Lets an HTTP server whose routes are set listen on this machine only, on threads of its own, from
// construction to destruction. Destruction waits for the requests that are being answered. The routes get
// only short paths, and plain bodies of at most a megabyte.
class Loopback {
 public:
  Loopback(httplib::Server& server, int port);  // 0: any free one
  ~Loopback();
  Loopback(const Loopback&) = delete;
  Loopback& operator=(const Loopback&) = delete;

  int port() const { return port_; }  // 0 when the port is taken, or is none

 private:
  httplib::Server& server_;
  int port_ = 0;
  std::thread thread_;
};

}  // namespace host
