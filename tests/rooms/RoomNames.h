#pragma once

#include "shell/SceneManager.h"

/// The scene with the home screen.
constexpr auto Home = SceneManager::maineMenuSceneName2;
/// Ids of bets, named after their fee in coins.
constexpr int Bet2000 = 4, Bet2500 = 5, Bet5000 = 6, Bet10000 = 7, Bet20000 = 9, Bet25000 = 10, Bet50000 = 11;
/// Numbers that players enter to join a private room.
constexpr auto RoomNumber = "12345678", OtherNumber = "87654321";
