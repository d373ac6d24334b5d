#pragma once

#include <string>
#include <vector>

#include "Classes/config/table.h"

// A task for a team.
class CfgTeamTaskInfo {
 public:
  FIELDS_OF(CfgTeamTaskInfo)
  FIELD(int, id, Id, column(0))
  FIELD(std::string, name, Name, column(1))
  FIELD(int, lv, Lv, column(2))  // of the tree, at which it opens
  FIELD(std::string, info, Info, column(3))
  FIELD(int, numb, Numb, column(4))
  FIELD(int, gold, Gold, column(5))
  FIELD(int, demand, Demand, column(6))  // shown as its diamonds
  FIELD(int, time, Time, column(7))      // seconds; the file has minutes
  FIELD(int, max, Max, unmapped)         // number of its last stage

  void init(const table::Cells& cells);
};

// A stage of such a task.
class CfgSubTeamTaskInfo {
 public:
  FIELDS_OF(CfgSubTeamTaskInfo)
  FIELD(int, id, Id, column(0))    // of the task
  FIELD(int, sid, Sid, column(1))  // of the stage in it, from 1
  FIELD(std::string, name, Name, column(4))
  FIELD(int, type, Type, column(2))  // 1: time, 2: energy, 3: a level
  // Seconds (the file has minutes), an amount, or the id of the level
  FIELD(int, goal, Goal, column(3))
  FIELD(std::string, info, Info, column(5))
  FIELD(int, rate, Rate, column(6))  // factor of what energy gives
  FIELD(std::string, img, Img, column(7))

  void init(const table::Cells& cells);
};

// The team tasks with their stages, and the settings of teams: config/TeamTaskConfig.csv,
// SubTeamTaskConfig.csv and ConfigTeam.csv.
class ConfigTeamTask : public CSingleton<ConfigTeamTask> {
 public:
  FIELDS_OF(ConfigTeamTask)
  FIELD(int, accvalue, Accvalue, column(0))  // points for a second
  // What is multiplied: energy (jing xue), and the result of a level by its kind
  FIELD(float, jxrate, Jxrate, column(1))
  FIELD(float, bossrate, Bossrate, column(2))
  FIELD(float, orderrate, Orderrate, column(3))
  FIELD(float, chestrate, Chestrate, column(4))
  FIELD(float, ntrate, Ntrate, column(5))        // mud (ni tu)
  FIELD(float, bgrate, Bgrate, column(6))        // ice candy (bing gun)
  FIELD(int, createcost, Createcost, column(7))  // gold
  FIELD(int, leaderadd, Leaderadd, column(8))
  // The most that counts at one time, by energy level: seconds (the file has minutes), and energy
  FIELD(int, cuttime1, Cuttime1, column(9))
  FIELD(int, cuttime2, Cuttime2, column(10))
  FIELD(int, cuttime3, Cuttime3, column(11))
  FIELD(int, jx1, Jx1, column(12))
  FIELD(int, jx2, Jx2, column(13))
  FIELD(int, jx3, Jx3, column(14))
  // What the team is told. Fill the placeholders with engine::fillText().
  VALUE(std::string, teamtext0, column(15))
  VALUE(std::string, bosstext, column(16))       // player, progress, points
  VALUE(std::string, ordertext, column(17))      // player, three times count and fruit, points
  VALUE(std::string, chesttext, column(18))      // player, progress, points
  VALUE(std::string, bgtext, column(19))         // player, progress, points
  VALUE(std::string, nttext, column(20))         // player, progress, points
  VALUE(std::string, timetext, column(21))       // player, points
  VALUE(std::string, jxtext, column(22))         // player, energy, points, points as a fraction
  VALUE(std::string, bossdonetext, column(23))   // player
  VALUE(std::string, orderdonetext, column(24))  // player, points
  VALUE(std::string, chestdonetext, column(25))  // player
  VALUE(std::string, bgdonetext, column(26))     // player
  VALUE(std::string, ntdonetext, column(27))     // player
  VALUE(std::string, teamtext1, column(28))

  bool loadData();
  const CfgTeamTaskInfo* getTeamTaskinfo(int id) const { return tasks.find(id); }
  // By the key of a stage: the task's id times 100, plus the stage's number.
  const CfgSubTeamTaskInfo* getSubTeamTaskinfo(int key) const { return stages.find(key); }
  // Those that are open at a level of the tree, and the others.
  std::vector<const CfgTeamTaskInfo*> getTeamTaskByLv(int level) const;
  std::vector<const CfgTeamTaskInfo*> getLockTeamTaskByLv(int level) const;

  table::Keyed<CfgTeamTaskInfo> tasks;
  table::Keyed<CfgSubTeamTaskInfo> stages;
};
