#pragma once

#include "records/PlayerStatus.h"

/// All that a card says of him is as long as it gets.
inline const UserInPs LongestPlayer{.a = "3",
                                    .c = "IN",
                                    .n = "Wwwwwwwwwwwwwwwwww",
                                    .s = 999,
                                    .l = 999,
                                    .m = {.totalPlayed = 7000, .totalWon = 4997}};
