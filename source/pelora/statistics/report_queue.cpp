#include "source/pelora/statistics/report_queue.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/files/file_source.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/thread_pool.h"

namespace pelora {
namespace {

using boost::property_tree::ptree;

constexpr const char* tag = statisticsLogTag;
constexpr size_t eventsWorthAPost = 5;
constexpr size_t longestText = 102'400;
constexpr int64_t oldestFileMillis = 90'000'000;  // 25 hours

std::string trimmed(const std::string& text) {
  constexpr const char* blanks = " \r\n";
  const size_t first = text.find_first_not_of(blanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

// The list of a report, which gets an empty one if it has none.
ptree& eventsOf(ptree& report) {
  const auto events = report.get_child_optional("events");
  return events ? *events : report.put_child("events", {});
}

bool hasNoEvents(const std::string& text) {
  try {
    const ptree report = stringToPtree(text);
    const auto events = report.get_child_optional("events");
    return events && events->empty() && events->data().empty();
  } catch (const boost::property_tree::ptree_error&) {
    return false;
  }
}

// A report that can't be written stays in memory.
void save(const ptree& report, const std::string& path) {
  if (!path.empty()) engine::writeFile(path, ptreeToString(report));
}

void remove(const std::string& path) {
  if (!path.empty()) engine::removeFile(path);
}

void finish(const ReportQueue::Done& done, bool result) {
  if (done) done(result);
}

bool isOffline() { return SysConfig::getInstance()->getNetState() == 0; }

}  // namespace

void ReportQueue::setUserLabel(const std::string& label) {
  const std::lock_guard lock(m_mutex);
  m_userLabel = label;
  for (Report* report : {&m_report, &m_pendingReport}) report->put("userLabel", label);
}

void ReportQueue::setNewUser(bool isNew) {
  const std::lock_guard lock(m_mutex);
  m_isNewUser = isNew;
  for (Report* report : {&m_report, &m_pendingReport}) report->put("isNewUser", isNew ? "1" : "0");
}

void ReportQueue::initHeader() {
  SysConfig& device = *SysConfig::getInstance();
  const std::pair<const char*, std::string> header[] = {
      {"appid", device.getAppId()},
      {"pid", device.getPrjId()},
      {"ver", device.getAppVersion()},
      {"lsn", device.getLsn()},
      {"channel", device.getChannel()},
      {"imei", device.getImei()},
      {"idfa", device.getIdfa()},
      {"oaid", device.getOaid()},
      {"android_id", device.getAndroidId()},
      {"buy_id", device.getBuyChannel()},
      {"buy_act", device.getBuyChannel2()},
      {"sub_channel", device.getSubChannel()},
      {"userLabel", m_userLabel},
  };
  for (Report* report : {&m_report, &m_pendingReport}) {
    for (const auto& [name, value] : header) report->put(name, value);
    if (report == &m_report) report->put("isNewUser", m_isNewUser ? "1" : "0");
    report->put_child("events", {});
  }
}

// Names this run's file, and deals with those of earlier runs.
void ReportQueue::reportPrevs() {
  FileUtils& files = *FileUtils::getInstance();
  const int64_t now = engine::wallMillis();
  const std::string cutoff = std::to_string(std::max<int64_t>(now - oldestFileMillis, 0));
  m_fileName = std::to_string(now) + ".tj";
  m_cacheDir = files.getWritablePath() + "zktj/";
  if (!files.isDirectoryExist(m_cacheDir)) files.createDirectory(m_cacheDir);

  for (const std::string& path : files.listFiles(m_cacheDir)) {
    if (files.getFileExtension(path) != ".tj") continue;
    // Compared as texts, so that a pending file ("temp…") is never too old.
    if (cutoff > path.substr(path.rfind('/') + 1)) {
      remove(path);
      logWithTag(tag, " reportPrevs  remove only!  name_24_cache");
      continue;
    }
    const std::string whole = files.getStringFromFile(path);
    if (whole.empty()) continue;
    const std::string text = trimmed(whole);
    if (text.size() > longestText || hasNoEvents(text)) {
      remove(path);
      logWithTag(tag, " reportPrevs file  =  %s   data = %s, event size is 0,  remove only!", path.c_str(),
                 text.c_str());
      continue;
    }
    logWithTag(tag, " reportPrevs file  =  %s   data = %s ", path.c_str(), text.c_str());
    postReport(getReportUrl(), text, [path](bool isAccepted) {
      if (isAccepted) remove(path);
    });
  }
}

void ReportQueue::addEvent(std::unordered_map<std::string, std::string> record) {
  const std::lock_guard lock(m_mutex);
  if (!std::exchange(m_started, true)) {
    initHeader();
    reportPrevs();
  }
  logWithTag(tag, " adStatusReport event_name  =  %s   ad_type = %s  adPositionName = %s",
             record["event_name"].c_str(), record["ad_type"].c_str(), record["ad_pos"].c_str());
  ptree event;
  for (const char* name : {"event_name", "ad_sid", "ad_pos", "ad_type", "open_type"})
    event.put(name, record[name]);
  for (const char* name : {"param", "sdk_param", "ecpm"}) {
    if (!record[name].empty()) event.put(name, record[name]);
  }
  event.put("timeStamp", std::to_string(engine::wallMillis()));

  if (m_posting) {
    append(m_pendingReport, event);
    save(m_pendingReport, pendingFile());
  } else {
    append(m_report, event);
    adReportTemp();
  }
}

void ReportQueue::append(Report& report, const Report& event) {
  eventsOf(report).push_back({"", event});
  if (!checkSubDate(report) && eventsOf(report).size() >= eventsWorthAPost) m_postDue = true;
}

// Moves the events of a full report to a file of their own, for the next run.
bool ReportQueue::checkSubDate(Report& report) {
  const auto events = report.get_child_optional("events");
  if (!events) return false;
  logWithTag(tag, " checkSubDate  events.size = %d   MAX_EVENT_NUMS = %d ", static_cast<int>(events->size()),
             static_cast<int>(MAX_EVENT_NUMS));
  if (events->size() < MAX_EVENT_NUMS) return false;
  // Named by the time, but never as a file that holds other events.
  std::string path;
  int64_t millis = engine::wallMillis();
  do {
    path = m_cacheDir + std::to_string(millis++) + ".tj";
  } while (path == runFile() || engine::holdsBytes(path));
  save(report, path);
  report.erase("events");
  return true;
}

void ReportQueue::pauseReport() {
  const std::lock_guard lock(m_mutex);
  m_postDue = true;
  adReportTemp();
}

// Gathers all events in the live report, saves it, and posts it if that is due.
void ReportQueue::adReportTemp() {
  if (m_posting) return;
  ptree& events = eventsOf(m_report);
  const auto pending = m_pendingReport.get_child_optional("events");
  if (pending) events.insert(events.end(), pending->begin(), pending->end());
  save(m_report, runFile());
  if (pending) {
    m_pendingReport.erase("events");
    remove(pendingFile());
  }
  logWithTag(tag, " adReportTemp eventArray  size =  %d  ", static_cast<int>(events.size()));
  if (!m_postDue || events.empty()) return;
  m_postDue = false;
  m_posting = true;
  postReport(getReportUrl(), ptreeToString(m_report), [this](bool isAccepted) { livePostEnded(isAccepted); });
}

void ReportQueue::livePostEnded(bool isAccepted) {
  const std::lock_guard lock(m_mutex);
  m_posting = false;
  if (isAccepted) {
    m_report.erase("events");
    remove(runFile());
    adReportTemp();
  } else if (checkSubDate(m_report)) {
    save(m_report, runFile());  // or the next run would find these events in two files
  }
}

void ReportQueue::postReport(const std::string& url, std::string data, const Done& done) {
  if (isOffline()) return finish(done, false);
  const std::lock_guard lock(m_mutex);
  // The count runs down with every skipped call: one after two failures, eight after three.
  if (m_failCount >= 2) {
    if (--m_failCount == 2) m_failCount = 0;
    return finish(done, false);
  }
  data = trimmed(data);
  if (data.size() > longestText) return finish(done, true);
  ThreadPool::getInstance()->addTask([this, url, data, done] { post(url, data, done); });
}

void ReportQueue::post(const std::string& url, const std::string& data, const Done& done) {
  const http::response response =
      http::post(url, data, http::options{.header = "content-type:application/octet-stream"});
  const bool isConnected = response.status == 200;
  if (isConnected) {
    logWithTag(tag, " postReport connect success   body = %s ,data.length = %d", response.body.c_str(),
               static_cast<int>(data.size()));
  } else {
    logWithTag(tag, " postReport  connect fail  url = %s   status = %d status_message = %s ", url.c_str(),
               response.status, response.statusMessage.c_str());
  }
  {
    const std::lock_guard lock(m_mutex);
    m_failCount = isConnected ? 0 : m_failCount == 2 ? 10 : m_failCount + 1;
  }
  if (!done) return;
  const bool isAccepted = isConnected && response.body.find(R"("errCode":"200")") != std::string::npos;
  done(isAccepted);
  if (isConnected)
    logWithTag(tag, "%s", isAccepted ? " postReport report success" : " postReport report fail ");
}

void ReportQueue::getReport(const std::string& url, const Done& done) {
  if (isOffline()) return finish(done, false);
  ThreadPool::getInstance()->addTask([url, done] {
    bool hasArrived = false;
    for (int tries = 0; tries < 5 && !hasArrived; ++tries) hasArrived = http::get(url).status == 200;
    finish(done, hasArrived);
  });
}

std::string ReportQueue::getReportUrl() {
  const std::string url = MMChnlManager::getInstance()->getMMChnl()->fields().apiResp;
  return url.empty() ? sdkSettings().statisticsServer + "/v4/pushads" : url;
}

std::string ReportQueue::runFile() const { return m_cacheDir + m_fileName; }
std::string ReportQueue::pendingFile() const { return m_started ? m_cacheDir + "temp" + m_fileName : ""; }

}  // namespace pelora
