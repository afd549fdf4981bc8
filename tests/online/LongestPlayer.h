#pragma once

#include "records/PlayerStatus.h"

/// A player whose texts and numbers are as long as possible.
inline const UserInPs LongestPlayer{.avatarId = "3",
                                    .countryId = "IN",
                                    .name = "Wwwwwwwwwwwwwwwwww",
                                    .streak = 999,
                                    .level = 999,
                                    .multiplayerStats = {.totalPlayed = 7000, .totalWon = 4997}};
