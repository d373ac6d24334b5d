#pragma once

#include <algorithm>
#include <atomic>
#include <ctime>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/counted.h"
#include "framework/launch_switches.h"
#include "framework/logic_evt.h"
#include "framework/message_dispatcher.h"
#include "framework/names/commands.h"
#include "framework/names/events.h"
#include "framework/names/save_kinds.h"
#include "framework/singleton.h"
#include "logic/logic_records.h"
#include "logic/logic_state.h"
#include "logic/platform_info_date.h"
#include "logic/quick_texts.h"

class CfgStarRewardinfo;
class ConfigTaskDailyInfo;
class PayOrders;
class Ticker;
enum class LevelClassify;
namespace engine {
class Node;
class Value;
}  // namespace engine
namespace pelora {
struct AppUpdateInfo;
namespace dhm {
struct DhmData;
}
namespace pay {
class FeeInfo;
class PayParams;
}  // namespace pay
namespace share {
enum class ShareRetCode;
}
namespace social {
enum class SocialRetCode;
}
}  // namespace pelora

// The centre of the game outside its levels: the state (LogicState, LogicRecords and the members
// here), every operation on it, and the event bus on which the screens hear of changes. There is
// one, CSingleton<Logic>::getInstance(). Engine thread only, but for what says otherwise.
//
// Each group of operations below is defined in the file that stands above it. Those that begin with nt_
// queue a request and return; once a good reply was applied (logic/replies/), its command is raised as an
// event. logic/README.md tells the whole way.
class Logic : public CSingleton<Logic>,
              public MessageDelegator,
              public LogicEvt,
              public LogicState,
              public LogicRecords,
              public LaunchSwitches {
 public:
  // Called with 0 after the event of a good reply, and never after a failure. It may be empty.
  using Done = std::function<void(int)>;
  using Rewards = std::map<int, int>;  // counts by item
  using Ids = std::vector<std::string>;

  Logic();
  ~Logic() override;

  // --- logic.cpp: the device, the build, the sound switches, the launch ---
  static bool isInit() { return s_isInit; }  // whether anybody has used it yet
  float getBangHeight();                     // of the notch at the top of the screen
  float getBangHeight2();                    // what dialogs leave free for it
  static int defaultSocialType();            // the social login of this build
  // Some sales channels have rules of their own.
  static void setIsAli() { mIsAli = 2; }  // said by the Java side
  static bool isAli() { return mIsAli > 0; }
  static bool isAliPrivilege() { return mIsAli == 2; }
  static int isSpecialPck();  // 1 and 2 are channels with a rank of their own
  static bool is_noczlb() { return false; }
  static bool is_nocomm() { return true; }  // no community panel
  // These store the switch in the player's record; the caller saves it.
  void setMusicOnOff(int mode);
  void setMusicEffectOnOff(int mode);
  void setNoticeOnOff(int on) { player.setswnotice(on); }
  bool isMusicOn() const { return player.getswmusic() != 0; }
  bool isMusicEffectOn() const { return player.getsweffect() == 1; }
  bool isNoticeOn() const { return player.getswnotice() == 1; }
  // A stopwatch: 0 starts it, everything else reads the seconds since then.
  static int reclaunchtime(int mode);
  // Whether the first launch was already reported.
  bool isreclaunchtime() const;
  void setreclaunchtime();
  static pelora::AppUpdateInfo getUpdateInfo();              // what the server last said of a newer version
  static std::map<std::string, engine::Value> getMapSize();  // a developer's own settings, in "debug.cfg"
  void pageLoading(bool show);  // the page that blocks touches while something loads
  static bool ifHaveNet() { return getNetState() != 0; }
  // Failures in a row; 0 for a level that was passed once.
  int getFailCounts(int level) const { return passList.findPassrec(level) ? 0 : failCount; }

  // --- replies/dispatch.cpp: what the server's replies change ---
  void msgHandler(Message* message) override;

  // --- logic_waits.cpp: a screen waits for the server, or lets the player wait ---
  // Puts the busy page on a screen, or on the running scene, and gives it. After 10 s it leaves with a tip.
  engine::Node* activityWaitPage(engine::Node* layer);
  // Both take that page off and go on as soon as the state is the awaited one: getActivitySumbit(), a
  // SubmitState, and getFuxianSumbitState(). When the page leaves before, the function is never called.
  void activityProcess(engine::Node* page, const std::function<void()>& then, int awaited);
  void fuxianProcess(engine::Node* page, const std::function<void()>& then, FuXianSubmitType awaited);
  void touchChange(float unused = 0);  // getTouch() is false for a second

  // --- logic_days.cpp: days and weeks as the game's rules count them, in UTC+8 ---
  // Both take seconds since 1970, or 0 for now.
  int getHistoryDay(int64_t seconds) const;
  int getWeekDay(int64_t seconds) const;            // 1 is Monday, 7 Sunday
  static time_t tmTotime(const std::string& date);  // local midnight of "20190305"
  int getTreeAgeNow() const;                        // in days, from 1
  // Now in seconds by the server's clock, or by the device's until the server told.
  int currentTime() const;

  // --- logic_save.cpp: save files ---
  int loaddata();  // everything that was saved, at the start
  // Reads or writes one file whole. A name counts from the writable folder unless it is a full path. A text
  // that can't be written waits for saveWhatWaits(). A file that could not be read may be whole: it stays.
  bool loadfile(const std::string& name, std::string& text, bool fullPath);
  bool savefile(const std::string& name, const std::string& text, bool fullPath);
  void wipefile(const std::string& name);     // leaves it empty, whether it could be read or not
  bool __savefile(int kind, int unused = 0);  // a SaveKind
  bool saveplayer();
  void saveplayerSoon();  // in the next frame, with all that changes until then
  void saveWhatWaits();   // before that frame, as the game may end; and what could not be written so far
  bool savefriends() { return __savefile(SaveKind::friends); }
  bool savefriends_auto() { return __savefile(SaveKind::proposedFriends); }
  bool savetime() { return __savefile(SaveKind::time); }
  bool savefunctime() { return __savefile(SaveKind::funcTime); }
  bool savefruitshop() { return __savefile(SaveKind::fruitShop); }
  bool saveinvitefriends() { return __savefile(SaveKind::invitedFriends); }
  bool saveGameMedalData() { return __savefile(SaveKind::medals); }
  bool saveTreeUpInfo() { return __savefile(SaveKind::treeUp); }
  bool saveFxlvdata() { return __savefile(SaveKind::sideLevels); }
  bool saveLyNum() { return __savefile(SaveKind::boardQuota); }
  bool loadPushRec();
  bool savePushRec();
  bool loadStageReward();
  bool saveStageReward();
  bool loadPageOpen();
  bool savePageOpen();
  bool loadSkinInfo();
  bool saveSkinInfo();
  bool loadFeeTool(int unused);  // what the server must learn of purchases and used items
  bool saveFeeTool(int unused);
  bool loadActionData();
  bool saveActionData();                     // submits it too
  void setPageOpenState(int id, int state);  // the first state of a page stays
  bool getPageOpenState(int id) const { return pageOpen.getStateById(id) != 0; }

  // --- logic_economy.cpp: lives, money, fruit and items ---
  int addenegy(int n);  // returns the lives
  int getenegy() const { return player.getEnegy(); }
  // Takes the lives that a level costs. 0, or what is missing as a negative number.
  int stage_sub_enegy(int n);
  int getenegyremaindt() const;  // seconds until the lives are full
  bool isUnlimitEnegy() const { return getUnlimittime() != 0; }
  uint64_t getUnlimitedEnegyRemainTime() const;
  int addcoin(int kind, int n);  // 101 gold, 102 diamonds, 103 fruit
  int addfruit(int n, bool fromTree);
  // Diamonds that the main screen credits when it has shown them, on top of those that wait already.
  void addPendingDiamonds(int n);
  // Items of any kind, currencies and event lives too. The stamp says since when a timed item counts;
  // 0 is now. Without saveNow the record is saved in the next frame.
  int addtool(int id, int count, bool saveNow, int stamp);
  // 1 when used; else 0 and, when somebody wants to know, the key of a text that says why.
  int usetool(int id, int count, std::string* message, int saveNow);
  int gettoolnum(int id) const { return player.toolList.getToolNumb(id); }
  Tools& gettools() { return player.toolList; }
  void checkLimitTool();  // timed items end after a day
  int addenegytool(int n);
  int addenegytool_byid(const std::string& friendId);  // two from an intimate friend, else one
  // 201 is a life of the juice event, 202 one of the side-line levels.
  void addLifeByTool(int id, int n);
  int task_sub_enegy(int n);  // as stage_sub_enegy(), of the energy for team tasks
  void task_create_sub_gold(int n);
  // Told wherever a daily task could count something; no task does at present.
  void dailyTaskCout(int, int, const std::string&) {}

  // --- logic_texts.cpp: small helpers for texts ---
  static std::string getRandomStr(int n);                                    // digits and small letters
  static std::string getStringByInt(const std::string& pattern, int value);  // "level%d" with its number
  static std::string gen_ids_sharp(const Ids& ids);                          // "1001,1002"
  static bool isnumb(const std::string& text);                               // only digits, or empty
  static bool judgeOfInput(const std::string& text);  // the same, and a tip tells the player when not

  // --- logic_juice_event.cpp: the player's record in the juice event (actionInfo) ---
  // The server has the last word. A screen submits the copy that an ac_ operation gives, waits for
  // SubmitState::juiceEvent, and only then makes the same change with the operation below it, which saves and
  // submits once more. Both submissions are false, and send nothing, while a new day of the event begins.
  bool nt_subtmitActivity(const ActionInfo& changed, Done done = {});
  bool nt_subtmitActivity();  // the record itself, when it has changed
  ActionInfo ac_changeActionTime(int lives) const;
  void changeActionTime(int lives);
  // A life for 1 diamonds, 2 fruit, 3 a share or 4 a video. Only the copy holds the life as well.
  ActionInfo ac_useActivityBuy(int kind) const;
  void useActivityBuy(int kind);
  ActionInfo ac_changeActivityJoin(int joinBuy) const;
  void changeActivityJoin(int joinBuy);
  ActionInfo ac_addActivityJuice(int n) const;
  void addActivityJuice(int n, int unused = 0);
  ActionInfo ac_costActivityJuice(int n) const;
  void costActivityJuice(int n);
  ActionInfo ac_changeRewardLevel(int level) const;
  void changeRewardLevel(int level);
  void changeLastRewardState();  // all juice rewards of the last event were granted

  bool canJoinAction() const { return actionInfo.getLife() > 0; }
  bool activityJoin() const;        // whether the player may take part
  bool haveActivityChance() const;  // that, and has a life or a way to one
  bool isActivityNewHand() const;
  int getActivityLastRank() const { return actionInfo.getLastRank(); }
  int getRewardRecent() const { return getJuiceCounts(); }
  void activityFuhuo() { setActionResurrection(getActionResurrection() - 1); }  // uses a revival (fu huo)
  // What the next life costs in diamonds, the largest int without a price, and in fruit (guo zi).
  int getPriceByDiamond() const;
  int getPriceByGuise() const { return actionInfo.fruitBuyPrice; }

  void nt_getActivity(Done done = {});
  void nt_getActivityRank(int num, const std::string& package);  // 0: friends, 99: the country
  void nt_getActivitySpRank();                                   // of a sales channel that has one
  bool nt_getActivityRankAll();                                  // false when the rankings are still fresh
  // The rank that the player would reach next, 1, 3, 25 or 50, and the juice that is missing for it. The
  // rank is 0 for the leader and -1 without a ranking.
  std::pair<int, int> getActivityRankPos() const;

  // --- logic_juice_rewards.cpp: what the juice event gives, by its settings ---
  static int getActivityRewardLevel(int rank);  // the bracket, 1 to 6; -1 for none
  static std::vector<int> getActivityRewardId(int rank);
  static std::vector<int> getActivityRewardNum(int rank);
  // The items and counts of the five steps of the exchange, from 0.
  static std::vector<int> getRewardToolsById(int group);
  static std::vector<int> getRewardNumById(int group);
  static std::vector<int> getActivityRewardById(int stage);  // stage 0 to 5: counts by kind, juice first
  Rewards getActivityReward(int stages) const;  // of a run through so many, by kind: 1 is its juice
  // What the last event still owes: 1 for the rank, 2 for the juice.
  Rewards getActivityRewardByLevel(int kind) const;
  void addActivityReward();  // puts both into the mail box
  // The one for the juice was taken; SubmitState::juiceEvent follows.
  void nt_activityRewardSure(Done done = {});
  // The capsule machines (niu dan ji) 1 and 2: the juice for a play, and a prize as item and count.
  static int getNdjCost(int machine);
  bool canNdjPlay(int machine) const { return actionInfo.getJuice() >= getNdjCost(machine); }
  static std::pair<int, int> getNdjReward(int place, int machine);

  // --- logic_medals.cpp: medals of the juice event, and the two that the profile shows ---
  int getMedalLevel() const { return getMedalLevel(activityMedal.info.getMedal()); }
  static int getMedalLevel(int medals);  // 0 to 5
  void addActivityMedal(int n);
  void setActivityMedalLevel(int level);
  void setFxMedalLevel(int level);
  void nt_getActivityMedal(Done done = {});
  void nt_submitActivityMedal();
  // SubmitState::juiceEvent follows.
  void nt_submitActivityMedal(const ActivityMedalRsp& changed, Done done = {});
  void nt_getGameMedal();
  void nt_sumbitGameMedal();

  // --- logic_side_line.cpp: the side-line levels (fx, fu xian) ---
  void nt_FxDataGet(Done done = {});  // lives and chests; FuXianSubmitType::confirmed follows
  void nt_FxDataSubmit(bool showWaiting);
  void nt_FxDataSubmit(bool showWaiting, const std::vector<int>& chests, Done done = {});
  void nt_FxPassGet(Done done = {});
  void nt_FxPassSubmit(int lv, int score);
  void nt_FxMorePassSubmit(bool all);  // else the results that the server has not confirmed

  // --- logic_activity.cpp: the activity that the server configures (hd, huo dong) ---
  // SubmitState::activity follows the player's data, whether fetched or submitted, and the phone number.
  void nt_HdActivityConfig();  // a good one is followed by the ranking and the player's data
  void nt_HdDataGet(Done done = {});
  void nt_HdDataSubmit() { nt_HdDataSubmit(actionData); }
  void nt_HdDataSubmit(const ActionData& changed, Done done = {});  // nothing before they have come
  void nt_HdPassUp(int period, int score);
  void nt_HdRankGetToDay();  // unless that was done within ten minutes
  void nt_HdTellSubmit(const std::string& phone);
  void nt_HdTellJudge();
  int getHdRecentId() const;  // the period by the clock, from 1; 0 before the start
  bool hdIdFlush();           // makes it the current one; true when that is a change
  void clearHdData();
  bool hdRankTip() const;  // whether the tip on the rank has shown today
  bool isHdCanPlay() const;
  Rewards getFruitRewardByRank(int rank) const;
  void addFruitReward();  // puts what earlier periods still owe into the mail box

  // --- logic_ranks.cpp: rankings. Kind 0 is among friends, 1 in the country ---
  void nt_rankListQg(int num, const std::string& package);  // by stars; 99 and "" is the country (quan guo)
  void nt_rankListSp();                                     // of a sales channel that has one
  // A board from memory or from its file. Null: the server was asked, and an event will tell. A board is
  // good until the next reply; a screen copies what it shows.
  LvRankRsp* getRankLv(int level, int kind);
  bool loadlvrank(int level, int kind);
  bool savelvrank(int level, int kind);
  void nt_lvrank(int level, int kind);
  FxRank* getFxRankLv(int lv, int kind);  // level 0: by the highest map
  bool loadFxlvrank(int lv, int kind);
  bool saveFxlvrank(int lv, int kind);
  void nt_FxRankGet(int lv, int kind);
  ActionRankData* getHdRank(int period);
  bool loadHdRank(int period);
  bool saveHdRank(int period);  // never the current one, which still changes
  void nt_HdRankGet(int period);

  // --- logic_teams.cpp: team tasks; "gid" is a team ---
  void nt_tasklist();
  void nt_newgroup(int taskid, const std::string& name, const Ids& invited);
  void nt_grouplist(int taskid);
  void nt_joinGroup(const std::string& gid);
  void nt_taststart(const std::string& gid);
  void nt_getgroupmsg();                                      // the invitation that waits
  void nt_groupmsgrsp(const std::string& msgid, int answer);  // 1 accepts it, 0 refuses
  void nt_taskhystate();
  void nt_grouprank(const std::string& gid);
  void nt_taskgrouprank(const std::string& gid) { nt_grouprank(gid); }
  // Of the three results of a level the first `count` are sent.
  void nt_tasksubmit(int taskid, int subid, const std::string& msg, int value, int ptime, int pjx, int count,
                     int s1, int s2, int s3);
  void nt_taskreward();
  void nt_groupmsglist(const std::string& gid);
  void nt_groupquit(const std::string& gid);
  void nt_groupkick(const std::string& gid, const std::string& member);

  // --- logic_tasks.cpp: the player's task book ---
  static const ConfigTaskDailyInfo* getTaskInfo(int id);  // a row of the table, null when it lacks one
  // Both mark the record as changed since the server was told.
  bool saveDailyTaskData();
  bool saveTimeTaskData();
  // The task book is off at present: it has no button, and the server is told of no new list.
  static bool switchOfTask() { return false; }
  void sumbitDailyTask() {}
  void sumbitTimeTask() {}
  bool nt_getDailyTask();  // false while the server has the task book off, like the next one
  bool nt_getTimeTask();
  void nt_getTimeTaskConfig();
  void nt_submitDailyTask();
  void nt_submitTimeTask();
  bool JoinTaskPage();  // whether the book can open; else it asks for what is missing
  // The reward of a daily task, or of a target of the timed one, was taken. Both count from 0.
  void dailyTaskComplet(int place);
  void timeTaskComplet(int target);
  bool judgeOfTaskComplet() const;      // whether any reward waits
  bool judgeOfDailyAllComplet() const;  // whether all three of the day were taken
  void timeTaskCount(int n);
  bool limitOfTaskTime() const;  // whether the timed task runs now

  // --- logic_funnel.cpp: how far a new player gets; the steps are in funnel_steps.h ---
  void eventTest(int step, int value);
  void eventSelf(const std::string&, const std::string&, bool) {}

  // --- logic_statistics.cpp: what the player does, for the statistics ---
  void up_use(const std::string& item, int n, float price, const std::string& reason);
  void up_click(const std::string& category, const std::string& label);
  // Of an item that was granted; nothing for an id that the table lacks.
  void up_bonus_tool(int id, int n, int unused, const std::string& reason);
  void up_use_tool(int id, int n, const std::string& unused);
  void up_bonus(const std::string& item, int n, float price, int extra, const std::string& reason);
  void up_data(const std::string& category, int value);
  void up_ui_evt(const std::string& page, int leaving);  // a screen was opened, or closed
  // Bought with the game's money, and with real money (amount, in hundredths).
  void up_buytool(const std::string& item, const std::string& type, int n, float price,
                  const std::string& currency);
  void up_paytool(const std::string& pack, int amount, float price);
  void up_paycoin(const std::string& item, int amount, int count);
  void bug_zhuangban(int kind, int id);  // a decoration (zhuang ban) was bought
  // Taps on what is sold or can be used; the place is where on the screen, from 0.
  void up_click_shop(int shopId, int place);
  void up_click_shop_diamond(int packId, int place);
  void up_click_gametool(int id, int place);
  void up_click_fruitshop(int id, int num, int price);
  void up_fruitshop(int id, int count);  // an exchange there

  // --- logic_payment.cpp: prices, and what the player paid ---
  // All money is in hundredths of the currency. Of the ways of paying 0 is the usual one, 1 the first that is
  // on of the carriers', and 12 the first of the stores'; all others mean themselves.
  static int fixPayType(int payType);
  static bool isModelEnable(int payType);  // whether it may be offered
  // These three know only 12 as a code. -1, and null, when that way of paying does not sell the thing.
  static int getPriceById(int id, int payType);
  static bool isFeeAvilable(int id, int payType) { return getPriceById(id, payType) != -1; }
  static pelora::pay::FeeInfo* getFeeInfoByType(int payType);
  static std::string getPriceMessById(int id, int payType, const std::string& pattern);  // has one "%s"
  // Once it is paid, onPaid gets the id and grants the goods. That can be long after the screen has closed.
  // The user data say what was bought, should the platform report the order only after a restart:
  // "item_count", "1000_id" for a revive offer or "2000_id" for a gift window.
  void orderPay(int id, std::function<void(int)> onPaid, const std::string& userdata, int payType);
  void orderPayCallback(const pelora::pay::PayParams& order);
  void recoveryPayData(const pelora::pay::PayParams& order);
  bool isxinGiftEnable() const;  // the gift for novices (xin shou)
  int getRechagePrice();         // paid in all; above 0 also where no ads could be bought off
  void saveRechage(int) {}
  void compareInfo() {}
  // By the server's list of payments
  void nt_chargelist();
  int getAllChargePrice() const;
  int64_t getLastChargeTime() const;  // now, for who never paid
  // The ledger keeps an entry of a FeeTool::Type until the server has confirmed it.
  void addFeeTool(int type, int a, int b, int c, int d) { feeTool.addData(type, a, b, c, d); }
  void nt_submitfeetool();

  // --- logic_shops.cpp: the fruit shop, the turntable (da zhuan pan) and decorations (zhuang ban) ---
  static constexpr int kPaidShopReset = 2;  // the type of reset that costs diamonds, once it is done
  static constexpr int kShopResetPrice = 99;
  bool nt_resetshop_if(int type);  // whether new offers were due
  void nt_resetshop(int type);
  void resetFruitShopData();  // draws offers without the server
  bool nt_dzp();              // false when the prizes are there already
  void nt_skininfo(const std::string& playerId);
  void nt_skinbuy(int kind, int skinId);
  void nt_skinuse(int kind, int skinId);
  void nt_sumbitZbInfo();  // all that the player has bought

  // --- logic_gifts.cpp: gift codes (dui huan ma), and the community's panel on the phone ---
  void nt_dhm(const std::string& code);  // a tip tells how it went; dhmRewards, what it gave
  void dhmParse(const pelora::dhm::DhmData& data);
  void ktplay_show();
  void ktplay_hide();  // grants what was earned there
  void ktplay_showtip();
  void ktplay_hidetip();
  void ktplay_reward(const std::string& items);

  // --- logic_ads.cpp: which ads may show, by the name of their position ---
  bool isAdReady(const std::string& position, bool anyPlayer);  // else only for who never paid
  bool isVedioAdReady(const std::string& position) const;       // a video for a reward
  int getVideoLimitNum(const std::string& position) const;      // in a day; -1: no limit
  // Whether an ad (0) or a video for a reward (1) is due at a level; -1 asks for no level.
  bool isAd(const std::string& position, int level, int isVideo);
  // The parameter goes to the statistics. A video that was watched to its end raises an event, and pays its
  // own reward once, whatever has become of the screen: what only that needs goes through its whileOpen().
  void showAd(const std::string& position, const std::string& param, bool noAdForPayers,
              std::function<void()> reward = {});
  void showVedioAd(const std::string& position, const std::string& param,
                   std::function<void()> reward = {});  // and counts it
  void showAd(int kind);  // 3: the video for diamonds; all others: the ad of the pause

  // --- logic_channels.cpp: what this build and its sales channel offer ---
  bool is_fx() const;                                   // social login
  bool is_login() const { return isAli() || is_fx(); }  // on the title
  bool is_bindwx() const;                               // binding a social account (wei xin)
  static bool is_dhm();                                 // gift codes
  static bool is_sq() { return false; }                 // the community (she qu)
  static bool is_gzh();                                 // naming the game's official account (gong zhong hao)
  static bool wxopenEnable();                           // and the button for wxopen()
  static void wxopen();                                 // copies that account's name and opens the social app
  void showQq() {}
  void mmChanelChange() { dispatchEventDelay(Event::channelChanged, 0); }

  // --- logic_share.cpp: sharing; the kinds are in framework/names/share_kinds.h ---
  bool is_share() const;
  bool getShareControlFlag(int kind) const;      // whether the button for that kind shows
  std::string getShareUrl() const;               // "" when there is nothing to share
  static std::string getsharecontent(int kind);  // one of its texts
  // The tag names the share in the statistics. Done is called after a success, if the kind's button shows
  // and it is no invitation, and with runOnFailure also after a failure.
  void nt_wxshare(const std::string& tag, int kind, std::function<void()> done, bool runOnFailure);
  // Shares the player's invitation, from a ShareLink. False when there is no text for it.
  bool nt_wxshare_url(int link, std::function<void()> done);
  void nt_callback_wxshare(pelora::share::ShareRetCode code, const std::string& reason);  // any thread
  void nt_shareData();

  // --- logic_invitations.cpp: friends on the social platform, and players who came by a shared link ---
  void nt_UpdateSocialFriendInfo();
  void nt_UpdateSocialInviteInfo();  // fills socialFriends
  void nt_SubmitSocialFriendList();
  void nt_socialUpdateCallback(pelora::social::SocialRetCode code, const std::string& reason);  // any thread
  void nt_SocialInvite(const Ids& keys, std::function<void(int)> done);  // 0, or -1 after a failure
  void nt_wxyq();                                                        // yao qing, to invite
  void nt_callback_wxyq(pelora::share::ShareRetCode, const std::string&) {}
  // Keeps whose link brought the player and tells the server as soon as it can; "" only tries that again.
  static void setBindUserId(const std::string& inviter);
  int nt_bindshare();  // 1 when it was sent; -1 without an inviter, -2 for the own link, -3 for a friend
  void nt_sharebindlist();
  void nt_bindsharereward(const std::string& state, const std::string& friendId);

  // --- logic_start.cpp: the start ---
  // Called whenever the title scene shows. The first call loads everything and sets the clocks going,
  // later ones begin another session. Always true.
  bool init();
  void scheduleFirstRequests();  // logic_timers.cpp: each waits for a session, and is then sent once

  // --- logic_clocks.cpp: time goes on, in the game and while it is away ---
  void update(float);                    // the tick, once a second; it measures by itself how long it was
  void countSecond();                    // of localClock and serverClock; any thread
  void zfTimeUpdate(float dt);           // the trees of the friends
  void genoffline(uint64_t preSeconds);  // what grew since the last run ended, at this uptime
  void resume();                         // the app is back in the foreground
  void delay_notify_bonus();             // grants notify_bonus once the main screen shows

  // --- logic_notifications.cpp: reminders while the game is away, and what they bring ---
  void pause();               // the app goes to the background
  bool checkRestart() const;  // whether it was there so long that the game must begin at the title
  void addLocalNotify();      // lives and tree are full
  void addLocalNotifyForever();
  static void cleanLocalNotify();
  int getfulltree_remaindt() const;  // seconds
  int getrain_remaindt() const { return std::max(getcloudDt(), 0); }
  void notify_pushinfo(const std::string& bonus);  // "item:count,item:count"
  void add_notify_bonus();
  void showPushAward(const std::unordered_map<std::string, std::string>& countsByItem);

  // --- logic_requests.cpp: what the server sets ---
  void nt_buttoncontrol();  // until the answer is there
  bool nt_main_button();    // the same; whether it asked
  void nt_config();         // the gift windows
  void nt_configrevive();
  void nt_getPostInfo();
  void nt_preload_notice();  // the channel's web page; Event::noticePreloaded tells when it can be shown
  static void nt_show_notice();
  void nt_test() {}

  // --- logic_pigeon.cpp: the pigeon's gifts (xin ge), 20 a day with five minutes between them ---
  bool getXgSt(int& secondsLeft, int& count, int& limit);  // whether one is there
  void recXgSt();                                          // one was taken

  // --- logic_levels.cpp: results of the levels, and the rewards for their stars ---
  void start_stage(int id, LevelClassify classify);
  // Without juice, as everywhere but in the juice event, the last two are -1. Always 0.
  int pass_stage(int id, int star, int score, int stageEnegy, int stageFruit, int stepFinish, int scoreFinish,
                 int propNum, int juice, int addMoves);
  void nopass_state(int id, int stepRetry, int target, int propNum);
  void task_stage(int, bool, int r1, int r2, int r3);  // results that count for a team task
  int getstarnumb(int from, int to) const;             // stars of these levels
  int levelKey() const;  // the current level in the ledger, where the three lines share one row of numbers
  void nt_passup(int id, int star, int score);
  // The player's record and the results that the server lacks, or all of them. Without force only
  // when something changed.
  void nt_submitdata(bool force, bool all);
  CfgStarRewardinfo get_starreward() const;  // the next one
  int fetch_starreward(bool testOnly);       // 1 when it is due
  void setStartReward(int stage);            // the chests on the map up to there count as taken
  void nt_getdata();                         // the results that the server keeps; asks until it answers

  // --- logic_tree.cpp: the fruit tree ---
  int get_fruit_speed(int treeLevel) const;  // an hour
  int genfruits(float seconds);              // whole fruit that grow meanwhile; the rest is kept
  int gentreeheight() const;
  int genstarnumb(int treeLevel) const;  // stars of the levels that belong to it; 0: of all
  bool canup() const { return player.getTreeLv() < getLvLimit() && canshowup(); }
  bool canshowup() const;  // as canup(), also for a tree that may grow no higher yet
  int treeup(int mode);    // 1 asks for the price, all others do it; -1 when that can't be
  void rainstart();
  void rainrecv();                                    // the server has told what the rain brings
  void addfruitdelay(int n, float);                   // counts the player's fruit up within two seconds
  void nt_fruitinfo(const std::string& playerId);     // "" is the own tree
  static constexpr int kFruitIsFreshFor = 30;         // seconds
  bool nt_fruitinfo_if();                             // the own, unless it is fresh; whether it asked
  void nt_grabfruit(int n);                           // tells of a harvest
  void nt_fruitshou(const std::string& unused = {});  // harvests (shou)
  void nt_shouFruitTrue();                            // and has counted it
  // Stars of the levels that belong to the tree as it is, and how many it needs to grow.
  int starNumOfTreeUp() const;
  int starNeedOfTreeup() const;
  bool starCanUp() const { return starNumOfTreeUp() >= starNeedOfTreeup(); }

  // --- logic_tree_house.cpp: the three seats for friends, from 0 ---
  void nt_treest();
  void nt_if_treest();                                      // at most every two minutes
  void nt_treeyq(const std::string& id, int seat);          // invites (yao qing)
  void nt_treehyyqcalcel(int seat, const std::string& id);  // takes that back
  void nt_treehydel(int seat, const std::string& id);
  void nt_treereport(int seat, const std::string& id);  // into treeReports[seat]
  void nt_treefruit(int seat, const std::string& id);
  void nt_treecall(int, const std::string&) {}

  // --- logic_visits.cpp: friends' trees, message boards (lyb, liu yan ban) and who grabbed fruit ---
  // 0 when the friend's tree (zai fang) was still known and is the visited one now; 1: ask the server.
  int getZfInfo(const std::string& id);
  void nt_fruitgrab(const std::string& id);
  void nt_friends_treetime();
  bool nt_friends_treetime_if();  // while none are known; whether it asked
  // Of the tree of a player, the own one too. Pages count from 1.
  void nt_lybget(int type, const std::string& id, int page, bool showWaiting);
  void nt_lybsend(int type, const std::string& id, const std::string& text, int priv);
  void nt_grabrecord(const std::string& id, int page);
  void nt_grabrank(const std::string& id);
  void addLybPageInfo(int page, const LybGetRsp& rsp) { lybPages[page] = rsp; }
  void addHyLybPageInfo(int page, const LybGetRsp& rsp) { hyLybPages[page] = rsp; }
  void addGrabPageInfo(int page, const GrabRecordRsp& rsp) { grabRecordPages[page] = rsp; }
  void addHyGrabPageInfo(int page, const GrabRecordRsp& rsp) { hyGrabRecordPages[page] = rsp; }
  int haveNewMessage() const;  // 1 on the own board, else 2 among those who grabbed, else 0

  // --- logic_friends.cpp: the lists of friends, and asking them for help ---
  void nt_friendlist(Done done = {});
  void nt_friendlist_ifneed(Done done = {});         // done is called at once when the list is fresh
  void nt_autofriendlist(Done done, bool force);     // and when there are proposals already
  bool nt_friendslist_other(const std::string& id);  // false when that player's list is known
  void nt_addfriend(const std::string& id, Done done = {});
  void nt_delfriend(Ids ids, Done done = {});  // they leave the list at once
  // Those of the players who are friends are asked for lives, or for help with the tree's next level.
  void nt_enegyhelp(const Ids& ids);
  void nt_enegyhelp(const std::string& id) { nt_enegyhelp(Ids{id}); }
  void nt_treeuphelp(const Ids& ids);
  void nt_treeuphelp(const std::string& id) { nt_treeuphelp(Ids{id}); }
  void nt_sendenegy(const std::string& id);
  void nt_directpush(const Ids& players, const std::string& text);

  // --- logic_mail.cpp: messages from players, and posts and rewards from the system (xt, xi tong) ---
  void nt_msglist(Done done = {});
  void nt_if_msglist(Done done = {});  // at most every two minutes; else done is called at once
  void handle_msglist();               // answers what needs no decision
  // With a Msg::Answer. Once the server has it, the messages are handled and their gifts granted.
  void nt_handlemsg(const std::string& msgid, int answer, Done done = {});
  void nt_handlemultymsg(const Ids& msgids, int type, int answer, int unused, Done done = {});
  void nt_handlemultymsg_auto(const Ids& msgids, int value, Done done = {});
  void treeUpMsgBack();  // uses up the help that came for the tree
  void nt_XtPost();
  void nt_XtRewardGet(const std::string& id, Done done = {});  // SubmitState::mailReward follows
  void dlXtImage();
  // Of xtRewards. The id is 1 for the juice event and 2 for the server's activity.
  void changeXtRewardState(int id, int level, int state);
  Rewards getRewardByIdLevel(int id, int level) const;

  // --- logic_contacts.cpp: friends (hy, hao you), and what the player did with each and when ---
  // Null for whom the player does not know.
  PlayerInfo* getHyById(const std::string& id) const { return friends.get(id); }
  PlayerInfo* getAutoHyById(const std::string& id) const { return autoFriends.get(id); }
  Msg* getMsgById(const std::string& msgId) const { return msgList.getMsgById(msgId); }
  FriendsListOther* getFriendsPlayer(const std::string& id);  // that player's friends
  bool isSwhy(const std::string& id) const;                   // has a seat in the tree house (shu wu)
  std::vector<std::string> getHySortList() const;             // by stars, the player among them
  int get_hy_limit(int treeLevel) const;                      // most friends; 0: at the tree as it is
  std::string get_subtime_desc(int time) const;               // "3 days ago"
  int rpnumb_msg() const { return msgList.getUnDoNumb(); }    // for the red dot (red point)

  // A stamp of funcTime, -1 when there is none. Whoever sets one saves them: savefunctime().
  int getfunctime(const std::string& key) const;
  void setfunctime(const std::string& key);  // to now
  void setfunctime(const std::string& key, int value) { funcTime.stamps[key] = value; }
  bool islimit_func(const std::string& key) const;  // set since the last daily reset

  bool issendadd(const std::string& id) const { return friendsSts.isSendAdd(id); }
  void setsendadd(const std::string& id) { friendsSts.setSendAdd(id, true); }
  void setsendenegy(const std::string& id);
  // Whether lives may be asked for, and help with the tree be sent: once a day.
  bool isreqenegy(const std::string& id) const { return !islimit_func(id + "_req_e"); }
  void setreqenegy(const std::string& id) { setfunctime(id + "_req_e"); }
  bool issendtreeup(const std::string& id) const { return !islimit_func(id + "_send_t"); }
  void settreeup(const std::string& id) { setfunctime(id + "_send_t"); }
  bool isxtpostread(const std::string& id) const { return getfunctime(id + "_xtpost_t") > 0; }
  void setxtpostread(const std::string& id) { setfunctime(id + "_xtpost_t"); }
  // The comments that fly over a friend's tree (dan mu) show once a day.
  bool isTodayDmShow(const std::string& id) const;
  void setDmTime(const std::string& id, int unused);
  // When the player last saw a friend's message board; 1 for never.
  int getHyLybTime(const std::string& id) const { return std::max(getfunctime(id + "_hyly_time"), 1); }
  void setHyLybTime(const std::string& id) { setfunctime(id + "_hyly_time"); }

  // --- logic_session.cpp: the login and the player's accounts ---
  void login();  // tries again every minute until there is a session
  void stop_trylogin();
  bool isBindedWx() const { return !player.getWxId().empty(); }
  bool isSetBindWx() const;  // or has no need to be
  static int getNetState();  // 0: no network
  void nt_login();           // once
  void nt_time();
  void fixCurrentTime();  // both clocks
  void nt_rename(const std::string& name);
  void nt_cleandata();  // wipes the player on the server
  // Logs in with a social account, of a pelora::social::SocialType or -1 for this build's. Done gets 0, or 1
  // when the platform did not tell who it is; it is not called when the login fails or the player is bound.
  // A screen withdraws it as it closes, and a login without one that ends later changes nothing.
  void nt_type_login(std::function<void(int)> done, int type);
  void nt_wxlogin(std::function<void(int)> done, int unused = 0);
  void nt_wxlogin_callback_cancel() { loginDoneFn = nullptr; }
  // The steps of that login
  void nt_callback_wxlogin(pelora::social::SocialRetCode code, const std::string& reason);
  void nt_callback_umlogin(bool success);  // of the community's own login
  void nt_update_userinfo(std::function<void(int)> done);
  void nt_wxloginSucc();
  void nt_getWxidState(const std::string& wxid);  // whether the server knows the account: getIsNewWx()
  void nt_bindwx(const std::string& wxid, const std::string& wxhead, const std::string& wxname);
  void bindwx_reward();  // asks for it, if the player is bound and has not had it
  void logout(bool unused = false);
  // Uploads what the device has and wipes it; Fm (feng mian) is the title. Offline nothing is wiped.
  void logoutToFm(bool unused = false);
  void logoff() {}
  // Ends the stay in the game (stay.h). A new title takes the place of all scenes, unless it runs already.
  static void backToTitle(bool fromResume = false);

  // --- logic_accounts.cpp: the device's and the server's player become one ---
  PlayerInfo& serverRecord() { return players[0]; }  // of the social account, as the last login told it
  PlayerInfo& deviceRecord() { return players[1]; }  // the player as he was at the social login
  PlatformInfoDate& platformUser() { return platformUsers[0]; }
  // The player goes on as this one. With getNeesSynData() afterwards, Command::getData is still to come.
  void nt_userDate(PlayerInfo record);
  void cleanLocalInfo();  // leaves a device without a player, but with its lives

  // --- logic_sign_in.cpp: this month's calendar, and the running week of logins ---
  // None of the requests changes signInfo but the plain one; the screens do, once the server has agreed.
  void nt_getSignInfo(bool showWaiting);
  void nt_sign(int day);
  // A step: 0 today, 1 in the week, 2 a day made up for, 3 one for a video. False while signInfo is not
  // known; it is asked for then.
  bool nt_newsign(int kind, bool showWaiting);
  void nt_logincontinue() { nt_newsign(1, true); }
  // Where a value is -1, the known one is sent.
  void nt_newsign_data(bool showWaiting, int monthcount, int monthrecount, int monthtime, int weeklycount,
                       int weeklytime, int rtype);
  // To make a day up is bq (bu qian).
  bool is_sign() const { return signInfo.monthflag == 1; }  // today
  int get_signdays() const { return signInfo.monthcount; }
  int getAlreadyBqCount() const { return signInfo.monthrecount; }
  int getVideoBqCount() const { return signInfo.videocount; }
  int get_FirstMonthLoginDate() const {
    return signInfo.monthtime != 0 ? signInfo.monthtime : serverClock.load();
  }
  bool is_continueSign() const { return signInfo.weeklyflag == 1; }
  int get_ContinueSignDays() const { return signInfo.weeklycount; }
  int get_FirstContinueSignDate() const {
    return signInfo.weeklytime != 0 ? signInfo.weeklytime : serverClock.load();
  }

  // --- logic_downloads.cpp: players' pictures and other files that the server names ---
  // Both fetch what is not there yet. The second gives 0 when it is.
  int nt_download_head(const std::string& name, const std::string& url);
  int nt_download_file(const std::string& name, const std::string& url);
  // A download has ended, whether the file is there or not.
  void notify_file_ok(const std::string& name) { dispatchEventDelay(Event::fileDownloaded, 0, 0, name); }
  void notify_head_ok(const std::string& name) { dispatchEventDelay(Event::headDownloaded, 0, 0, name); }

  // --- State that belongs to no record ---
  // Milliseconds since the device started, its sleep included. Tests put their own clock here.
  static int64_t (*deviceUptime)();
  // The clocks in seconds. The ticker thread counts them on; serverClock is 0 until the server told.
  std::atomic<int> localClock{0};
  std::atomic<int> serverClock{0};
  engine::Held<engine::Node> timerNode;  // owns all timers of Logic
  bool timeLoaded = false;               // timeRec was read at the start
  int pauseMidnightLeft = 0;             // seconds to midnight when the game last ran

  std::map<std::string, std::string> unwrittenTexts;  // by path, the newest of each save that failed
  std::set<std::string> unreadFiles;                  // paths of the save files that could not be read

  int pendingGrabFruit = 0;  // harvested, not yet confirmed by the server
  float fruitReportDt = 0;   // seconds since it was last reported
  bool dataChanged = true;   // since the player's data were last submitted
  int failCount = 0;         // in a row, on the level that is not passed yet
  int videoCount = 0;        // reward videos seen today

  std::map<int, int> dhmRewards;     // item and count from the last gift code (dui huan ma)
  std::map<int, int> notifyRewards;  // item and count from the notification that was tapped
  std::string communityReward;

  int socialType = -1;                // of the running social login; -1: not chosen
  PlatformInfoDate platformUsers[2];  // of this login, and a kept copy
  // Who can be invited on the social platform: name and address of the picture, by the picture's file
  // name; and those of them who were invited since the start.
  std::unordered_map<std::string, std::pair<std::string, std::string>> socialFriends;
  std::vector<std::string> socialFriendIds;

  std::unique_ptr<PayOrders> payOrders;  // several may be out, of one price point too

  // What to call when the login, share or invitation that runs now has ended.
  std::function<void(int)> loginDoneFn;
  std::function<void()> shareDoneFn;
  std::function<void(int)> socialInviteFn;
  std::string shareKind;   // the tag of the share that runs now, for the statistics
  int shareType = 0;       // its kind, which decides on the reward
  bool shareFlag = false;  // whether shareDoneFn is called after a failure too

  QuickTexts textMapA;  // ready-made texts of the own message board
  QuickTexts textMapB;  // and of a friend's

  static inline int64_t launchtimestart = 0;
  static inline int launchtime = 0;
  static inline int mIsAli = 0;            // 1: that channel's package; 2: the Java side said so
  static inline std::string notify_bonus;  // of a tapped notification, until it is granted
  static inline std::string _bindUserId;   // the inviter, until the server was told

 private:
  void scheduleTimers();

  static inline bool s_isInit = false;
  float bangHeight_ = -1;           // -1: not asked yet
  std::shared_ptr<Ticker> ticker_;  // ends before the clocks that it counts
};

// For the screens, which ask it in every other line.
inline Logic& logic() { return *Logic::getInstance(); }
