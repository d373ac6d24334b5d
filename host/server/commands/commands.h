#pragma once

#include <span>

#include "framework/names/commands.h"
#include "host/server/call.h"

// What the server does for each command. A file of this folder has the handlers of one theme and ends with
// their table.
namespace host {

// Gives the reply's content, or throws a Refusal.
using Handler = json (*)(const Call& call);
Handler handlerOf(int command);  // null for an unknown one

struct Route {
  int command;
  Handler handler;
};
using Routes = std::span<const Route>;

extern const Routes accountRoutes, activityRoutes, boardRoutes, friendRoutes, invitationRoutes, juiceRoutes,
    mailRoutes, operatorRoutes, progressRoutes, shopRoutes, sideLineRoutes, taskRoutes, teamRoutes,
    treeHouseRoutes, treeRoutes;

// The numbers of the body under these keys, none of them below 0.
json countsIn(const Call& call, std::initializer_list<const char*> keys);

// The page that "page" asks for, of a list that comes in pages from 1.
struct Page {
  static constexpr int kLength = 10;

  explicit Page(const Call& call) : number(std::max(call.number("page"), 1)) {}
  int64_t start() const { return (number - 1) * kLength; }
  json reply(PlayerId owner, json entries, int64_t entriesOnAllPages) const;

  int64_t number;
};

}  // namespace host
