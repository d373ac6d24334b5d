// The mail box's letters from other players, and their answers.
#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/mail/msg_scene.h"
#include "engine/widgets/list_view.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

struct LetterKind {
  int type;
  const char* cell;
  bool canBeRefused;
  bool showsCurrentName;    // of a friend, in place of the one in the letter
  const char* acceptedOne;  // keys of the tips that name one sender, or the first two; null for none
  const char* acceptedMore;
};
// By page
constexpr LetterKind kLetters[] = {
    {Msg::friendRequest, "ui/msghycell", true, false, "msg_hy1", "msg_hy2"},
    {Msg::livesAsked, "ui/msgtlcell", true, true, nullptr, nullptr},
    {Msg::livesGiven, "ui/msgtlrspcell", false, false, nullptr, nullptr},
    {Msg::treeHelpAsked, "ui/msgtreeup", true, true, "msg_treeup1", "msg_treeup2"},
};

// A life in another state than 0 was taken already.
bool awaitsAnswer(const Msg& message, const LetterKind& kind) {
  return message.getType() == kind.type && message.handled == Msg::pending &&
         (kind.type != Msg::livesGiven || message.getState() == 0);
}

void showSender(const Ui& cell, const Msg& message, const LetterKind& kind) {
  constexpr int kNameLength = 5, kHeadSize = 80;
  const std::string id = message.getOptid();
  const PlayerInfo* known = logic().getHyById(id);
  if (known && kind.showsCurrentName) {
    EvtLayer::setTxtName(cell.text("name"), known->getName(), id, kNameLength);
  } else {
    EvtLayer::setTxtName(cell.text("name"), message.getName(), "", kNameLength);
  }
  EvtLayer::showHead(cell.image("head"), id, genIdHash(id), kHeadSize);
}

void tellAccepted(const LetterKind& kind, const std::vector<std::string>& senders) {
  if (!kind.acceptedOne || senders.empty()) return;
  EvtLayer::showtip2(senders.size() == 1
                         ? engine::fillText(EvtLayer::getzhstr(kind.acceptedOne), {senders[0]})
                         : engine::fillText(EvtLayer::getzhstr(kind.acceptedMore), {senders[0], senders[1]}));
}

// The key of the tip when one of the two has no room for another friend, else null.
const char* friendLimitTip(int result) {
  return result == 2 ? "hy_limittip" : result == 3 ? "hy_limittip2" : nullptr;
}

}  // namespace

void MsgScene::listLetters() {
  for (const Page page : {friendRequests, livesAsked, livesGiven, treeHelp}) {
    const LetterKind& kind = kLetters[page];
    const engine::Widget* model = nullptr;
    for (const engine::Held<Msg>& message : logic().msgList.messages) {
      if (!awaitsAnswer(*message, kind)) continue;
      if (!model) model = loadByccs(kind.cell);
      if (!model) break;
      const Ui cell(model->clone());
      cell.root()->setName(message->getMsgid());
      showSender(cell, *message, kind);
      cell.onClick("pass", [this, page, message] { answer(page, *message, Msg::accept); });
      if (kind.canBeRefused)
        cell.onClick("Button", [this, page, message] { answer(page, *message, Msg::refuse); });
      lists_[page]->append(cell.root());
    }
  }
}

// --- One letter

void MsgScene::answer(Page page, const Msg& message, int answer) {
  const std::string id = message.getMsgid(), sender = message.getName();
  logic().nt_handlemsg(id, answer, whileOpen([=, this](int) { onAnswered(page, id, sender, answer); }));
}

void MsgScene::onAnswered(Page page, const std::string& messageId, const std::string& sender, int answer) {
  const bool accepts = answer == Msg::accept;
  const char* limitTip = friendLimitTip(logic().msgHandle.result);
  if (page == friendRequests && accepts && limitTip) return showtip(limitTip);

  if (!closeCell(lists_[page]->rowByName(messageId))) return;
  listReSet(page);
  if (accepts) tellAccepted(kLetters[page], {sender});
  if (page == livesGiven) {
    get_anim(Item::smallEnergyDrink, 1, windowCentre(), FlightTo::bag);
    audio_enegy(1);
  }
}

// --- A whole page

void MsgScene::passall() { doall(Msg::accept, page_); }
void MsgScene::refuseall() { doall(Msg::refuse, page_); }

void MsgScene::doall(int answer, Page page) {
  if (isSystem(page)) return;
  const LetterKind& kind = kLetters[page];
  if (answer == Msg::refuse && !kind.canBeRefused) return;
  Logic::Ids ids;
  for (const engine::Held<Msg>& message : logic().msgList.messages)
    if (awaitsAnswer(*message, kind)) ids.push_back(message->getMsgid());
  answeredTogether_.insert(answeredTogether_.end(), ids.begin(), ids.end());
  logic().nt_handlemultymsg(ids, kind.type, answer, 0);
}

// The page that was answered need not be the one that shows by now.
void MsgScene::onAllAnswered() {
  for (const Page page : {friendRequests, livesAsked, livesGiven, treeHelp}) {
    int closed = 0;
    std::vector<std::string> accepted;
    for (const auto& cell : lists_[page]->rows()) {
      const Msg* message = logic().getMsgById(cell->name());
      if (!message || message->handled == Msg::pending || !closeCell(cell.get())) continue;
      ++closed;
      // A request that met the limit of friends counts as accepted too, but has made no friend.
      if (message->handled == Msg::accepted && std::ranges::count(answeredTogether_, cell->name()) > 0)
        accepted.push_back(message->getName());
    }
    if (closed == 0) continue;
    tellAccepted(kLetters[page], accepted);
    if (page == livesGiven && !accepted.empty()) CommonRewardLayer::create(Item::smallEnergyDrink, closed);
    listReSet(page);
  }
}
