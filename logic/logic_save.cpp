#include "Classes/config/all_action_info.h"
#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "logic/one_save.h"
#include "source/pelora/core/encoding.h"

// A save file holds the text of one record in Base64 and nothing else. It is always replaced as a
// whole (engine::writeFile), so a kill or a full disk leaves the last good one.

namespace {

std::string pathOf(const std::string& name, bool isFullPath) {
  return isFullPath ? name : engine::files().writableFolder() + name;
}

// The local text of a record is its own, where it has one, else the JSON that the server speaks.
template <class Record>
bool writeText(Record& record, std::string& text) {
  if constexpr (requires { record.encodelocal(text); }) {
    return record.encodelocal(text);
  } else {
    return record.encode(text);
  }
}

template <class Record>
bool readText(Record& record, std::string& text) {
  if constexpr (requires { record.parselocal(text); }) {
    return record.parselocal(text);
  } else {
    return record.parse(text);
  }
}

template <class Record>
bool saveRecord(Logic& logic, const char* name, Record& record) {
  std::string text;
  return writeText(record, text) && logic.savefile(name, text, false);
}

template <class Record>
bool loadRecord(Logic& logic, const char* name, Record& record) {
  std::string text;
  return logic.loadfile(name, text, false) && readText(record, text);
}

// loadRecord() that logs how it went, with the text of a readable or unreadable file.
template <class Record>
bool loadLogged(Logic& logic, const char* name, Record& record, const char* title = "Logic::loaddata") {
  std::string text;
  if (!logic.loadfile(name, text, false)) return false;
  const bool good = readText(record, text);
  engine::log(engine::fillText(good ? "%s %s,%s\n" : "%s Fail format %s,%s\n", {title, name, text}));
  return good;
}

// The same for the records whose text is too long, or no text at all.
template <class Record>
bool loadLoggedShort(Logic& logic, const char* name, Record& record) {
  std::string text;
  if (!logic.loadfile(name, text, false)) return false;
  const bool good = readText(record, text);
  engine::log(engine::fillText("Logic::loaddata %s,%d\n", {name, good}));
  return good;
}

// For what the player has earned: a damaged file is set aside, and its record begins anew. What was read of
// it by half would take the place of the rest with the next save.
template <class Record>
bool loadWhole(Logic& logic, const char* name, Record& record) {
  const Record fresh = record;
  if (loadLoggedShort(logic, name, record)) return true;
  record = fresh;
  const std::string path = pathOf(name, false);
  if (!logic.unreadFiles.contains(path) && engine::holdsBytes(path))
    engine::renameFile(path, path + ".damaged");
  return false;
}

// One flipped bit can name a level far above his own, and the server would take him there. Who passed a level
// has also passed the one before, whatever his top level says.
void dropUnreachedLevels(Logic& logic) {
  auto& results = logic.passList.records;
  for (auto each = results.upper_bound(logic.player.getToplv()); each != results.end();)
    each = each->first == 1 || results.contains(each->first - 1) ? std::next(each) : results.erase(each);
}

template <auto kRecord>
bool write(Logic& logic, std::string& text) {
  return writeText(logic.*kRecord, text);
}

// What a level or a video has brought reaches the record only with its icon on the main screen. The file has
// it at once, or a player who leaves the game at the win would lose it.
bool writePlayer(Logic& logic, std::string& text) {
  if (logic.getStageFruit() == 0 && logic.getStageEnegy() == 0 && logic.getTmpDiamondAdd() == 0)
    return writeText(logic.player, text);
  PlayerInfo credited = logic.player;
  credited.setFruit(sumWithin(credited.getFruit(), logic.getStageFruit()));
  credited.setDiamond(sumWithin(credited.getDiamond(), logic.getTmpDiamondAdd()));
  if (logic.getStageEnegy() > 0) credited.addEnegy(logic.getStageEnegy());
  return writeText(credited, text);
}

bool writeClocks(Logic& logic, std::string& text) {
  TimeRec& rec = logic.timeRec;
  rec.settm_allplay(logic.getPlayDt());
  rec.settm_start(logic.getStartDt() / 1000);
  rec.settm_pre(logic.getPreDt() / 1000);
  rec.settm_enegy(logic.getEnegyDt());
  rec.settm_branch(logic.getbranchDt());
  rec.setst_cloud(static_cast<uint64_t>(logic.getcloudSt()));
  rec.settm_zdenegy(logic.getZdEnegyDt());
  rec.settm_xgsec(static_cast<uint64_t>(logic.getXgsec()));
  rec.settm_xgday(static_cast<uint64_t>(logic.getXgday()));
  rec.setxgcount(static_cast<uint64_t>(logic.getXgcount()));
  rec.settm_unlimitenegy(logic.getUnlimittime());
  rec.settm_shopreset(static_cast<uint64_t>(logic.getShopresettime()));
  if (const int server = logic.serverClock; server > 0) rec.settm_nettime(static_cast<uint64_t>(server));
  return rec.encode(text);
}

bool writeInviteFriends(Logic& logic, std::string& text) {
  const bool good = logic.inviteFriends.encodelocal(text);
  engine::log(engine::fillText("hybindlist  = %s ", {text}));
  return good;
}

struct SaveFile {
  const char* name;
  bool (*write)(Logic&, std::string&);
};

// By SaveKind, from 1.
constexpr SaveFile kSaveFiles[] = {
    {"player.dt", writePlayer},
    {"passlist.dt", write<&Logic::passList>},
    {"friendlist.dt", write<&Logic::friends>},
    {"autofriendlist.dt", write<&Logic::autoFriends>},
    {"branchlist.dt", write<&Logic::branchList>},
    {"time.dt", writeClocks},
    {"functime.dt", write<&Logic::funcTime>},
    {"fruitshop.dt", write<&Logic::fruitShop>},
    {"invitefriendlist.dt", writeInviteFriends},
    {"ranklist.dt", write<&Logic::rankList>},
    {"taskdaily.dt", write<&Logic::taskDaily>},
    {"tasktime.dt", write<&Logic::taskTime>},
    {"gamemedal.dt", write<&Logic::gameMedal>},
    {"chargeinfo.dt", write<&Logic::chargeInfo>},
    {"ranksplist.dt", write<&Logic::rankSpList>},
    {"gametreeup.dt", write<&Logic::treeUpInfo>},
    {"fxlvdata.dt", write<&Logic::fxLvData>},
    {"lynumdata.dt", write<&Logic::lyNum>},
};

}  // namespace

