#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/files/file_source.h"
#include "logic/logic.h"

// Boards of one kind by a number, a level or a period: in memory for the run, and each in a file of its own
// for when there is no network. This is only the way to them; Logic holds the boards.
template <class Board>
struct RankCache {
  Logic& logic;
  std::map<int, Board>& boards;
  std::string folder;  // in the writable one, with its "/"
  std::function<std::string(int number)> fileName;
  std::function<void(int number)> askServer;
  std::function<bool(const Board&)> isOfThisKind;  // of a board from a file, like the next one
  std::function<bool(const Board&)> isOutOfDate;   // it still serves while the server is asked

  // Null when only the server has it.
  Board* get(int number) const {
    if (const auto known = boards.find(number); known != boards.end()) return &known->second;
    Board* saved = load(number) ? &boards.at(number) : nullptr;
    if (!saved || isOutOfDate(*saved)) askServer(number);
    return saved;
  }

  // A board that is in memory already stays.
  bool load(int number) const {
    std::string text;
    Board board;
    if (!logic.loadfile(path(number), text, true) || !board.parselocal(text) || !isOfThisKind(board))
      return false;
    boards.emplace(number, std::move(board));
    return true;
  }

  // False also for a board that has nothing to show.
  bool save(int number) const {
    std::string text;
    Board* board = get(number);
    return board && board->encode(text) && logic.savefile(path(number), text, true);
  }

  std::string path(int number) const {
    const std::string where = engine::files().writableFolder() + folder;
    engine::createFolder(where);
    return where + fileName(number);
  }
};
