/*
 * Builds the dialog that offers to share a win, from a table that gives each kind its layout,
 * statistics name and backdrop. Init turns down whatever may not be offered, loads the layout and
 * lets fill put in what the kind needs. For the two ranking kinds fill goes on to addRankCards,
 * which can still fail and with it the whole dialog. A tap on the share button leads to share,
 * which hands the work to Logic together with the callback that closes the layer.
 */
#include "Classes/scene/friends/share_layer.h"

#include "Classes/audio/audio.h"
#include "Classes/config/level_groups.h"
#include "Classes/scene/friends/rank_row.h"
#include "engine/base/post.h"
#include "engine/widgets/timeline.h"
#include "engine/widgets/ui_file.h"
#include "framework/names/share_kinds.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kDim = 178, kDark = 229;

struct Occasion {
  int kind;
  const char* file;
  const char* type;  // in the statistics
  int backdrop;
  const char* picture = nullptr;  // of "ui/fx_5". These occasions are offered also after their first share.
};
constexpr Occasion kOccasions[] = {
    {ShareKind::wonWithLastMove, "ui/fx_1", "zeromove", kDim},
    {ShareKind::wonHardLevel, "ui/fx_2", "hard", kDim},
    {ShareKind::fiveWinsInRow, "ui/fx_3", "continuouspass", kDark},
    {ShareKind::tenWinsInRow, "ui/fx_3", "continuouspass", kDark},
    {ShareKind::reachedTopFive, "ui/fx_4", "", kDim},
    {ShareKind::reachedFirstPlace, "ui/fx_4", "", kDim},
    {ShareKind::firstOrderLevel, "ui/fx_5", "order", kDark, "pic_goguan"},
    {ShareKind::firstMudLevel, "ui/fx_5", "mud", kDark, "pic_hema"},
    {ShareKind::firstIceLevel, "ui/fx_5", "ice", kDark, "pic_qie"},
    {ShareKind::firstChestnutLevel, "ui/fx_5", "chestnut", kDark, "pic_lizi"},
    {ShareKind::firstBossLevel, "ui/fx_5", "boss", kDark, "pic_xingxing"},
};

bool wasShared(int kind) {
  return QMUserDefault::getInstance()->getIntegerForKey(fillText("share_%d", {kind})) != 0;
}

// The mud occasion also serves for the very last level. When the level equals the tree's limit
// times the stages of each tree level, the all-clear picture and its text replace the hippo.
void showPicture(const Ui& ui, const Occasion& occasion, int level) {
  const bool isAllClear =
      occasion.kind == ShareKind::firstMudLevel && level == logic().getLvLimit() * kStagesOfTreeLevel;
  ui.show(isAllClear ? "pic_tongguan" : occasion.picture);
  ui.show("txt_xyyx", isAllClear);
  ui.show("txt_fxghy", !isAllClear);
}

void fillCard(const Ui& card, const PlayerInfo& person, int score, int place) {
  card.setText("name", person.getName().empty() ? person.getId() : person.getName());
  card.setText("shuzi", score);
  card.setText("jiantou/dj", place);
  EvtLayer::showHead(card.image("touxiang"), person.getId(), static_cast<unsigned>(person.getIdHash()), 100);
}

}  // namespace

