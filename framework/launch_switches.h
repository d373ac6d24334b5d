#pragma once

// What the launch decides about this build, asked all over the game. Logic is one of these, so
// callers that know it say Logic::isEn(). Set on the engine thread, before the first screen.
class LaunchSwitches {
 public:
  // The edition: 1 is the English one, everything else the Chinese one.
  static void setEn(int language) { s_language = language; }
  static bool isEn() { return s_language == 1; }

  // Sold in a store that wants prices in the player's own currency.
  static void setGooglePlay(bool on) { b_googlePlay = on; }
  static bool IsGooglePlay() { return b_googlePlay; }

  static void setNeedLogin(bool on) { b_needlogin = on; }
  static bool IsNeedLogin() { return b_needlogin; }

  static void setIsSdk(bool on) { b_isSdk = on; }
  static bool IsSDK() { return b_isSdk; }

 protected:
  static inline int s_language = 0;
  static inline bool b_googlePlay = false;
  static inline bool b_needlogin = true;
  static inline bool b_isSdk = false;
};
