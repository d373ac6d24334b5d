#pragma once

#include <algorithm>
#include <atomic>
#include <ctime>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/counted.h"
#include "framework/launch_switches.h"
#include "framework/logic_evt.h"
#include "framework/message_dispatcher.h"
#include "framework/singleton.h"
#include "logic/logic_records.h"
#include "logic/logic_state.h"
#include "logic/platform_info_date.h"
#include "logic/quick_texts.h"

class CfgStarRewardinfo;
class ConfigTaskDailyInfo;
class Ticker;
enum class LevelClassify;
namespace engine {
class Node;
class Value;
}  // namespace engine
namespace pelora {
struct AppUpdateInfo;
}

// The centre of the game outside its levels: the state (LogicState, LogicRecords and the members
// here), every operation on it, and the event bus on which the screens hear of changes. There is
// one, CSingleton<Logic>::getInstance(). Engine thread only, but for what says otherwise.
//
// Each group of operations below is defined in the file that stands above it.
class Logic : public CSingleton<Logic>,
              public MessageDelegator,
              public LogicEvt,
              public LogicState,
              public LogicRecords,
              public LaunchSwitches {
 public:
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
  // Failures in a row; 0 for a level that was passed once.
  int getFailCounts(int level) const { return passList.findPassrec(level) ? 0 : failCount; }

  // --- logic_replies.cpp: what the server's replies change ---
  void msgHandler(Message* message) override;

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
  // Reads or writes one file whole. A name counts from the writable folder unless it is a full path.
  bool loadfile(const std::string& name, std::string& text, bool fullPath);
  bool savefile(const std::string& name, const std::string& text, bool fullPath);
  bool __savefile(int kind, int unused = 0);  // kinds 1 to 18, see the table there
  bool saveplayer();
  bool savefriends() { return __savefile(3); }
  bool savefriends_auto() { return __savefile(4); }
  bool savetime() { return __savefile(6); }
  bool savefunctime() { return __savefile(7); }
  bool savefruitshop() { return __savefile(8); }
  bool saveinvitefriends() { return __savefile(9); }
  bool saveGameMedalData() { return __savefile(13); }
  bool saveTreeUpInfo() { return __savefile(16); }
  bool saveFxlvdata() { return __savefile(17); }
  bool saveLyNum() { return __savefile(18); }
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
  // Items of any kind, currencies and event lives too. The stamp says since when a timed item counts;
  // 0 is now. Without saveNow the record is saved within 5 s.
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

  // --- logic_events.cpp: what the server must learn of the juice event and the side-line levels ---
  bool nt_subtmitActivity();  // when something changed; false while a new day of the event begins
  void nt_FxDataGet();
  void nt_FxDataSubmit(bool showWaiting);

  // --- logic_tasks.cpp: the player's task book ---
  static const ConfigTaskDailyInfo* getTaskInfo(int id);  // a row of the table, null when it lacks one
  // Both mark the record as changed since the server was told.
  bool saveDailyTaskData();
  bool saveTimeTaskData();
  void sumbitDailyTask() {}  // of a new list; the server is not told of it at present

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

  // --- logic_payment.cpp: prices, and what the player paid ---
  // All money is in hundredths of the currency. -1 when that way of paying does not sell the thing;
  // 0 is the usual way, 12 the first that has a number of 100 or more.
  int getPriceById(int id, int payType) const;
  int getRechagePrice();              // paid in all; above 0 also where no ads could be bought off
  int64_t getLastChargeTime() const;  // now, for who never paid

  // --- logic_ads.cpp: which ads may show, by the name of their position ---
  bool isAdReady(const std::string& position, bool anyPlayer);  // else only for who never paid
  bool isVedioAdReady(const std::string& position) const;       // a video for a reward
  int getVideoLimitNum(const std::string& position) const;      // in a day; -1: no limit
  // Whether an ad (0) or a video for a reward (1) is due at a level; -1 asks for no level.
  bool isAd(const std::string& position, int level, int isVideo);

  // --- logic_channels.cpp: what this build and its sales channel offer ---
  bool is_fx() const;  // social login
  bool is_share() const;
  std::string getShareUrl() const;  // "" when there is nothing to share

  // --- logic_start.cpp: the start ---
  // Called whenever the title scene shows. The first call loads everything and sets the clocks going,
  // later ones begin another session. Always true.
  bool init();

  // --- logic_clocks.cpp: time goes on, in the game and while it is away ---
  void update(float);                    // the tick, once a second; it measures by itself how long it was
  void countSecond();                    // of localClock and serverClock; any thread
  void zfTimeUpdate(float dt);           // the trees of the friends
  void genoffline(uint64_t preSeconds);  // what grew since the last run ended, at this uptime
  void resume();                         // the app is back in the foreground
  void delay_notify_bonus();             // grants notify_bonus once the main screen shows

  // --- logic_requests.cpp: what the game asks the server for again and again ---
  void nt_buttoncontrol();  // until the answer is there
  void nt_getActivityMedal();
  void nt_getActivity();
  bool nt_getActivityRankAll();  // false when the rankings are still fresh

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
  void nt_passup(int id, int star, int score);
  // The player's record and the results that the server lacks, or all of them. Without force only
  // when something changed.
  void nt_submitdata(bool force, bool all);
  CfgStarRewardinfo get_starreward() const;  // the next one
  int fetch_starreward(bool testOnly);       // 1 when it is due

  // --- logic_tree.cpp: the fruit tree ---
  int get_fruit_speed(int treeLevel) const;  // an hour
  int genfruits(float seconds);              // whole fruit that grow meanwhile; the rest is kept
  int gentreeheight() const;
  int genstarnumb(int treeLevel) const;  // stars of the levels that belong to it; 0: of all
  bool canup() const { return player.getTreeLv() < getLvLimit() && canshowup(); }
  bool canshowup() const;  // as canup(), also for a tree that may grow no higher yet
  int treeup(int mode);    // 1 asks for the price, all others do it; -1 when that can't be
  void rainstart();
  void rainrecv();                                 // the server has told what the rain brings
  void addfruitdelay(int n, float);                // counts the player's fruit up within two seconds
  void nt_fruitinfo(const std::string& playerId);  // "" is the own tree
  void nt_grabfruit(int n);                        // tells of a harvest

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

  // The daily sign-in, of this month and of the running week of logins. To make a day up is bq (bu qian).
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
  void notify_file_ok(const std::string& name) { dispatchEventDelay(200108, 0, 0, name); }
  void notify_head_ok(const std::string& name) { dispatchEventDelay(200035, 0, 0, name); }

  // --- State that belongs to no record ---
  // Milliseconds since the device started, its sleep included. Tests put their own clock here.
  static int64_t (*deviceUptime)();
  // The clocks in seconds. The ticker thread counts them on; serverClock is 0 until the server told.
  std::atomic<int> localClock{0};
  std::atomic<int> serverClock{0};
  engine::Held<engine::Node> timerNode;  // owns all timers of Logic
  bool timeLoaded = false;               // timeRec was read at the start
  int pauseMidnightLeft = 0;             // seconds to midnight when the app went away; 0: it did not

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
  // The friends from the social platform: two texts by id, and the ids in order.
  std::unordered_map<std::string, std::pair<std::string, std::string>> socialFriends;
  std::vector<std::string> socialFriendIds;

  // What to call when the login, purchase, share or invitation that runs now has ended.
  std::function<void(int)> loginDoneFn;
  std::function<void(int)> payDoneFn;
  std::function<void()> shareDoneFn;
  std::function<void(int)> socialInviteFn;
  std::string shareKind;   // of the share that runs now, for the statistics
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
  void scheduleFirstRequests();

  static inline bool s_isInit = false;
  float bangHeight_ = -1;           // -1: not asked yet
  std::shared_ptr<Ticker> ticker_;  // ends before the clocks that it counts
};
