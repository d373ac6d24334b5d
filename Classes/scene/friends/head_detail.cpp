/*
 * Slides a small card about one player out from its left edge and offers a stranger a friend
 * request. init() lets whoIs() pick the record and decide who is a stranger, which sets the width,
 * and slideIn() has to run before any text is filled because it loads ui_. Whether a request was
 * sent is read from Logic, not kept here.
 */
#include "Classes/scene/friends/head_detail.h"

#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr float kWithButton = 264, kPlain = 204, kHeight = 84;
constexpr float kSlide = 0.2f;

struct Person {
  const PlayerInfo* record;
  bool isStranger;
};

// The order decides: a proposed player is a stranger even when a record was passed in, and that
// record serves only for an id that is neither proposed, nor a friend, nor the player. It may be
// null; init() then leaves name and stars alone.
Person whoIs(const std::string& id, const PlayerInfo* visited) {
  if (const PlayerInfo* proposed = logic().getAutoHyById(id)) return {proposed, true};
  if (const PlayerInfo* known = logic().getHyById(id)) return {known, false};
  if (id != logic().player.getId()) return {visited, true};
  return {&logic().player, false};
}

}  // namespace

bool HeadDetail::init(const std::string& id, const PlayerInfo* record) {
  if (!EvtLayer::init()) return false;
  headId_ = id;
  const Person person = whoIs(id, record);
  slideIn(person.isStranger ? kWithButton : kPlain);
  if (person.isStranger) {
    ui_.onClick("add", [this] { askToBeFriends(); });
    showAsked(logic().issendadd(id));
  }
  if (person.record) {
    const std::string& ownId = person.record->getId();  // empty before the first login
    setTxtName(ui_.text("name"), person.record->getName(), ownId.empty() ? getzhstr("ni") : ownId, 4);
    ui_.setText("starnum", person.record->getStar());
  }
  return true;
}

void HeadDetail::slideIn(float width) {
  setSize({width, kHeight});
  Panel* clip = Panel::create(size());
  clip->setAnchor({0, 0});
  clip->setClips(true);
  addChild(clip);

  ui_ = Ui::load("ui/dsjm_hyxx", clip);
  for (Node* sized : {ui_.root(), ui_.find("ground")}) sized->setSize(size());
  ui_.root()->setPosition(-width, 0);
  ui_.root()->run(moveTo(kSlide, {0, 0}));
}

void HeadDetail::dissmiss() {
  // The greater width serves both cards, since a shift of 264 also takes the one of 204 out of the
  // clip.
  ui_.root()->run(moveTo(kSlide, {-kWithButton, 0}));
  run(sequence({wait(kSlide), removeSelf()}));
}

void HeadDetail::askToBeFriends() {
  if (std::ssize(logic().friends.starOrder) >= logic().get_hy_limit(0)) return showtip("hy_limittip");
  if (logic().friends.has(headId_)) return showtip("addhy_exit");
  logic().setsendadd(headId_);
  logic().nt_addfriend(headId_);
  showAsked(true);
}

void HeadDetail::showAsked(bool isAsked) const {
  ui_.show("add", !isAsked);
  ui_.show("yfs", isAsked);  // yi fa song: sent
}
