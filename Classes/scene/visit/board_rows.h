#pragma once

#include <string>

#include "Classes/scene/common/ui.h"

class GrabRecordItem;
class LybItem;

// The rows that the own board and a friend's have in common. Each has its own screen files, whose names begin
// with "files": "ui/liuyanban" or "ui/zfliuyanban".

constexpr float kMessageRowHeight = 140;
constexpr float kGrabRowHeight = 123;

engine::Node* createMessageRow(const std::string& files, const LybItem& message);
engine::Node* createGrabRow(const std::string& files, const GrabRecordItem& grab, bool offersVisit);

// The picture "ctzwly" says that a list is empty.
enum class EmptyList { none, messages, grabs };
void showEmptyHint(const Ui& board, EmptyList list);

void askForVisit(const std::string& friendId);  // the main screen does the rest
