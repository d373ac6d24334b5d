#pragma once

#include <functional>

class Logic;

// For what nothing else would ask for again: sends a request now, and once a minute until it is answered. A
// newer one of the same name takes the place of the last.
using Sender = std::function<void(std::function<void(int)> done)>;
void sendUntilAnswered(Logic& logic, const char* name, Sender send);
