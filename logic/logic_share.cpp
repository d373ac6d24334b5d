/*
 * Builds a post, hands it to the platform and deals with the result. nt_wxshare() notes tag, kind,
 * waiting function and failure flag in members, while nt_wxshare_url() notes only tag and
 * function. Both take a text, let compose() add a picture or a server text, and call publish().
 * The result comes back through nt_callback_wxshare(), where takeResult() reads those members,
 * pays a kind's reward once and decides whether the waiting function runs. There is one set of
 * members, so a new share overwrites what an earlier one noted.
 */
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "Classes/config/config_param.h"
#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "framework/call_helper.h"
#include "framework/common_util.h"
#include "framework/game_tj.h"
#include "framework/names/share_kinds.h"
#include "framework/names/switches.h"
#include "framework/qm_user_default.h"
#include "logic/grants.h"
#include "logic/logic.h"
#include "logic/packages.h"
#include "logic/share_pictures.h"
#include "net/requests/friend_requests.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/share/share_manager.h"

namespace {

using engine::fillText;
using pelora::share::ShareRetCode;

// --- What is shared ---

struct Wording {
  int kind;
  const char* texts;  // the keys are this with "_1", "_2" ...
  const char* nameInReports;
};
// Kinds may share their texts, as the two winning streaks do, and a report name may differ from
// the text key, as for grabbedFruit.
constexpr Wording kWordings[] = {
    {ShareKind::plain, "share_text_js", "share_text_js"},
    {ShareKind::wonWithLastMove, "share_text_lbgg", "share_text_lbgg"},
    {ShareKind::wonHardLevel, "share_text_jngq", "share_text_jngq"},
    {ShareKind::fiveWinsInRow, "share_text_lxtg", "share_text_lxtg"},
    {ShareKind::tenWinsInRow, "share_text_lxtg", "share_text_lxtg"},
    {ShareKind::reachedTopFive, "share_text_fscy", "share_text_fscy"},
    {ShareKind::reachedFirstPlace, "share_text_fscy", "share_text_fscy"},
    {ShareKind::grabbedFruit, "share_text_zqgs", "share_text_fruit"},
    {ShareKind::invitation, "share_text_yq", "share_text_yq"},
    {ShareKind::juiceEvent, "share_text_act_xy", "share_text_act_xy"},
};

Wording wordingOf(int kind) {
  const auto found = std::ranges::find(kWordings, kind, &Wording::kind);
  // A kind without a row borrows the invitation's texts but is reported as "share_text_other".
  return found != std::end(kWordings) ? *found : Wording{kind, "share_text_yq", "share_text_other"};
}

// Where rand() goes up to 2147483647 this runs from 0 to 1, with 1 included: as a float, the
// highest values round up to 2147483648.
float drawShare() { return static_cast<float>(std::rand()) / 2147483648.f; }

std::string pickFrom(const std::vector<std::string>& list) {
  if (list.empty()) return "";
  // With three entries a draw of 0.5 gives 0.5 * 2.9999 = 1.49995, so place 1, and a draw of 1
  // gives place 2. In a list of many thousands the float swallows the 0.0001, and then min() keeps
  // the place inside.
  const auto place = static_cast<size_t>(drawShare() * (static_cast<float>(list.size()) - 0.0001f));
  return list[std::min(place, list.size() - 1)];
}

// One of the server's pictures that has arrived, as often as the server wants; else "".
std::string pickPicture(const ShareRsp& config) {
  constexpr int kAlways = 2, kSometimes = 3;
  // With percent 30, draws up to 0.3 take a picture, about 30 in 100. Types other than these two
  // never do.
  const bool isWanted = config.type == kAlways || (config.type == kSometimes &&
                                                   drawShare() * 100 <= static_cast<float>(config.percent));
  if (!isWanted) return "";
  std::vector<std::string> paths;
  for (const std::string& url : config.pictures) {
    std::string path = engine::files().writableFolder() + sharePictureName(url);
    // Only pictures already on the device take part in the draw; with none there, pickFrom()
    // returns "" and the post goes out as text.
    if (engine::files().exists(path)) paths.push_back(std::move(path));
  }
  return pickFrom(paths);
}

struct Post {
  std::string text;
  std::string picture;
};

// Without a picture, the server's texts come before the game's own.
Post compose(const ShareRsp& config, std::string text) {
  Post post{std::move(text), pickPicture(config)};
  // With a picture the caller's text stays as it is.
  if (post.picture.empty() && !config.texts.empty()) post.text = pickFrom(config.texts);
  return post;
}

void report(Logic& logic, const Post& post, int kind) {
  logic.up_click(post.picture.empty() ? "share_text" : "share_img", wordingOf(kind).nameInReports);
}

// --- The platforms ---

void shareInEnglish(Logic& logic, const Post& post) {
  const pelora::SdkSettings& build = pelora::sdkSettings();
  pelora::share::ShareInfo info;
  info.url(build.storeServer + "/store/apps/details?id=" + packageName());
  info.imageUrl(build.shareImageServer + "/frel2/img/frel.jpg");
  // Is "" when no picture was drawn; the image address above is set either way.
  info.imagePath(post.picture);
  info.title(pelora::SysConfig::getInstance()->getAppName());
  info.text(post.text);
  info.platForm(pelora::share::SharePlatform::facebook);
  pelora::share::ShareManager::share(info, [&logic](ShareRetCode code, const std::string& reason) {
    logic.nt_callback_wxshare(code, reason);
  });
}

// An invitation goes to a chat, all else to the circle of friends.
void publish(Logic& logic, const Post& post, int kind) {
  if (Logic::isEn()) return shareInEnglish(logic, post);
  const std::string package = packageName();
  const bool isHd = !package.empty() && package == pelora::sdkSettings().hdPackage;
  // The text goes in as Base64, as a plain "&" in it would split the query.
  const std::string query =
      fillText("userid=%s&text=%s&flag=%d&pack=%s",
               {logic.player.getId(), pelora::base64Encode(post.text), isHd ? 1 : 0, package});
  const auto share = kind == ShareKind::invitation ? &CallHelper::umShare : &CallHelper::umShareCircle;
  share(post.text, post.picture, query, [&logic](bool success) {
    logic.nt_callback_wxshare(success ? ShareRetCode::success : ShareRetCode::failure, "");
  });
}

// --- The result ---

std::string rewardedKey(int kind) { return fillText("share_%d", {kind}); }

// A kind pays once: reward() sets its key, "share_3" for kind 3, and from then on this is false.
// The kinds from forGoods to sideLineBoast never pay.
bool earnsReward(int kind) {
  return kind != ShareKind::plain && kind != ShareKind::juiceEvent &&
         (kind < ShareKind::forGoods || kind > ShareKind::sideLineBoast) &&
         QMUserDefault::getInstance()->getIntegerForKey(rewardedKey(kind)) == 0;
}

void reward(Logic& logic) {
  const ConfigParam& param = *ConfigParam::getInstance();
  const ItemList items = pairItems(param.getShareRewardIds(), param.getShareRewardCounts());
  grantItems(logic, items);
  // The key is made from shareType, so it must be written before shareType goes back to plain;
  // otherwise the wrong kind would be marked as paid.
  QMUserDefault::getInstance()->setIntegerForKey(rewardedKey(logic.shareType), 1);
  QMUserDefault::getInstance()->save();
  logic.shareType = ShareKind::plain;
  showItems(items);
}

// Whether the screen that shared is to hear of it.
bool takeResult(Logic& logic, ShareRetCode code) {
  // A failed or cancelled share is told only if the caller of nt_wxshare() asked for it.
  if (code != ShareRetCode::success)
    return logic.shareFlag && (code == ShareRetCode::failure || code == ShareRetCode::cancel);
  // Taking the tag out keeps a second success from being counted again.
  if (!logic.shareKind.empty()) GameTJ::event("share_suc", std::exchange(logic.shareKind, {}));
  // Must be asked before reward(), which sets the key that makes getShareControlFlag() false. An
  // invitation ends here, counted but without reward or call.
  if (logic.shareType == ShareKind::invitation || !logic.getShareControlFlag(logic.shareType)) return false;
  if (earnsReward(logic.shareType)) reward(logic);
  return true;
}

}  // namespace

