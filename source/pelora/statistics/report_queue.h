#pragma once

#include <boost/property_tree/ptree.hpp>
#include <functional>
#include <mutex>
#include <string>
#include <unordered_map>

namespace pelora {

inline constexpr const char* statisticsLogTag = "ZKTJ";

// Collects ad events in a report, keeps it on disk while it grows, and posts it once it has five
// or the game is left. What stays behind in the folder "zktj/" is posted by the next run that has an
// event. Any thread; it must outlive its posts.
class ReportQueue {
 public:
  // Gets whether the report is done with. It runs on the pool, or inside the call when that ends
  // without a request. May be empty.
  using Done = std::function<void(bool)>;

  static constexpr size_t MAX_EVENT_NUMS = 60;  // so many go to a file of their own

  void setUserLabel(const std::string& label);
  void setNewUser(bool isNew);

  void addEvent(std::unordered_map<std::string, std::string> record);
  void pauseReport();

  // After failed connections some calls are skipped. A text that is too long counts as delivered.
  void postReport(const std::string& url, std::string data, const Done& done);
  static void getReport(const std::string& url, const Done& done);  // up to five tries
  static std::string getReportUrl();

 private:
  using Report = boost::property_tree::ptree;

  void initHeader();
  void reportPrevs();
  void append(Report& report, const Report& event);
  bool checkSubDate(Report& report);
  void adReportTemp();
  void livePostEnded(bool isAccepted);
  void post(const std::string& url, const std::string& data, const Done& done);
  std::string runFile() const;
  std::string pendingFile() const;

  // Guards all. Recursive, since a post that makes no request ends inside its caller.
  std::recursive_mutex m_mutex;
  Report m_report;
  Report m_pendingReport;  // takes the events while the live one is being posted
  bool m_posting = false;
  std::string m_fileName;  // of this run; both are empty before its first event
  std::string m_cacheDir;
  std::string m_userLabel = "all";
  bool m_isNewUser = true;
  bool m_started = false;
  bool m_postDue = false;
  int m_failCount = 0;
};

}  // namespace pelora
