#pragma once

#include <string>
#include <vector>

// The phone around the game in a test: how it answers, what it hands in, and what the game asked of
// it (host/java). Unless a test says otherwise every ad loads, and every purchase, video, login and
// share succeeds. Answers come between two frames.
namespace phone {

enum class Answer {
  success,
  failure,
  cancel,
  none,  // no answer ever comes
  held,  // it comes with releaseAnswer()
};

// For everything of the kind that is asked from now on
void answerPayments(Answer answer);
void answerVideos(Answer answer);         // cancel: closed before its end
void answerFullScreenAds(Answer answer);  // success: tapped, cancel: closed, failure: never shown
void answerLogins(Answer answer);
void answerProfiles(Answer answer);  // the step after a login that tells who it is; can't be held
void answerShares(Answer answer);    // invitations too
void answerAdLoads(Answer answer);   // success, failure or none; ads that are loaded stay ready

bool releaseAnswer(Answer answer = Answer::success);  // to the oldest held question; false without one

// The social platforms
void setLoginTypes(const std::vector<int>& types);                                // usually 1 and 3
void setSocialAccount(const std::string& id, const std::string& name = "Robin");  // usually one a device
void setSocialFriends(const std::vector<std::string>& ids);                       // usually none

// What the app hands to the game by itself
void openInvitation(const std::string& inviterId);
void tapPushMessage(const std::string& action);  // "key=value,key=value"
void restorePurchase(int pricePoint, const std::string& userData);
void wakeUp();  // the ad networks' call when the player has been away

// Any other value that the game asks for: answer("PayManagerNative.isExitGame", "true").
void answer(const std::string& method, const std::string& value);

// The calls of "method" or "Class.method" so far, or all of them, each as Class.method("text", 1,
// {key=value}).
std::vector<std::string> calls(const std::string& method = "");
std::vector<std::string> openedAds();  // their positions
void forgetCalls();

// For the driver
void watch();   // the usual answers, no sheet; calls are recorded and not printed
void settle();  // gives all answers that are due

}  // namespace phone
