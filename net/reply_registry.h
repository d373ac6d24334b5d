#pragma once

#include <rapidjson/fwd.h>

#include "net/model_base.h"

// The record that a reply to this command carries: a new one, filled from the reply's "body". Null for
// commands whose replies carry none, without a body, and when the record refuses it. Any thread.
engine::Held<ModelBase> parseProto(int cmd, rapidjson::Document& reply);

// Whether the server says that the session has ended, in place of the command that it would answer.
bool isSessionError(int cmd);
