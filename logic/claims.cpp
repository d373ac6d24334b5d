/*
 * Notes reward claims in the settings store, so that one whose answer is late or missing can still
 * be settled after a restart. send() and sendAll() write the note before the request goes out;
 * Answer, the request's callback, then pays or drops it. Notes left over are resolved by state
 * replies: askForStates() requests them, takenBy() reads them before the reply is applied,
 * payTaken() pays afterwards. The list is loaded afresh for each step, and pay() gives goods only
 * while the note stands.
 */
#include "logic/claims.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "framework/main_handler.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/after_reply.h"
#include "logic/claim_rules.h"
#include "logic/logic.h"
#include "logic/one_save.h"
#include "net/entries.h"
#include "net/net.h"

namespace claims {

namespace {

constexpr const char* kKey = "claims";

// The kind is used as an index, so the table must list its rules in the order of Claim::Kind.
const ClaimRule& ruleOf(Claim::Kind kind) { return claimRules()[static_cast<size_t>(kind)]; }

// --- In the settings store ---

struct Note : Serialization {
  FIELDS_OF(Note)
  VALUE(std::string, player, key("player"))
  VALUE(std::string, kind, key("kind"))  // the name of its rule
  VALUE(std::string, id, key("id"))
  VALUE(int, level, key("level"))
  VALUE(std::string, goods, key("goods"))  // "102#30,103#500"

  bool parsejson(JsonValue& value) override { return fields::readJson(*this, value); }
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override {
    return fields::writeJson(*this, allocator, object);
  }
};

struct Notes : Serialization {
  FIELDS_OF(Notes)
  VALUE(std::vector<Note>, notes, key("notes"))

  bool parsejson(JsonValue& value) override { return fields::readJson(*this, value); }
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override {
    return fields::writeJson(*this, allocator, object);
  }
};

std::string textOf(const ItemList& goods) {
  std::vector<std::string> items;
  for (const auto& [id, count] : goods) items.push_back(joinNumbers({id, count}, '#'));
  return joinTexts(items, ',');
}

ItemList goodsOf(const std::string& text) {
  ItemList goods;
  for (const std::vector<std::string>& item : splitEntries(text))
    if (item.size() == 2) goods.push_back({leadingInt(item[0]), leadingInt(item[1])});
  return goods;
}

std::vector<Claim> load() {
  const std::string text = QMUserDefault::getInstance()->getStringForKey(kKey);
  Notes stored;
  if (!text.empty()) stored.parse(text);
  std::vector<Claim> claims;
  for (const Note& note : stored.notes) {
    // Notes hold the rule's name, not the kind's number, so reordering the enum leaves them
    // readable while renaming a rule orphans them. A note with an unknown name is skipped here and
    // disappears with the next store().
    const auto rule = std::ranges::find(claimRules(), note.kind, &ClaimRule::name);
    if (rule == claimRules().end()) continue;
    claims.push_back({.kind = rule->kind,
                      .id = note.id,
                      .level = note.level,
                      .goods = goodsOf(note.goods),
                      .player = note.player});
  }
  return claims;
}

void store(const std::vector<Claim>& claims) {
  Notes stored;
  for (const Claim& claim : claims) {
    Note& note = stored.notes.emplace_back();
    note.player = claim.player;
    note.kind = ruleOf(claim.kind).name;
    note.id = claim.id;
    note.level = claim.level;
    note.goods = textOf(claim.goods);
  }
  std::string text;
  if (!claims.empty()) stored.encode(text);
  QMUserDefault::getInstance()->setStringForKey(kKey, text);
  QMUserDefault::getInstance()->save();
}

// Level and goods don't count, so a claim built from kind, id and player alone finds its note. If
// the same claim was noted twice, forget() removes both.
bool isSame(const Claim& one, const Claim& other) {
  return one.kind == other.kind && one.id == other.id && one.player == other.player;
}

bool isNoted(const Claim& claim) {
  return std::ranges::any_of(load(), [&claim](const Claim& noted) { return isSame(noted, claim); });
}

void forget(const Claim& claim) {
  std::vector<Claim> claims = load();
  if (std::erase_if(claims, [&claim](const Claim& noted) { return isSame(noted, claim); }) > 0) store(claims);
}

bool isOut(Claim::Kind kind) {
  return std::ranges::any_of(ruleOf(kind).requests,
                             [](int command) { return command != 0 && Net::getInstanse()->awaits(command); });
}

// A login may bring another player than the one who stands on the device.
std::string whomItTellsOf(const Logic& logic, const Message& reply) {
  const auto* login = dynamic_cast<const LoginRsp*>(reply.obj.get());
  return login ? login->player.getId() : logic.player.getId();
}

void settle(Logic& logic, const Claim& claim, PaidBy how) {
  // Saving first means that an interruption before forget() cannot lose the goods. The event comes
  // last, when listeners already find the note gone.
  logic.saveplayer();
  forget(claim);
  logic.dispatchEvent(Event::claimPaid, how, claim.kind, claim.id);
}

// Once, and to nobody else.
void pay(Logic& logic, const Claim& claim, PaidBy how) {
  // Callers hand in copies made earlier, and the note may have been settled since; looking in the
  // store again keeps a second answer from paying twice.
  if (claim.player != logic.player.getId() || !isNoted(claim)) return;
  {
    const OneSave whole(logic);
    const ClaimRule& rule = ruleOf(claim.kind);
    for (const auto& [id, count] : claim.goods) {
      logic.addtool(id, count, false, 0);
      // With counts of 30 and -5, addtool() gets both, so the price is taken too, but the
      // statistics hear only of the 30.
      if (rule.isBonus && count > 0) logic.up_bonus_tool(id, count, 0, "");
    }
    if (rule.mark) rule.mark(logic, claim);
  }
  settle(logic, claim, how);
}

// The callback of their request. After a good result nothing is noted any more when it comes to its end.
struct Answer {
  Logic* logic;
  std::vector<Claim> claims;
  Done next;