bool Logic::loadfile(const std::string& name, std::string& text, bool fullPath) {
  const std::string path = pathOf(name, fullPath);
  const std::optional<std::string> content = engine::files().read(path);
  if (!content) {
    if (engine::holdsBytes(path)) unreadFiles.insert(path);
    engine::log(engine::fillText("Logic::loadfile fail %s", {name}));
    return false;
  }
  unreadFiles.erase(path);
  text = pelora::base64Decode(*content);
  return true;
}

bool Logic::savefile(const std::string& name, const std::string& text, bool fullPath) {
  const std::string path = pathOf(name, fullPath);
  if (unreadFiles.contains(path)) return false;
  if (engine::writeFile(path, pelora::base64Encode(text))) {
    unwrittenTexts.erase(path);
    return true;
  }
  unwrittenTexts[path] = text;
  engine::log(engine::fillText("Logic::savefile error. %s", {name}));
  return false;
}

void Logic::wipefile(const std::string& name) {
  unreadFiles.erase(pathOf(name, false));
  savefile(name, "", false);
}

bool Logic::__savefile(int kind, int) {
  if (kind < 1 || kind > static_cast<int>(std::size(kSaveFiles))) return false;
  const SaveFile& file = kSaveFiles[kind - 1];
  std::string text;
  return file.write(*this, text) && savefile(file.name, text, false);
}

