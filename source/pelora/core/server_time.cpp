/*
 * Asks the server for its time in seconds and derives microseconds from that. Any status but 200
 * leaves the caller's variable untouched.
 */
#include "source/pelora/core/server_time.h"

#include "source/pelora/core/http.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/text.h"

namespace pelora {

bool getServerTime(long long& seconds) {
  const http::response response = http::get(sdkSettings().configServer + "/getTime");
  if (response.status != 200) return false;
  long long answer = 0;
  stringToValue(response.body, answer);
  seconds = answer;
  return answer > 0;
}

bool getServerTimeMicros(long long& microseconds) {
  long long seconds = 0;
  if (!getServerTime(seconds)) return false;
  // A product that overflows goes only into the local variable, so the caller's value stays.
  if (__builtin_mul_overflow(seconds, 1'000'000, &seconds)) return false;
  microseconds = seconds;
  return true;
}

}  // namespace pelora
