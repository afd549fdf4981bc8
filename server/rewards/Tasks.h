#pragma once

#include "records/TasksPojo.h"
#include "server/numbers/MatchKind.h"
#include "server/records/Change.h"

/// Tasks of the day, whose points open the chests of a period.
///
/// Everything is counted where the server sees it happen. A day and a period end whenever the player's
/// records are next looked at, and what he has earned in them and not collected is his then.
namespace Tasks {

/// He has done something of a kind, and perhaps of a kind within it.
void count(Change& change, const std::string& uid, TaskEntity::Kind kind, int subKind = 0, int times = 1);
/// He has said or given something to the others of a match: the gift or emoji of that number, from 1. It
/// counts once in each.
void countTalk(Change& change, const std::string& uid, const Path& match, TaskEntity::OfTalk what,
               int number = 0);
void countPurchase(Change& change, const std::string& uid, const std::string& product);
/// A match that a player has played to its end.
struct Played {
    MatchKind kind;
    int64_t prize = 0;
    bool isWon = false;
    int64_t coins = 0;      ///< that he has won
    bool metPeople = false; ///< not all the others were automatic
};
void countMatch(Change& change, const std::string& uid, const Played& match);

} // namespace Tasks
