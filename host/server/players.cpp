#include "host/server/players.h"

#include <cstdio>
#include <ctime>
#include <sstream>
#include <utility>

#include "engine/files/file_source.h"

namespace host {

std::string textIn(const json& object, const char* key) {
  const auto member = object.find(key);
  return member != object.end() && member->is_string() ? member->get<std::string>() : "";
}

int numberIn(const json& object, const char* key) {
  const auto member = object.find(key);
  return member != object.end() && member->is_number_integer() ? member->get<int>() : 0;
}

std::vector<std::string> split(const std::string& text, char between) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, between);)
    if (!part.empty()) parts.push_back(part);
  return parts;
}

constexpr int64_t kDay = 86400, kZone = 8 * 3600;
int64_t dayOf(int64_t seconds) { return (seconds + kZone) / kDay; }
int64_t startOfDay(int64_t day) { return day * kDay - kZone; }

Players::Players(std::string file) : file_(std::move(file)) {
  if (file_.empty()) return;
  const json read = json::parse(engine::readFile(file_).value_or("{}"), nullptr, false);
  if (read.is_object()) {
    all = read.get<std::map<std::string, json>>();
  } else if (engine::renameFile(file_, file_ + ".broken")) {
    std::fprintf(stderr, "%s can't be read; it is kept as %s.broken\n", file_.c_str(), file_.c_str());
  }
}

json* Players::find(const std::string& id) {
  const auto found = all.find(id);
  return found == all.end() ? nullptr : &found->second;
}

json* Players::findOwner(const std::string& wxid, const std::string& lsn) {
  for (auto& [id, player] : all)
    if (textIn(player["info"], "wxid") == wxid && (!wxid.empty() || textIn(player, "lsn") == lsn))
      return &player;
  return nullptr;
}

json& Players::add(const std::string& lsn, int64_t now) {
  constexpr size_t kFirstId = 10001;
  const std::string id = std::to_string(kFirstId + all.size());
  return all[id] = newPlayer(id, lsn, now);
}

json Players::newPlayer(const std::string& id, const std::string& lsn, int64_t now) {
  const std::time_t created = now + kZone;
  std::tm date{};
  gmtime_r(&created, &date);
  char day[] = "2019-03-05 10:20:30";
  std::strftime(day, sizeof day, "%Y-%m-%d %H:%M:%S", &date);
  const json info = {{"id", id},         {"wxid", ""},     {"wxhead", ""},   {"name", ""},
                     {"createDay", day}, {"toplv", 0},     {"star", 0},      {"treelv", 1},
                     {"treelength", 0},  {"treeage", 0},   {"treespeed", 0}, {"issign", 0},
                     {"gold", 0},        {"fruit", 0},     {"diamond", 0},   {"tools", ""},
                     {"starreward", 0},  {"loginTime", 0}, {"bindreward", 0}};
  return {{"lsn", lsn}, {"info", info}};
}

void Players::save() {
  if (file_.empty()) return;
  std::string text = json(all).dump(1);
  if (text == saved_) return;
  if (engine::writeFile(file_, text))
    saved_ = std::move(text);
  else
    std::fprintf(stderr, "can't write %s\n", file_.c_str());
}

}  // namespace host
