#pragma once

#include "host/server/call.h"

// The fruit on the trees. It grows with the clock, so looking at a tree writes nothing.
namespace host::trees {

constexpr int kSeats = 3;  // in a tree house

struct Crop {
  int64_t number;   // counts the harvests
  int64_t grown;    // all that ever hung there; with the level's limit it is ripe
  int64_t grabbed;  // of that
  Rules::Tree level;

  bool isRipe() const { return grown >= level.limit; }
  int64_t hanging() const { return std::max<int64_t>(grown - grabbed, 0); }
  int64_t secondsToGo() const { return ((level.limit - grown) * kHour + level.anHour - 1) / level.anHour; }
};
Crop cropOf(const Call& call, PlayerId owner);

// These are about the caller's tree.
void plant(const Call& call);
void beginCrop(const Call& call, int64_t since);
void setGrown(const Call& call, int64_t fruit);  // it grows on from there

}  // namespace host::trees
