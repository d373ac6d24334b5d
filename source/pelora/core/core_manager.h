#pragma once

#include <functional>
#include <string>

namespace pelora {

// Starts the SDK, counts the time in which the game is played, and passes requests between the
// game and the app's Java side. There is no instance. Any thread.
class CoreManager {
 public:
  using TextCallback = std::function<void(const std::string&)>;

  // The foundation of the SDK, in its order. The launch and the Java side both call it; what must
  // happen once happens on the first call.
  static void init();

  // 1: the game became active; any other state: it was left. Adds the seconds between to the
  // preference "gametimes", then tells the listeners, on this thread.
  static void setActive(int state);
  static void addActiveStateListener(std::function<void(int)> listener);

  static void gameExit();  // leaves the game and tells the app's loader

  // The app grants a reward or asks the game to go somewhere. The callback that is set by then
  // gets the text, on the main thread.
  static void setRewardCallback(TextCallback callback);
  static void setJumpCallback(TextCallback callback);
  static void giveReward(std::string text);
  static void jumpTo(std::string text);

  // Reports to Java how a configuration came out. Types: 0 channel, 1 ads, 2 cross-promotion.
  // Result 0 is success, any other the service's own number.
  static void configLoadCallback(int type, int result);

  static void setGameName(const std::string& name);
  static std::string getGameName();

  // Pages, mail and downloads, shown by the Java side. Without an address no page is opened.
  static void openUrl(const std::string& url);
  static void openInnerUrl(const std::string& url);
  static void openDialogWeb(const std::string& url, const std::string& text);
  static void openActivityWeb(const std::string& url, const std::string& text);
  static void openEmail(const std::string& first, const std::string& second);
  static void downloadApp(const std::string& url);
  static void openQuestionFeedback();  // the maker's page for questions
};

}  // namespace pelora