  void operator()(int value) const {
    // Any other value drops the notes, so kBeforeEvent has to be the first value reported; in the
    // other order pay() would find no note and give nothing.
    for (const Claim& claim : claims) value == kBeforeEvent ? pay(*logic, claim, ownAnswer) : forget(claim);
    if (next) next(value);
  }
};

}  // namespace

// --- Claiming ---

bool send(Logic& logic, const Claim& claim, const std::function<void(Done)>& request, const Done& next) {
  if (!isNoted(logic, claim.kind, claim.id)) return sendAll(logic, {claim}, request, next);
  const ClaimRule& rule = ruleOf(claim.kind);
  // std::function needs a copyable callable and Watch cannot be copied, hence the shared pointer.
  // The watch starts before the state is asked for, so it hears a payment made by that reply.
  const auto goOn = [&logic, claim, request, next, watch = std::make_shared<Watch>(logic, claim)](int) {
    // A payment, or a note that still stands, ends the matter here. Only a note that went without
    // payment, as when takenBy() finds the claim open, leads to send() again, which then goes
    // through sendAll().
    if (!watch->sawPayment() && !isNoted(logic, claim.kind, claim.id)) send(logic, claim, request, next);
  };
  rule.ask(logic, goOn);
  return Net::getInstanse()->awaits(rule.state);
}

bool sendAll(Logic& logic, std::vector<Claim> claims, const std::function<void(Done)>& request,
             const Done& next) {
  if (claims.empty()) return request(next), true;
  const Claim::Kind kind = claims.front().kind;
  for (Claim& claim : claims) {
    // note() changes only its own copy, so the player is set here as well: Answer keeps these
    // claims, and pay() compares their player.
    claim.player = logic.player.getId();
    note(logic, claim);
  }
  request(Answer{&logic, claims, next});
  // Only the first claim's kind is looked up, so claims sent together must share their request
  // commands.
  if (isOut(kind)) return true;
  for (const Claim& claim : claims) forget(claim);  // without a session nothing is sent
  return false;
}

bool isNoted(const Logic& logic, Claim::Kind kind) {
  return std::ranges::any_of(
      load(), [&](const Claim& noted) { return noted.kind == kind && noted.player == logic.player.getId(); });
}

bool isNoted(const Logic& logic, Claim::Kind kind, const std::string& id) {
  return isNoted(Claim{.kind = kind, .id = id, .player = logic.player.getId()});
}

void askForStates(Logic& logic) {
  for (const Claim& claim : load()) {
    const ClaimRule& rule = ruleOf(claim.kind);
    // The state of the team tasks opens their screen.
    const bool waits =
        rule.state == Command::teamTasks || isOut(claim.kind) || Net::getInstanse()->awaits(rule.state);
    // Once a state request is waiting, further notes with the same state don't ask again.
    if (claim.player == logic.player.getId() && !waits) rule.ask(logic, {});
  }
}

void note(const Logic& logic, Claim claim) {
  claim.player = logic.player.getId();
  std::vector<Claim> claims = load();
  claims.push_back(std::move(claim));
  store(claims);
}

// --- Settling ---

void pay(Logic& logic, Claim::Kind kind) {
  for (const Claim& claim : load())
    if (claim.kind == kind) pay(logic, claim, ownAnswer);
}

void forget(const Logic& logic, Claim::Kind kind) {
  for (const Claim& claim : load())
    if (claim.kind == kind && claim.player == logic.player.getId()) forget(claim);
}

void settle(Logic& logic, Claim::Kind kind, const std::string& id) {
  // The claim carries no goods, so none are added. The save and the event follow even if no such
  // note exists.
  settle(logic, {.kind = kind, .id = id, .player = logic.player.getId()}, ownAnswer);
}

std::vector<Claim> takenBy(Logic& logic, const Message& reply) {
  std::vector<Claim> taken;
  for (const Claim& claim : load()) {
    const ClaimRule& rule = ruleOf(claim.kind);
    // A claim whose own request is still waiting is left to that answer.
    if (rule.state != reply.what || claim.player != whomItTellsOf(logic, reply) || isOut(claim.kind))
      continue;
    const ClaimState state = rule.read(*reply.obj, claim);
    // Taken claims stay noted until payTaken(), because pay() requires the note. An untold state
    // changes nothing.
    if (state == ClaimState::taken) taken.push_back(claim);
    if (state == ClaimState::open) forget(claim);
  }
  return taken;
}

void payTaken(Logic& logic, const std::vector<Claim>& taken) {
  for (const Claim& claim : taken) pay(logic, claim, serversState);
}

void refusedBy(const Message& answer) {
  // target() finds an Answer only if the callback is one directly; wrapped in another function it
  // would not be recognised, and the notes would stay.
  if (const auto* refused = answer.callback.target<Answer>())
    for (const Claim& claim : refused->claims) forget(claim);
}

Watch::Watch(Logic& logic, const Claim& claim)
    : logic_(logic),
      listener_(logic.addEventListener(
          Event::claimPaid, 0, "", this,
          [this, kind = claim.kind, id = claim.id](int, int, int paidKind, const std::string& paidId) {
            // Or-assignment keeps the flag set when another claim is paid later.
            sawPayment_ |= paidKind == kind && paidId == id;
            return 0;
          })) {}

// The listener captured this object's address, so it must not outlive it.
Watch::~Watch() { logic_.removeEventListener(Event::claimPaid, listener_); }

}  // namespace claims
