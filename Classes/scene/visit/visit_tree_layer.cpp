/*
 * Shows the visited friend's tree with his friends' heads and seats, and passes the server's
 * answer to a grab on to the crown. It works from a copy of the host's record taken in init(), so
 * later changes to hyPlayer do not alter the stages shown. The friends list may arrive later than
 * the tree; addFriends() therefore runs from init() and again when the list is reported.
 */
#include "Classes/scene/visit/visit_tree_layer.h"

#include "Classes/scene/tree/tree_heads.h"
#include "Classes/scene/tree/tree_house.h"
#include "Classes/scene/tree/tree_hy_detail.h"
#include "Classes/scene/tree/tree_screens.h"
#include "Classes/scene/visit/visit_tree_crown.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

// Null while there is no list for him, so callers check before use.
const FriendsList* friendsOf(const PlayerInfo& owner) { return logic().getFriendsPlayer(owner.getId()); }

}  // namespace

bool VisitTreeLayer::init() {
  if (!EvtLayer::init()) return false;
  // owner() and starsOf() answer from this copy, so it is filled before the tree is built.
  hyInfo_ = logic().hyPlayer;
  initTrunk();
  initHouse();
  house_->showBoard(TreeHouse::Board::none);
  setCrown(VisitTreeCrown::create());
  initHeadSp("");
  addFriends();
  setTouchDefault(false);
  return true;
}

// The server tells only how far a friend has come. His highest level is the current stage, and passed too.
std::optional<int> VisitTreeLayer::starsOf(int stage) const {
  // With a top level of 5 and the current stage at 5, stages 1 to 5 give three stars and stage 6
  // gives none.
  return stage < hyInfo_.getToplv() || stage == currStage_ ? std::optional(3) : std::nullopt;
}

// The best three of his friends and himself, unless he is the very last.
void VisitTreeLayer::initTreehy() {
  const FriendsList* friends = friendsOf(hyInfo_);
  if (!friends) return;
  std::vector<std::string> ids = friends->starOrder;
  // He goes in front of the first friend who has no more stars than he has. With friends at 90, 60
  // and 30 and himself at 60, he comes second. Ids without a record are skipped in the search.
  const auto behindHim = std::ranges::find_if(ids, [&](const std::string& id) {
    return friends->has(id) && friends->get(id)->getStar() <= hyInfo_.getStar();
  });
  if (behindHim != ids.end()) ids.insert(behindHim, hyInfo_.getId());

  house_->seat(ids, [this](const std::string& id, int seat, engine::Vec2 point) {
    // The host is not looked up in his own list but in the player's, where he is a friend; the
    // others come from the host's list.
    const FriendsList* known = id == hyInfo_.getId() ? &logic().friends : friendsOf(hyInfo_);
    if (const PlayerInfo* record = known ? known->get(id) : nullptr)
      addToScene(TreeHyDetail::create(record, seat, point), 1000, 0);
  });
}

void VisitTreeLayer::addFriends() {
  const FriendsList* friends = friendsOf(hyInfo_);
  if (!friends || friends->playerMap.empty()) return;
  initTreehy();
  // The seats are filled again on each call, but the heads are added once. An empty list returns
  // earlier and does not use up the flag.
  if (std::exchange(friendHeadsBuilt_, true)) return;
  heads_->addFriends(*friends);
  updataHeadPos(true);
}

engine::Node* VisitTreeLayer::createBubble(const std::string& id) const {
  const FriendsList* friends = friendsOf(hyInfo_);
  if (!friends) return nullptr;
  // The host's bubble uses the shared record, since in this const method the copy would give only
  // a const pointer.
  PlayerInfo* record = id == hyInfo_.getId() ? &logic().hyPlayer : friends->get(id);
  return record ? treeScreens::headDetail(id, record) : nullptr;
}

void VisitTreeLayer::initEvt() {
  listenTo({Command::grabFruit, Event::grabRefused, Command::friendsOfOther, Event::headDownloaded,
            Event::headTapped});
}

int VisitTreeLayer::evtListener(int event, int value, int param, const std::string& text) {
  // The fall starts before the success is announced, so listeners find the crown already falling.
  // In the refusal branch param carries the reason.
  if (event == Command::grabFruit && value == 0) {
    crown()->startFall();
    logic().dispatchEvent(Event::grabSucceeded, 0);
  } else if (event == Command::grabFruit || event == Event::grabRefused) {
    if (crown()->isFalling()) return 0;  // it answers a second tap, made while the first one's yes was late
    crown()->stopRotate();
    VisitTreeCrown::tellRefusal(param);
  } else if (event == Command::friendsOfOther) {
    addFriends();
  } else if (event == Event::headDownloaded) {
    onHeadDownloaded(text);
  } else if (event == Event::headTapped && SceneManager::getInstance()->getRunningSceneTag() == kSceneVisit) {
    heads_->showBubbles(param, [this](const std::string& id) { return createBubble(id); });
  }
  return 0;
}
