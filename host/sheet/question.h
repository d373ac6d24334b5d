#pragma once

#include <string>

namespace host {

// What a phone would settle with the player in another app or on a page of its own. The Java side
// asks it (host/java/phone/Questions.java), and on a desktop it is only pretended.
struct Question {
  enum class Kind { payment, video, fullScreenAd, login, share };

  int id = 0;
  Kind kind = Kind::payment;
  std::string subject;  // what is bought or shared; may be empty
  int price = 0;        // of a payment, in hundredths of the currency
};

// From now on each question waits on a sheet for the player. Until then it is answered at once, as the
// phone's settings say.
void letPlayerAnswer();

}  // namespace host
