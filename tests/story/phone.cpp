/*
 * Passes a test's wishes about the phone on to Java classes, and reads back what the game has
 * asked of them. The settings for answers, accounts and friends all end in answer() as a pair of
 * strings, the question and the reply to it. The log of calls is fetched from Java in pieces and
 * gathered in one list, which the functions that query or reset it share.
 */
#include "tests/story/phone.h"

#include <sstream>

#include "engine/java/call.h"
#include "source/pelora/core/java_call.h"

namespace phone {
namespace {

constexpr const char* phoneClass = "phone/Phone";

// Holds what earlier fetches brought, so that calls() can be asked again and still find it.
std::vector<std::string> recorded;

const char* nameOf(Answer answer) {
  // The names stand in the order of Answer, whose values are the index; a new value needs its name
  // at the same place.
  constexpr const char* names[] = {"SUCCESS", "FAILURE", "CANCEL", "NONE", "HELD"};
  return names[static_cast<int>(answer)];
}

template <class Value>
std::string joined(const std::vector<Value>& values) {
  std::ostringstream text;
  // The address tells the first element, which gets no comma: {1, 3} becomes "1,3", and an empty
  // list gives an empty text.
  for (const Value& value : values) text << (&value == values.data() ? "" : ",") << value;
  return text.str();
}

}  // namespace

void answer(const std::string& method, const std::string& value) {
  engine::java::call(phoneClass, "answer", {method, value});
}

void answerPayments(Answer how) { answer("answer.PAYMENT", nameOf(how)); }
void answerVideos(Answer how) { answer("answer.VIDEO", nameOf(how)); }
void answerFullScreenAds(Answer how) { answer("answer.FULL_SCREEN_AD", nameOf(how)); }
void answerLogins(Answer how) { answer("answer.LOGIN", nameOf(how)); }
void answerProfiles(Answer how) { answer("social.profile", nameOf(how)); }
void answerShares(Answer how) { answer("answer.SHARE", nameOf(how)); }
void answerAdLoads(Answer how) { answer("ads.load", nameOf(how)); }

bool releaseAnswer(Answer how) {
  return engine::java::call<bool>("phone/Questions", "release", {nameOf(how)});
}

void setLoginTypes(const std::vector<int>& types) { answer("social.types", joined(types)); }
void setSocialFriends(const std::vector<std::string>& ids) { answer("social.friends", joined(ids)); }
void setSocialAccount(const std::string& id, const std::string& name) {
  answer("social.account", id);
  answer("social.name", name);
}

void openInvitation(const std::string& inviterId) {
  engine::java::call("com/quimbel/game/GameActivity", "setUserId", {inviterId});
}
void tapPushMessage(const std::string& action) {
  engine::java::call("com/libPH/PHManagetNative", "tapMessage", {action});
}
void restorePurchase(int pricePoint, const std::string& userData) {
  pelora::callJava("com/quimbel/pay/manager/PayManagerNative", "restorePurchase", {pricePoint, userData});
}
void wakeUp() { pelora::callJava("com/quimbel/core/kinetic/jni/ADNative", "nativeGameAwaken"); }

std::vector<std::string> calls(const std::string& method) {
  std::istringstream lines(engine::java::call<std::string>(phoneClass, "takeCalls"));
  for (std::string line; std::getline(lines, line);) recorded.push_back(line);

  std::vector<std::string> found;
  for (const std::string& call : recorded) {
    const std::string name = call.substr(0, call.find('('));
    // The dot keeps whole names apart: "openAd" finds "Some.openAd" but not "Some.reopenAd".
    if (method.empty() || name == method || name.ends_with("." + method)) found.push_back(call);
  }
  return found;
}

std::vector<std::string> openedAds() {
  const std::string key = R"("positionName": ")";
  std::vector<std::string> positions;
  for (const std::string& call : calls("openAd")) {
    // The key ends with the quote that opens the value, so the value runs from there to the next
    // quote.
    const size_t start = call.find(key) + key.size();
    positions.push_back(call.substr(start, call.find('"', start) - start));
  }
  return positions;
}

void forgetCalls() {
  // Fetched and dropped, or the next calls() would bring these in.
  engine::java::call<std::string>(phoneClass, "takeCalls");
  recorded.clear();
}

void watch() {
  engine::java::call(phoneClass, "watch");
  engine::java::call(phoneClass, "stepAnswers");
  recorded.clear();
}

void settle() { engine::java::call(phoneClass, "settle"); }

}  // namespace phone
