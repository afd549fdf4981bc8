#pragma once

#include "server/records/Written.h"

/// What the players of a match send each other beside their turns. Each writes only under his own name.
namespace Talk {

/// He has paid for so many of that kind, which he may send from now on. Gifts and emoji are both called "c1",
/// "c2" and so on.
enum Kind { Gift, Emoji };
void addPaid(Change& change, const Caller& caller, Kind kind, const std::string& id, int count);

/// An emoji or a quick message: "<index>-<count>-<seat key>". Whose it is, its place says.
bool emoji(const Written& written);
/// "<receiver>#0#<gift>", and "~" behind it when it would be the same text again. Players are "p1" to "p4"
/// here.
bool gift(const Written& written);
/// A typed line, which is cleaned. Its key ends with the writer's seat key.
bool line(const Written& written);
/// He would like another match. This one is written for him.
void replay(const Written& written);
/// Counted for the tasks of the day: tokens, and who got which emoji and gift.
bool counter(const Written& written);

} // namespace Talk
