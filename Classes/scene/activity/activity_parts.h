#pragma once

#include <cstdint>
#include <string_view>

#include "Classes/scene/common/ui.h"
#include "logic/grants.h"

class ActionRankItem;

// What the screens of the activity have in common.
namespace activity {

inline constexpr int kPodiumPlaces = 3;
inline constexpr float kRowHeight = 85;
inline constexpr int64_t kHour = 3600;

int64_t endOfCycle(int cycle);  // seconds since 1970; that of cycle 0 is the activity's start
ItemList rewardOfPlace(int place);

void showPlayer(engine::Image* head, engine::AnyText* name, const ActionRankItem& entry);
void fillRow(const Ui& row, const ActionRankItem& entry, int place);  // all but the reward

// An item's picture, and its count in a strip whose "/" is the sign for "times". Both are hidden for an
// item that the table lacks; the count may have no name.
void showItem(const Ui& ui, std::string_view icon, std::string_view count, CountedItem item);

void addBackground(engine::Node& screen, const char* picture);  // fills the window, from its top down

// Rankings load many players' pictures.
void dropUnusedPicturesOften(engine::Node& screen);

}  // namespace activity
