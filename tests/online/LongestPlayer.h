#pragma once

#include "records/PlayerStatus.h"

/// A player whose texts and numbers are as long as possible.
inline const UserInPs LongestPlayer{.a = "3",
                                    .c = "IN",
                                    .n = "Wwwwwwwwwwwwwwwwww",
                                    .s = 999,
                                    .l = 999,
                                    .m = {.totalPlayed = 7000, .totalWon = 4997}};
