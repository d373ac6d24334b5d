/*
 * Finds the handler for a command by going through the tables of all themes, and holds helpers for
 * replies and counts. A new theme has to be added to the list in handlerOf, or its commands stay
 * unknown.
 */
#include "host/server/commands/commands.h"

namespace host {

Handler handlerOf(int command) {
  for (const Routes routes : {accountRoutes, activityRoutes, boardRoutes, friendRoutes, invitationRoutes,
                              juiceRoutes, mailRoutes, operatorRoutes, progressRoutes, shopRoutes,
                              sideLineRoutes, taskRoutes, teamRoutes, treeHouseRoutes, treeRoutes})
    for (const Route& route : routes)
      if (route.command == command) return route.handler;
  return nullptr;
}

json countsIn(const Call& call, std::initializer_list<const char*> keys) {
  // A missing key gives 0, while a single negative number refuses the whole request.
  json counts = json::object();
  for (const char* key : keys) counts[key] = call.count(key);
  return counts;
}

json Page::reply(PlayerId owner, json entries, int64_t entriesOnAllPages) const {
  // The division rounds up: 21 entries give (21 + 9) / 10 = 3 pages. An empty list still has one
  // page.
  return {{"optid", std::to_string(owner)},
          {"page", number},
          {"maxpage", std::max<int64_t>((entriesOnAllPages + kLength - 1) / kLength, 1)},
          {"sum", entriesOnAllPages},
          {"info", std::move(entries)}};
}

}  // namespace host
