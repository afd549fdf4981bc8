#pragma once

#include "server/Rights.h"

/// What the players of a match send each other beside their turns. Each writes only under his own name.
namespace Talk {

/// An emoji or a quick message: "<index>-<count>-<seat key>". Whose it is, its place says.
bool emoji(const Written& written);
/// "<receiver>#0#<gift>", and "~" behind it when it would be the same text again. Players are "p1" to "p4"
/// here.
bool gift(const Written& written);
/// A typed line. Its key ends with the writer's seat key.
bool line(const Written& written);
/// He would like another match. This one is written for him.
void replay(const Written& written);
/// Counted for the tasks of the day: tokens, and who got which emoji and gift.
bool counter(const Written& written);

} // namespace Talk
