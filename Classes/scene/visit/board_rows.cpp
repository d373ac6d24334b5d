/*
 * Builds the rows for messages and grabs out of screen files, for the own board and a friend's
 * alike. Both kinds get their head, name and time from showWhoAndWhen(); a message row is then
 * also fitted to the length of its text. A visit is not made here but announced as an event.
 */
#include "Classes/scene/visit/board_rows.h"

#include "Classes/scene/common/evt_layer.h"
#include "engine/base/clock.h"
#include "logic/logic.h"

namespace {

// Looks among the player, the friends, and then the friends of hyPlayer. The result belongs to the
// logic and is null for a stranger.
const PlayerInfo* recordOf(const std::string& id) {
  if (id == logic().player.getId()) return &logic().player;
  if (const PlayerInfo* known = logic().friends.get(id)) return known;
  const FriendsList* theirs = logic().getFriendsPlayer(logic().hyPlayer.getId());
  return theirs ? theirs->get(id) : nullptr;
}

// The pattern must take year, month, day, hour and minute in this order.
void showWhoAndWhen(const Ui& row, const std::string& id, const std::string& name, uint64_t time,
                    const char* timePattern) {
  const engine::LocalTime at = engine::localTime(static_cast<int64_t>(time));
  row.setText("time", engine::fillText(timePattern, {at.year, at.month, at.day, at.hour, at.minute}));
  EvtLayer::showHead(row.image("h"), id, static_cast<unsigned>(genIdHash(id)), 80);
  EvtLayer::setTxtName(row.text("name"), name, id, 5);
}

// The bubble is as high as its text needs, and its author stays right above it.
void fitBubble(const Ui& row) {
  constexpr float kLowest = 84;
  engine::Node* bubble = row.find("duihuakuang");
  engine::Node* text = row.find("txt");
  // A text 60 high gives the lowest bubble, 84; one of 120 gives 130.
  const float height = std::max(text->size().height + 10, kLowest);
  engine::Node* author = row.find("bg");
  // Moves by the growth, so it has to read the bubble's old height before the next line changes
  // it: from 84 to 130 is 46 up.
  author->setY(author->y() + height - bubble->size().height);
  bubble->setSize({bubble->size().width, height});
  text->setY(height / 2 + 3);
}

}  // namespace

engine::Node* createMessageRow(const std::string& files, const LybItem& message) {
  const Ui row = Ui::load(files + (message.id == logic().player.getId() ? "_cell_2" : "_cell_1"));
  const PlayerInfo* author = recordOf(message.id);
  // An author without a record goes by the id.
  showWhoAndWhen(row, message.id, author ? author->getName() : message.id, message.time, "%d-%d-%d %d:%02d");
  row.setText("txt", message.info);
  // Comes after the text is set, because it measures it.
  fitBubble(row);
  return row.root();
}

engine::Node* createGrabRow(const std::string& files, const GrabRecordItem& grab, bool offersVisit) {
  const Ui row = Ui::load(files + "_cell_6");
  showWhoAndWhen(row, grab.id, grab.name, grab.time, "%d-%d-%d %02d:%02d");
  row.setText("txt", engine::fillText(EvtLayer::getzhstr("grab_fruit"), {grab.numb}));
  // With numb 3 and numdb 5 the picture shows and the label tells the difference, 2. When numdb is
  // not larger, the picture is hidden.
  row.show("Image_36", grab.numdb > grab.numb);
  row.setText("Label_37",
              engine::fillText(EvtLayer::getzhstr("grab_fruit_times"), {int64_t{grab.numdb} - grab.numb}));
  row.show("Button_35", offersVisit);
  // The id is copied, since the click may come after the grab record is gone.
  row.onClick("Button_35", [id = grab.id] { askForVisit(id); });
  return row.root();
}

void showEmptyHint(const Ui& board, EmptyList list) {
  board.show("ctzwly", list != EmptyList::none);
  board.show("lyjl", list == EmptyList::messages);
  board.show("zqjl", list == EmptyList::grabs);
}

void askForVisit(const std::string& friendId) {
  logic().dispatchEventDelay(Event::visitAsked, 0, 0, friendId);
}