// --- Whether it is offered ---

bool Logic::is_share() const {
  return !isAli() && (isPackageOf(kGameCenter) || is_fx()) && buttonControl.isOpen(Switch::sharing) &&
         !getShareUrl().empty();
}

// Two kinds have a switch of their own. The others share one, and each closes for good once its
// reward has been paid.
bool Logic::getShareControlFlag(int kind) const {
  if (!is_share()) return false;
  if (kind == ShareKind::inviteButton) return buttonControl.isOpen(Switch::inviteButton);
  if (kind == ShareKind::invitation) return buttonControl.isOpen(Switch::inviteRewards);
  return buttonControl.isOpen(Switch::shareRewards) &&
         QMUserDefault::getInstance()->getIntegerForKey(rewardedKey(kind)) == 0;
}

std::string Logic::getShareUrl() const {
  return pelora::sdkServices().channel.value("shareurl").value_or("");
}

void Logic::nt_shareData() { ShareGetReq().send(false); }

// --- Sharing ---

std::string Logic::getsharecontent(int kind) {
  constexpr int kMostTexts = 99;
  std::vector<std::string> texts;
  for (int number = 1; number <= kMostTexts; ++number) {
    std::string text =
        CommonUtil::getInstance()->getString(fillText("%s_%d", {wordingOf(kind).texts, number}));
    // Texts are numbered without gaps: with _1, _2 and _4 filled, only the first two are drawn
    // from.
    if (text.empty()) break;
    texts.push_back(std::move(text));
  }
  return texts.empty() ? "" : texts[static_cast<size_t>(std::rand()) % texts.size()];
}

