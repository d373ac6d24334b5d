#pragma once

#include <functional>
#include <string>

#include "Classes/scene/common/base_dialog.h"

namespace engine {
class Skeleton;
}

// The task book: a page with the day's three tasks and, while one runs, a page with the timed task.
class GameTask : public BaseDialog {
 public:
  static GameTask* create() { return engine::createWith<GameTask>(); }
  bool init() override;
  void initEvt() override;

  void goPage(int kind, const std::string& target);  // to where a task of this TaskKind is done

 private:
  enum class Page { daily, timed };

  // --- game_task.cpp: the book
  engine::Skeleton* addSkeleton(const std::string& name, int z);
  engine::Widget* addTab(const char* name, float y, std::function<void()> chosen);
  Ui addPage(const char* file, const char* name);
  void showFirstPage();
  void showPage(Page page, const char* tabAnimation);
  void timeUpdate();
  void flushPage();

  // --- task_pages.cpp
  void dailyUI();
  void addDailyCell(int place);
  void timeLimitUI();
  void addTier(int tier);
  void showCountdown(int64_t seconds) const;
  void grant(int item, int count, engine::Vec2 from);

  engine::Node* book_ = nullptr;  // 640 x 1136, in the middle of the window
  engine::Skeleton* tabSpine_ = nullptr;
  engine::Widget* dailyTab_ = nullptr;
  engine::Widget* timeTab_ = nullptr;
  Ui daily_, timed_;
  bool timeOpen_ = false;
};
