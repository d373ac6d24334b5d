#pragma once

#include "logic/logic.h"
#include "logic/replies/handlers.h"

// Handlers and steps that several families share.
namespace replies {

// The event tells the reply's result, and nothing changes.
inline Ending tellResult(Logic&, const DefaultMsg& reply) { return reply.getResult(); }

// One of Logic's records becomes the reply.
template <auto kRecord>
Ending keep(Logic& logic, Message& message) {
  const auto* reply =
      dynamic_cast<const std::remove_reference_t<decltype(logic.*kRecord)>*>(message.obj.get());
  if (!reply) return kQuiet;
  logic.*kRecord = *reply;
  return kDone;
}

// Fetches the picture of each entry's player, where there is one.
template <class Entries, class Entry>
void fetchHeads(Logic& logic, const Entries& entries, std::string Entry::*id, std::string Entry::*url) {
  for (const Entry& entry : entries)
    if (!(entry.*url).empty()) logic.nt_download_head(entry.*id, entry.*url);
}

}  // namespace replies
