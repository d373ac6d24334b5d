#pragma once

#include <map>
#include <memory>
#include <vector>

class AllLevelInfo;

namespace host {

// What the server needs of the game's tables. It has a copy of its own, since the game's belong to the
// engine thread. Times are seconds.
class Rules {
 public:
  using Numbers = std::vector<int>;
  using Lists = std::vector<Numbers>;

  Rules();  // throws std::runtime_error when the tables are not there

  struct Tree {
    int limit;  // the most fruit that it carries; with so much it is ripe
    int anHour;
    int friends;
  };
  const Tree& tree(int level) const;  // the nearest one that there is
  int rainTime = 0;
  int betweenClouds = 0;

  int starsFor(int level, int score) const;  // in the main line

  Numbers invitationLevels;  // that an invited friend must reach, one for each tier

  struct ShopPlace {
    struct Offer {
      int item;
      float diamonds;  // what it is worth
    };
    std::vector<Offer> offers;
    int count;
    int lowestRate, highestRate;  // fruit for a diamond
  };
  std::vector<ShopPlace> shop;

  struct TeamStage {
    enum Kind : int { time = 1, energy = 2, level = 3 } kind;
    int goal;
  };
  struct TeamTask {
    int treeLevel;
    int members;
    int gold, diamonds;
    int time;
    std::vector<TeamStage> stages;
  };
  std::map<int, TeamTask> teamTasks;
  Numbers goalsOf(const TeamStage& stage) const;  // one, but up to three for a level

  struct {
    int lives, forDiamonds, forFruit, forSharing, forVideos;
    Numbers diamondPrices;
    int fruitPrice;
    int lastRewardedRank;
  } juice{};

  struct {
    int rankMode, style, levelMode, reviveMode, toolMode, endRewardMode, reviveRewardType;
    Numbers levels;
    int freePlays, mostPlays;
    Numbers mostBought;  // plays for diamonds, for fruit and for videos
    Lists prices;        // likewise
    int revives, revivesADay;
    Numbers tools, toolsADay;
    int ranksShown;
    Lists rankBrackets, rankItems, rankCounts;
    Lists endBrackets, endItems, endCounts;
    Numbers endWeights;
  } activity{};

 private:
  void readShop();
  void readTeamTasks();
  void readEvents();

  const AllLevelInfo& levels() const;

  std::vector<Tree> trees_;
  // Read when first needed: the levels are many, and a level's goals take its map.
  mutable std::shared_ptr<const AllLevelInfo> levels_;
  mutable std::map<int, Numbers> levelGoals_;
};

}  // namespace host
