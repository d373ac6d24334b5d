#pragma once

#include <vector>

#include "Classes/scene/common/evt_layer.h"

// Who scored best in one level, at the foot of the dialog before or after it. Among friends it is a strip of
// cells, with the player's own pinned to the edge while it is out of sight; in the nation, a podium over a
// list. Where the scores come from is the business of a subclass. It redraws when the server's list arrives.
class LevelRankBoard : public EvtLayer {
 public:
  enum class BoardType { normal = 0, sideLine = 1 };  // the look of its cells
  static constexpr int kFriends = 0, kNation = 1;     // the kinds of board, as Logic counts them
  static constexpr int kNoScore = -1;

  // The score is one that the player has just made; a better one than his best goes into the cached ranking.
  using EvtLayer::init;
  bool init(int level, int score, int rankKind, BoardType type);
  void initEvt() override;

  // Whether the national board is raised, which its arrow shows. Only a tap on the arrow calls back.
  int countryFlag() const { return countryFlag_; }
  void setCountryFlag(int flag);
  std::function<void(int flag)> slideCallback;

 protected:
  struct Entry {
    std::string id;
    std::string name;
    int score = 0;
    int star = 0;
  };
  using Entries = std::vector<Entry>;

  // Both merge the new score, and give the best first. Empty while there is nothing to show.
  virtual Entries friendsEntries() = 0;
  virtual Entries nationalEntries() = 0;
  // The place shown for a player who is the last of so many; the server may know of more before him.
  virtual int ownPlaceAsLastOf(int count) = 0;
  virtual int arrivalEvent() const = 0;
  virtual int invitationZ() const = 0;  // on the running scene

  static void sortByScore(Entries& entries);

  int level_ = 0;
  int score_ = kNoScore;
  int rankKind_ = kFriends;
  bool isChanged_ = false;  // the cached ranking should be saved

 private:
  void updataUI();
  void showFriends();
  void showNobody();
  void pinOwnCell();
  void showNation();
  void addNationalRow(const Entry& entry, int place);
  engine::Node* makeCell(const Entry& entry, int place, int shownPlace) const;
  void invite();

  Ui ui_;
  engine::ListView* list_ = nullptr;
  engine::Node* leftPin_ = nullptr;  // these show the own cell while it is out of the strip's view
  engine::Node* rightPin_ = nullptr;
  engine::Widget* cellTemplate_ = nullptr;
  engine::Widget* ownRowTemplate_ = nullptr;
  engine::Widget* otherRowTemplate_ = nullptr;
  int ownIndex_ = -1;  // in the strip
  int countryFlag_ = 0;
};
