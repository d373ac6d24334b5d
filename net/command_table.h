#pragma once

#include <rapidjson/fwd.h>

#include "net/model_base.h"

// What belongs to each command of the game server (framework/names/commands.h): one row of one table for
// its address and the record that answers it. A new command needs a row here, or its replies are reported
// in the log. Any thread.

bool isKnownCommand(int cmd);

// With "%s" for the host and its port. Those without a row share an address.
const char* commandUrl(int cmd);

// The record that a reply to this command carries: a new one, filled from the reply's "body". Null for
// commands whose replies carry none, without a body, and when the record refuses it.
engine::Held<ModelBase> parseProto(int cmd, rapidjson::Document& reply);

// Whether the server says that the session has ended, in place of the command that it would answer.
bool isSessionError(int cmd);
