#pragma once

#include "records/TasksPojo.h"
#include "server/match/Match.h"

/// Tasks of the day, whose points open the chests of a period.
///
/// Everything is counted where the server sees it happen. A day and a period end whenever the player's
/// records are next looked at, and what he has earned in them and not collected is his then.
namespace Tasks {

/// He has done something of a kind, and perhaps of a kind within it.
void count(Change& change, const std::string& uid, TaskEntity::Kind kind, int subKind = 0, int times = 1);
/// He has said or given something to the others of a match. It counts once in each.
void countTalk(Change& change, const std::string& uid, const Path& match, TaskEntity::OfTalk what);
/// A match has ended that he has played to its end.
void countMatch(const Match& match, const std::string& uid, bool won, int64_t prize);

} // namespace Tasks
