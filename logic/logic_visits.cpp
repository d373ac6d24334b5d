/*
 * Shows friends' trees from what is already in memory where it can, and sends the requests for
 * trees, the message board and the records of grabbed fruit. The requests return nothing here;
 * later calls read what the replies have left in Logic.
 */
#include "logic/logic.h"
#include "logic/visited_tree.h"
#include "net/requests/tree_requests.h"

namespace {

template <class TreeRequest>
void sendAbout(const std::string& playerId) {
  TreeRequest request;
  request.optid = playerId;
  request.send(false);
}

}  // namespace

// --- Friends' trees ---

int Logic::getZfInfo(const std::string& id) {
  // 1 means that the tree has to be asked for and nothing was set. Past this test the id needs an
  // entry, as at() throws without one.
  if (hyZfInfo.ifCanUpdate(id)) return 1;
  const HyFruitInfo& tree = hyZfInfo.infos.at(id);
  setVisitedSkins(*this, tree.skin);
  setVisitedFruit(*this, tree.fruit);
  return 0;
}

void Logic::nt_fruitgrab(const std::string& id) { sendAbout<FruitGrabReq>(id); }
void Logic::nt_friends_treetime() { sendAbout<TreeTimeReq>(player.getId()); }

bool Logic::nt_friends_treetime_if() {
  if (!treeTime.entries.empty()) return false;
  nt_friends_treetime();
  return true;
}

// --- The message board, and who grabbed fruit ---

void Logic::nt_lybget(int type, const std::string& id, int page, bool showWaiting) {
  LybGetReq request;
  request.optid = id;
  request.type = type;
  request.page = page;
  request.send(showWaiting);
}

void Logic::nt_lybsend(int type, const std::string& id, const std::string& text, int priv) {
  LybSendReq request;
  request.type = type;
  request.optid = id;
  request.text = text;
  request.priv = priv;
  request.send(false);
}

void Logic::nt_grabrecord(const std::string& id, int page) {
  GrabRecordReq request;
  request.optid = id;
  request.page = page;
  request.send(false);
}

void Logic::nt_grabrank(const std::string& id) { sendAbout<GrabRankReq>(id); }

// Only the front entry is compared, so the pages have to be newest first. 1 is the board, 2 the
// grab record; with news in both, the board wins.
int Logic::haveNewMessage() const {
  const auto hasNews = [this](const auto& page) {
    return !page.entries.empty() && page.entries.front().time > player.getLybTime();
  };
  return hasNews(lybGet) ? 1 : hasNews(grabRecord) ? 2 : 0;
}