void Logic::nt_wxshare(const std::string& tag, int kind, std::function<void()> done, bool runOnFailure) {
  shareKind = tag;
  shareType = kind;
  shareDoneFn = std::move(done);
  shareFlag = runOnFailure;
  const std::string text = getsharecontent(kind);
  // Nothing is shared without a text, so no result comes and done does not run.
  if (text.empty()) return;
  const Post post = compose(shareConfig, text);
  publish(*this, post, kind);
  report(*this, post, kind);
}

// Its result is judged by the kind and the flag of the last nt_wxshare().
bool Logic::nt_wxshare_url(int link, std::function<void()> done) {
  constexpr const char* kTags[] = {"yqhy", "gshy", "sz", "msghy", "msgenegy"};  // by ShareLink
  shareDoneFn = std::move(done);
  // Else a link without a tag would be counted under the tag of an earlier share.
  shareKind.clear();
  std::string text = getsharecontent(ShareKind::invitation);
  // Drawn before compose(), so that a post with a picture carries a server text too. Without a
  // picture compose() draws once more.
  if (!shareConfig.texts.empty()) text = pickFrom(shareConfig.texts);
  if (text.empty()) return false;
  // Links count from 1: 1 is "yqhy" and 5 is "msgenegy". Any other number is shared without tag or
  // click report.
  if (link >= 1 && link <= std::ssize(kTags)) {
    shareKind = kTags[link - 1];
    up_click("share", shareKind);
  }
  const Post post = compose(shareConfig, text);
  report(*this, post, ShareKind::invitation);
  publish(*this, post, ShareKind::invitation);
  return true;
}

void Logic::nt_callback_wxshare(ShareRetCode code, const std::string& reason) {
  engine::post([this, code, reason] {
    engine::log(fillText("nt_callback_wxshare---%d,%s", {code, reason}));
    if (!takeResult(*this, code)) return;
    // Taken out before the call, so it runs once, and a share that it starts itself can store a
    // new function.
    if (const auto done = std::exchange(shareDoneFn, nullptr)) done();
  });
}