bool ShareLayer::init(int kind, int level, int score) {
  const Occasion* occasion = std::ranges::find(kOccasions, kind, &Occasion::kind);
  if (occasion == std::end(kOccasions) || !logic().is_share()) return false;
  // An occasion with a picture passes here again after its first share, but then without the two
  // reward nodes below.
  if (wasShared(kind) && !occasion->picture) return false;
  setMaskAlpha(occasion->backdrop);
  if (!BaseDialog::init()) return false;
  ui_ = loadContent(occasion->file);
  if (occasion->picture) showPicture(ui_, *occasion, level);
  if (!fill(kind, level, score)) return false;

  ui_.show("sz", !wasShared(kind));
  ui_.show("smlb", !wasShared(kind) && logic().getShareControlFlag(kind));
  // Rests on the numeric order of ShareKind: a new kind whose layout has a frame needs a value
  // below fiveWinsInRow.
  if (kind >= ShareKind::fiveWinsInRow) {  // these have no frame: the button keeps to the window's corner
    Node* close = ui_.find("btn_guanbi");
    close->setPosition(close->position() + centringOffset());
  }
  ui_.onClick("btn_guanbi", [this] { removeFromParent(); });
  // The captured occasion points into the constant table, so it is still valid whenever the tap
  // comes.
  ui_.onClick("btn_xyyx", [this, occasion] { share(occasion->kind, occasion->type); });
  return true;
}

bool ShareLayer::fill(int kind, int level, int score) {
  switch (kind) {
    case ShareKind::wonHardLevel:
      ui_.setText("txt_gk_panel/txt_gk", level);
      rank_row::showPlayer(ui_, logic().player.getId(), logic().player.getName(), "head", 146);
      return true;
    case ShareKind::fiveWinsInRow:
    case ShareKind::tenWinsInRow:
      ui_.fill("txt_gk", {kind == ShareKind::fiveWinsInRow ? 5 : 10});
      return true;
    case ShareKind::reachedTopFive:
    case ShareKind::reachedFirstPlace:
      return addRankCards(kind == ShareKind::reachedFirstPlace, level, score);
    default:
      return true;
  }
}

// The player's card passes that of the best friend whom he has beaten.
bool ShareLayer::addRankCards(bool isFirstPlace, int level, int score) {
  constexpr size_t kTop = 5;
  const LvRankRsp* board = logic().getRankLv(level, 0);
  // Without a loaded board there is no rival to show, and init gives up on the dialog.
  if (!board) return false;
  // A copy, because sorting and cutting it must leave Logic's board as it is.
  std::vector<LvRank> best = board->entries;
  std::ranges::stable_sort(best, std::greater{}, &LvRank::score);
  if (best.size() > kTop) best.resize(kTop);
  // With 900, 800, 700, 600 and 500 on the board, a score of 750 finds the entry with 700 at index
  // 2. The player's card then shows place 3 and the rival's place 4. For the first place the top
  // entry is taken whatever its score.
  const auto overtaken =
      std::ranges::find_if(best, [&](const LvRank& entry) { return isFirstPlace || entry.score <= score; });
  const PlayerInfo* rival = overtaken == best.end() ? nullptr : logic().getHyById(overtaken->id);
  // Ends here when the score is below all five, when the board is empty, or when the entry's id
  // gives no friend.
  if (!rival) return false;

  const UiScene film =
      loadUiScene(isFirstPlace ? "animation/diyiming.csb" : "animation/paimingshangsheng.csb");
  if (!film.root) return false;
  content()->addChild(film.root.get(), 2);
  const Ui cards(film.root.get());
  const int place = static_cast<int>(overtaken - best.begin()) + 1;
  fillCard(cards.part("di_4"), logic().player, score, place);
  fillCard(cards.part("di2_1"), *rival, overtaken->score, place + 1);

  Timeline* timeline = film.timeline.get();
  timeline->playSection("start", false);
  // The opening section plays once and its end starts the loop. The handler belongs to the
  // timeline itself, so the bare pointer is enough.
  timeline->setEndHandler([timeline] { timeline->playSection("loop", true); });
  film.root->run(timeline);
  return true;
}

void ShareLayer::share(int kind, const char* type) {
  audio_photo();
  post([kind, type = std::string(type), close = whileOpen([this] { closeLayer(); })] {
    if (!type.empty()) logic().up_click("share", type);
    // Whether the kind was shared before is looked up when the posted task runs. A repeat goes out
    // as a plain share, so the first-share reward is not asked for twice.
    logic().nt_wxshare(type, wasShared(kind) ? ShareKind::plain : kind, close, false);
  });
}
