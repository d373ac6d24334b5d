// The mail box's posts and rewards. A reward is granted also when the box has closed before the server
// agreed.
#include <algorithm>

#include "Classes/scene/activity/cycle_reward.h"
#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/juice_event/last_event.h"
#include "Classes/scene/mail/msg_scene.h"
#include "engine/files/file_source.h"
#include "engine/widgets/list_view.h"
#include "framework/offers_helper.h"
#include "logic/grants.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"
#include "net/file_names.h"

namespace {

constexpr int kWaits = 0, kDone = 1;      // states of posts and rewards
constexpr int kToScreen = 1, kToWeb = 2;  // types of posts

// Source 3 with level 2 gives 302. Two rewards keep different tags only as long as levels stay
// below 100.
int tagOf(int source, int level) { return source * 100 + level; }

ItemList owedItems(int source, int level) {
  ItemList items;
  for (const auto& [id, count] : logic().getRewardByIdLevel(source, level)) items.push_back({id, count});
  return items;
}

// An event that has ended while the box is open takes along what it owed.
bool isStillOwed(int source, int level) {
  return std::ranges::any_of(logic().xtRewards, [source, level](const XtReward& owed) {
    return owed.getId() == source && owed.getLevel() == level;
  });
}

// The events' own screens offer these rewards too, and mark only their own records.
bool wasTakenElsewhere(int source, int level) {
  // The activity has a record for each level. The juice event has one for the rank, and for the
  // rest an empty reward list counts as taken. Rewards of other sources are never reported as
  // taken here.
  if (OwedBy(source) == OwedBy::activity) return logic().actionData.rewardIfGet(level);
  if (OwedBy(source) != OwedBy::juiceEvent) return false;
  return level == kOwedForRank ? logic().activityMedal.info.getRewardLiqu() != 0
                               : logic().getActivityRewardByLevel(kOwedForJuice).empty();
}

// Fills the room that the view has. Its own picture stays while the file is not there.
void showDownloaded(engine::Image& view, const std::string& fileName) {
  const std::string path = engine::files().writableFolder() + fileName;
  // Measured before the load, because size() is read again afterwards for the picture's own size:
  // a room of 200 by 100 and a picture of 400 by 400 give the scales 0.5 and 0.25.
  const engine::Size room = view.size();
  if (!isPlainFileName(fileName) || !engine::files().exists(path) || !view.load(path)) return;
  view.setScale(room.width / view.size().width, room.height / view.size().height);
}

Ui rewardCell(const engine::Widget& model, const std::string& title, const std::string& words,
              const ItemList& items) {
  constexpr size_t kSlots = 5;
  const Ui cell(model.clone());
  cell.setText("Label_2", title);
  cell.setText("Label_2_0", words);
  for (size_t i = 0; i < kSlots; ++i) {
    const Ui slot = cell.part(engine::fillText("btn_t%d", {i + 1}));
    // The index is tested first, so slots past the end of the list are hidden without reading it.
    // A slot whose icon cannot be shown is hidden too, and items after the fifth have no slot.
    const bool isFilled = i < items.size() && reward::showIcon(*slot.image("img_wp"), items[i].id);
    slot.root()->setVisible(isFilled);
    if (isFilled) slot.setText("txt", engine::fillText("/%d", {items[i].count}));
  }
  return cell;
}

// Texts go by the level alone. Those of the first two serve the juice event and the activity alike, and
// all later cycles share the third.
std::string textOfLevel(const char* keyPattern, int level) {
  // Level 0 reads the text of level 1, and level 5 that of level 3.
  return EvtLayer::getzhstr(engine::fillText(keyPattern, {std::clamp(level, 1, 3)}));
}

}  // namespace

