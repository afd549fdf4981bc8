#pragma once

/// What friends see of a player. The server stores one of these values below "presence/P" for each player.
constexpr int Away = 0, AtHome = 1, InAMatch = 2;
