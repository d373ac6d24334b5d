#pragma once

namespace pelora {

// Both ask the configuration server's clock and wait for the answer (up to a minute): for
// background threads. False when it gave no time; a server that answers nonsense still sets
// `seconds`, to 0 or below.
bool getServerTime(long long& seconds);
bool getServerTimeMicros(long long& microseconds);

}  // namespace pelora
