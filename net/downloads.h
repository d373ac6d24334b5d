#pragma once

#include <deque>
#include <string>

#include "engine/http/http_client.h"

// Fetches named files into a folder, one after the other. Names and addresses come from the server:
// one that does not name a file in the folder is refused. Whoever waits for a file hears of the end of
// its download by an event and must look whether it is there. Engine thread only.
class Downloads {
 public:
  // 0 when the file is there already, else 1 and it will be fetched.
  int send_if_noexits(const std::string& name, const std::string& url);
  void send(std::string name, std::string url);

  // All or nothing. 0 when written, -1 when the file can't be, -2 when there is no folder.
  int save(const std::string& name, const std::string& data);

 protected:
  Downloads(const char* title, std::string folder, bool isReady, engine::HttpLimits limits = {});
  virtual ~Downloads() = default;

  virtual bool isAllowed(const std::string& name) const;
  virtual void failed(const std::string& /*name*/) {}
  virtual void ended(const std::string& name) = 0;

  bool exists(const std::string& name) const;

  const char* const title_;  // for the log
  const std::string folder_;
  const bool isReady_;

 private:
  struct NetHeadSend {
    std::string name;
    std::string url;
  };

  void startFirst();
  void receive(const engine::HttpAnswer& answer);

  std::deque<NetHeadSend> queue_;  // the first one is on its way
  engine::HttpClient client_;
};

// Pictures and other files that the server names, into the writable folder. Event::fileDownloaded.
class NetFile : public Downloads {
 public:
  static NetFile* getInstanse();
  NetFile();

 protected:
  void ended(const std::string& name) override;
};

// Players' pictures, by the players' ids, into "heads/". Event::headDownloaded.
class NetHead : public Downloads {
 public:
  static NetHead* getInstanse();
  NetHead();

  // So that a newer picture can take its place. 1 when deleted, 0 when there is none, -1 on failure.
  int remove(const std::string& name);

 protected:
  bool isAllowed(const std::string& name) const override;
  void failed(const std::string& name) override { remove(name); }
  void ended(const std::string& name) override;
};
