#pragma once

#include "records/TasksPojo.h"
#include "server/numbers/MatchKind.h"
#include "server/records/Change.h"

/// Daily tasks, whose points open chests. New tasks come every day, and new chests every few days.
///
/// The server counts all events itself. Before tasks or chests are replaced, the player gets everything that
/// they have earned but not collected.
namespace Tasks {

/// Counts an action of the player for their tasks. `subKind` distinguishes actions of the same kind.
void count(Change& change, const std::string& uid, TaskEntity::Kind kind, int subKind = 0, int times = 1);
/// Counts a message, emoji or gift that the player has sent in a match. Each task counts only the first one
/// in a match. `number` identifies the emoji or gift.
void countTalk(Change& change, const std::string& uid, const Path& match, TaskEntity::OfTalk talkKind,
               int number = 0);
void countPurchase(Change& change, const std::string& uid, const std::string& product);
/// A match that the player has played to its end.
struct MatchResult {
    MatchKind kind;
    int64_t prize = 0;
    bool isWon = false;
    int64_t coins = 0;      ///< coins that the player has won
    bool metPeople = false; ///< at least one of the other players was a person
};
void countMatch(Change& change, const std::string& uid, const MatchResult& match);

} // namespace Tasks
