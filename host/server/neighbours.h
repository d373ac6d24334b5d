#pragma once

#include "host/server/call.h"

// Players whom the operator made up, so that a lone player has trees to visit and scores to beat.
namespace host::neighbours {

// Before each request: they move in, play once a day, and say yes to all mail.
void live(const Call& call);

}  // namespace host::neighbours
