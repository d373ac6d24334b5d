#pragma once

#include <functional>
#include <string>

// The player as the phone's social login knows him.
struct umuserinfo {
  std::string id;
  std::string name;
  std::string headUrl;
};

// The game's calls to the app's activity, and the callbacks that wait for its answers. Without
// Java, or without the method there, a call does nothing. Engine thread only.
class CallHelper {
 public:
  using Result = std::function<void(bool success)>;
  using UserInfoResult = std::function<void(bool success, const umuserinfo& info)>;

  static void openWebView(const std::string& url);
  static void openSq(const std::string& text);  // the players' community
  static void sqLogin(const std::string& playerId);
  static void sqUpdataInfo(const std::string& name, const std::string& headPicture, int number);

  // Shares a link that carries this query. Only the latest share gets a result.
  static void umShare(const std::string& text, const std::string& picture, const std::string& query,
                      Result callback);
  static void umShareCircle(const std::string& text, const std::string& picture, const std::string& query,
                            Result callback);
  // Where shared links lead, without the query. Told by the start-up.
  static void setShareUrl(std::function<std::string()> shareUrl);

  // Prepare the phone's sharing and login, in one of four ways.
  static void umShareInit();
  static void umShareInitA();
  static void umShareInitB();  // after loading and after a social login
  static void umShareInitC();  // before a social login

  static void killSelf();  // ends the process
  static void testApp(const std::string& text);
  static void openComment() {}  // the store's page for ratings: this build has none

  // Who gets the next answers. A failed login is not reported.
  static void umLogin(Result callback);
  static void umGetUserinfo(UserInfoResult callback);

  // The answers.
  static void umShareNotify(bool success);
  static void umLoginNotify(bool success);
  static void umUserinfoNotify(bool success, const umuserinfo& info);
};
