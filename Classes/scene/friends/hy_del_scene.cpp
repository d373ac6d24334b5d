/*
 * Keeps a list of friends with tick boxes and sends the ticked ones off for deletion. Ticks are
 * stored as row positions in selectedRows_, from which makeRow() restores them whenever a row is
 * built again. deleteTicked() changes nothing on screen: the rows go when Command::deleteFriends
 * arrives and updateDeleteList() reads the order anew, which voids the positions and so drops all
 * ticks.
 */
#include "Classes/scene/friends/hy_del_scene.h"

#include "Classes/scene/friends/rank_row.h"
#include "engine/widgets/check_box.h"
#include "logic/logic.h"

bool HyDelScene::init() {
  if (!FriendTable::init()) return false;
  ui_.setText("txt_title", getzhstr("hy_delete_title"));
  for (const char* button : {"close", "btn_qxsc"}) {
    ui_.onClick(button, [this] {
      logic().dispatchEventDelay(Event::friendsDeleted, 0);
      closeLayer();
    });
  }
  ui_.onClick("btn_schy_0", [this] { deleteTicked(); });
  for (const char* ofList : {"btn_schy", "btn_tjgy", "btn_mftl"}) ui_.hide(ofList);
  updateDeleteList();
  reloadFromTop();
  return true;
}

void HyDelScene::initEvt() {
  onEvent(Command::deleteFriends, [this](int) { updateDeleteList(); });
}

Ui HyDelScene::makeRow(int position) {
  const Ui row = Ui::load("ui/hydelcell");
  const PlayerInfo* person = logic().getHyById(rowIds_[static_cast<size_t>(position)]);
  if (!person) return row;
  rank_row::showPlayer(row, person->getId(), person->getName(), "head", 98);
  row.setText("starnum", person->getStar());
  row.setText("logintime", logic().get_subtime_desc(static_cast<int>(person->getloginTime())));

  auto* tick = row.find<engine::CheckBox>("tick");
  tick->setVisible(person->getIsWxFd() != 1);  // the social platform decides on those
  tick->setTicked(selectedRows_.contains(position));
  tick->setChangeHandler([this, position](engine::CheckBox*, bool ticked) {
    if (ticked) {
      selectedRows_.insert(position);
    } else {
      selectedRows_.erase(position);
    }
  });
  return row;
}

void HyDelScene::deleteTicked() {
  Logic::Ids ids;
  // Runs from the highest position down: ticks on rows 2 and 5 send the friend of row 5 first.
  for (auto position = selectedRows_.rbegin(); position != selectedRows_.rend(); ++position)
    ids.push_back(rowIds_[static_cast<size_t>(*position)]);
  if (!ids.empty()) logic().nt_delfriend(ids);
}

// The upper end of the list keeps its place.
void HyDelScene::updateDeleteList() {
  // Has to be taken before the clear: two ticks give a lift of two row heights, and the call from
  // init() gives 0.
  const float removed = rank_row::kSize.height * static_cast<float>(selectedRows_.size());
  selectedRows_.clear();
  rowIds_ = logic().friends.loginOrder;
  reloadInPlace(removed);
  showCount(rowIds_.size());
  ui_.show("nobody", rowIds_.empty());
}
