/*
 * Works through a queue of files, one request at a time. send() starts the first entry, and
 * receive() saves what came, reports the end, drops the entry and starts the next. NetFile and
 * NetHead add the folder, the rule for names and the event to raise.
 */
#include "net/downloads.h"

#include <filesystem>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "logic/logic.h"
#include "net/file_names.h"

namespace {

// With an error code the check doesn't throw; a path that can't be examined counts as no folder.
bool isFolder(const std::string& path) {
  std::error_code error;
  return std::filesystem::is_directory(path, error);
}

}  // namespace

Downloads::Downloads(const char* title, std::string folder, bool isReady, engine::HttpLimits limits)
    : title_(title), folder_(std::move(folder)), isReady_(isReady), client_(limits) {}

bool Downloads::isAllowed(const std::string& name) const {
  return !name.empty() && name != "." && staysInFolder(name);
}

bool Downloads::exists(const std::string& name) const { return engine::holdsBytes(folder_ + name); }

int Downloads::send_if_noexits(const std::string& name, const std::string& url) {
  engine::log(engine::fillText("%s   --  send_if_noexits name = %s", {title_, name}));
  // A refused name is queued all the same, so that startFirst() reports its end to whoever waits.
  if (isAllowed(name) && exists(name)) return 0;
  send(name, url);
  return 1;
}

void Downloads::send(std::string name, std::string url) {
  queue_.push_back({std::move(name), std::move(url)});
  // With more entries than this one, a download is under way and receive() will get here.
  if (queue_.size() == 1) startFirst();
}

void Downloads::startFirst() {
  while (!queue_.empty()) {
    const auto& [name, url] = queue_.front();
    if (isAllowed(name)) {
      engine::log(engine::fillText("%s  --  filename = %s ", {title_, folder_ + name}));
      // The file may have come since it was queued, as when the same name was queued twice.
      if (!exists(name))
        return client_.get(url, "GET_IMAGE", [this](const auto& answer) { receive(answer); });
    } else {
      engine::log(engine::LogLevel::warning, title_, "refused name " + name);
      // The entry is still in the queue, so a send() from within ended() only adds to it and
      // starts nothing.
      ended(name);
    }
    queue_.pop_front();
  }
}

void Downloads::receive(const engine::HttpAnswer& answer) {
  const std::string& name = queue_.front().name;
  // The end is told after a failure too; failed() goes first, so NetHead has removed an old
  // picture by then.
  if (!answer.succeeded || answer.data.empty() || save(name, answer.data) != 0) failed(name);
  ended(name);
  // Only now, since name refers into this entry.
  queue_.pop_front();
  startFirst();
}

int Downloads::save(const std::string& name, const std::string& data) {
  if (!isReady_) return -2;
  if (engine::writeFile(folder_ + name, data)) return 0;
  engine::log(engine::fillText("%s::save error. %s", {title_, name}));
  return -1;
}

// --- NetFile ---

NetFile* NetFile::getInstanse() {
  // Never destroyed, so it can be used until the process ends.
  static NetFile& instance = *new NetFile;
  return &instance;
}

NetFile::NetFile()
    : Downloads("NetFile", engine::files().writableFolder(), isFolder(engine::files().writableFolder())) {}

void NetFile::ended(const std::string& name) { Logic::getInstance()->notify_file_ok(name); }

// --- NetHead ---

NetHead* NetHead::getInstanse() {
  static NetHead& instance = *new NetHead;
  return &instance;
}

// The pictures lie wherever the players' accounts do. A slow or endless one must not hold up all others.
NetHead::NetHead()
    : Downloads("NetHead", engine::files().writableFolder() + "heads/",
                engine::createFolder(engine::files().writableFolder() + "heads/"),
                {.bytes = 2 << 20, .seconds = 60}) {}

// Stricter than the base: the pictures lie side by side, without subfolders.
bool NetHead::isAllowed(const std::string& name) const { return isPlainFileName(name); }

int NetHead::remove(const std::string& name) {
  if (!isAllowed(name) || !exists(name)) return 0;
  return engine::removeFile(folder_ + name) ? 1 : -1;
}

void NetHead::ended(const std::string& name) { Logic::getInstance()->notify_head_ok(name); }