bool Logic::saveplayer() {
  if (OneSave::postpones()) return true;
  setNeedSavePlayer(false);
  return __savefile(SaveKind::player);
}

void Logic::saveplayerSoon() {
  if (getNeedSavePlayer()) return;
  setNeedSavePlayer(true);
  engine::post([this] { saveWhatWaits(); });
}

void Logic::saveWhatWaits() {
  if (getNeedSavePlayer()) saveplayer();
  const auto texts = unwrittenTexts;
  for (const auto& [path, text] : texts) savefile(path, text, true);
}

// Missing and broken files leave their record as it was made. The daily tasks are not read: the
// server tells them anew.
int Logic::loaddata() {
  loadWhole(*this, "player.dt", player);
  loadWhole(*this, "passlist.dt", passList);
  dropUnreachedLevels(*this);
  branchList.init(player.getTreeLv());
  loadLoggedShort(*this, "branchlist.dt", branchList);
  timeLoaded = loadLogged(*this, "time.dt", timeRec);
  loadLogged(*this, "functime.dt", funcTime);
  loadLogged(*this, "fruitshop.dt", fruitShop);
  if (loadLogged(*this, "friendlist.dt", friends)) friends.sort();
  if (loadLogged(*this, "autofriendlist.dt", autoFriends)) autoFriends.sort();
  loadLogged(*this, "invitefriendlist.dt", inviteFriends);
  loadLogged(*this, "feetool.dt", feeTool, "Logic::feetool");
  actionInfo.initData();
  loadLogged(*this, "actioninfo.dt", actionInfo, "Logic::actioninfo");
  loadLogged(*this, "ranklist.dt", rankList);
  loadLogged(*this, "ranksplist.dt", rankSpList);
  loadLogged(*this, "tasktime.dt", taskTime);
  loadLogged(*this, "gamemedal.dt", gameMedal);
  loadLogged(*this, "chargeinfo.dt", chargeInfo, "Logic::actioninfo");
  loadLogged(*this, "gametreeup.dt", treeUpInfo);
  loadLogged(*this, "fxlvdata.dt", fxLvData);
  loadLogged(*this, "lynumdata.dt", lyNum);
  pendingGrabFruit = QMUserDefault::getInstance()->getIntegerForKey("k_1");
  loadPushRec();
  pushRec.check_when_clean();
  savePushRec();
  AllActionInfo::getInstance()->loadLevelInfo();
  loadStageReward();
  loadPageOpen();
  return 0;
}

bool Logic::loadPushRec() { return loadRecord(*this, "pushrec.dt", pushRec); }
bool Logic::savePushRec() { return saveRecord(*this, "pushrec.dt", pushRec); }
bool Logic::loadStageReward() { return loadRecord(*this, "stagereward.dt", stageReward); }
bool Logic::saveStageReward() { return saveRecord(*this, "stagereward.dt", stageReward); }
bool Logic::loadPageOpen() { return loadRecord(*this, "pageopen.dt", pageOpen); }
bool Logic::savePageOpen() { return saveRecord(*this, "pageopen.dt", pageOpen); }
bool Logic::loadSkinInfo() { return loadRecord(*this, "skininfo.dt", skinInfo); }
bool Logic::saveSkinInfo() { return saveRecord(*this, "skininfo.dt", skinInfo); }
bool Logic::loadFeeTool(int) { return loadRecord(*this, "feetool.dt", feeTool); }
bool Logic::saveFeeTool(int) { return saveRecord(*this, "feetool.dt", feeTool); }
bool Logic::loadActionData() { return loadRecord(*this, "actioninfo.dt", actionInfo); }

bool Logic::saveActionData() {
  const bool good = saveRecord(*this, "actioninfo.dt", actionInfo);
  nt_subtmitActivity();
  return good;
}

void Logic::setPageOpenState(int id, int state) {
  pageOpen.addIdState(id, state);
  savePageOpen();
}