// Only appends to the two lists, so they have to be empty beforehand or cells show twice. The
// events' rewards come before those of the posts. Without either of the cell layouts nothing is
// listed.
void MsgScene::listSystemMail() {
  const engine::Widget* rewardModel = loadByccs("ui/msghdjlcell");
  const engine::Widget* postModel = loadByccs("ui/msgxtggcell");
  if (!rewardModel || !postModel) return;

  for (const XtReward& owed : logic().xtRewards) {
    const int source = owed.getId(), level = owed.getLevel();
    if (owed.getState() != kWaits || wasTakenElsewhere(source, level)) continue;
    const Ui cell = rewardCell(*rewardModel, textOfLevel("msg_name%d", level),
                               engine::fillText(textOfLevel("msg_infor%d", level), {owed.value}),
                               owedItems(source, level));
    cell.root()->setTag(tagOf(source, level));
    if (OwedBy(source) == OwedBy::juiceEvent) cell.setPicture("Image_76", "ui/xx/hdtb.png");
    if (OwedBy(source) == OwedBy::activity) cell.setPicture("Image_76", "ui/xx/bfsgjtb.png");
    // Takes the two numbers and not the entry itself, since xtRewards can change while the cell is
    // on the screen.
    cell.onClick("pass_0", [this, source, level] { getXtReward(source, level); });
    lists_[rewards]->append(cell.root());
  }

  for (const auto& post : logic().xtPost.infos) {
    if (post->gettType() != kToScreen && post->gettType() != kToWeb) continue;
    const Ui cell(postModel->clone());
    cell.root()->setTag(post->getId());
    showDownloaded(*cell.image("urlimage"), post->getUrlName());
    cell.onClick("urlimage", [this, post] {
      if (post->gettType() == kToWeb) return OffersHelper::openDialogWeb(post->getToUrl());
      // Most dialogs of the router bear the tag of this one, and would not open beside it.
      const engine::Held<MsgScene> alive = this;
      const int ownTag = tag();
      setTag(kNoTag);
      jumpToScene(post->getToUrl());
      // The hold above keeps the box in being up to this line, even when the jump takes it off the
      // stage.
      setTag(ownTag);
    });
    lists_[posts]->append(cell.root());
  }

  for (const auto& post : logic().xtPost.rewards) {
    if (post->getState() != kWaits) continue;
    const Ui cell = rewardCell(*rewardModel, post->getTitle(), post->getComMent(),
                               pairItems(post->rewardIds, post->rewardCounts));
    // These ids are strings, so the cell is marked by name; the events' rewards in the same list
    // go by tag.
    cell.root()->setName(post->getId());
    showDownloaded(*cell.image("Image_76"), post->getUrlName());
    cell.onClick("pass_0", [this, id = post->getId()] { getXtReward(id); });
    lists_[rewards]->append(cell.root());
  }
}

void MsgScene::markPostsRead() {
  for (const auto& post : logic().xtPost.infos) {
    post->setState(kDone);
    logic().setxtpostread(post->getUrlName());
  }
  logic().savefunctime();
}

void MsgScene::getXtReward(int source, int level) {
  // Only the work on the cell depends on the open box. The cell is looked up by its tag when the
  // answer comes, so no pointer to it is kept that a refilled list would leave dangling.
  const auto close = whileOpen([this, tag = tagOf(source, level)] {
    if (closeCell(lists_[rewards]->rowByTag(tag))) listReSet(rewards);
  });
  // Does not use the box itself, so the reward is marked as done even when the box has gone.
  const auto onTaken = [source, level, close] {
    logic().changeXtRewardState(source, level, kDone);
    close();
  };
  logic().setActivitySumbit(SubmitState::waiting);
  // Nothing is claimed or granted here: the entry is marked and its cell closed, as if it had just
  // been taken.
  if (!isStillOwed(source, level) || wasTakenElsewhere(source, level)) return onTaken();

  if (OwedBy(source) == OwedBy::activity) {
    cycle_reward::claim(level, owedItems(source, level), cycle_reward::mode(), onTaken);
  } else if (OwedBy(source) == OwedBy::juiceEvent) {
    // Read before the claim, so that what is shown afterwards is the same list that was claimed,
    // whatever Logic says by then.
    const ItemList goods = owedItems(source, level);
    claimLastEvent(level, goods, [goods, close] {
      showItems(goods);
      close();
    });
  }
}

void MsgScene::getXtReward(const std::string& postId) {
  const auto post = logic().xtPost.getRewardById(postId);
  // An unknown id, or a reward that is done already, ends here without a request.
  if (!post || post->getState() != kWaits) return;
  const ItemList goods = pairItems(post->rewardIds, post->rewardCounts);
  // Both steps take copies of the id and the goods and nothing of the box, so they still work
  // after it has closed.
  confirmChange(
      {.kind = Claim::systemMail, .id = postId, .goods = goods},
      [postId](claims::Done done) { logic().nt_XtRewardGet(postId, std::move(done)); },
      [goods] { showItems(goods); });
}
