#pragma once

#include "online/hud/OnlineTable.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/roles.h"
#include "rooms/result/GameOverMultiplayer.h"

/// The result of an online match that seat 0 has won or lost, of two or four. The server has paid: the winner
/// had 12,345,678 coins before it.
inline GameOverMultiplayer& openResult(bool won, bool fourSeats = false, bool isPrivate = false) {
    constexpr int Coins = 12345678, Prize = 1234567;
    openOnlineTable(0, fourSeats);
    app().tick(0.1, 0);
    localStorage().setPsNodeData(); // or the link would go there
    auto& scene = *app().scenes().root();
    scene.make<RealTimeMultiplayer>();
    app().tick(0.1, 0);

    Node_S stats{.multiplayerStats = {.streak = 12}};
    localStorage().node_U = Users_Node{.isPrivateMatch = isPrivate,
                                       .Player1_Stats = stats,
                                       .Player2_Stats = stats,
                                       .Player3_Stats = stats,
                                       .Player4_Stats = stats};
    userPrefs().PlayerStats().multiplayerStats = {
        .level = 128, .xp = won ? 1030 : 950, .totalCoins = won ? Coins + Prize : Coins, .totalGems = 99999};
    WinnerNode record{.winner_id = won ? "i" : "j",
                      .winAmount = {Prize},
                      .winXP = {80},
                      .levelXp = 950,
                      .levelXps = {950},
                      .winnerLevel = 128,
                      .winnerLevels = {128},
                      .Left = {0, 1}};
    auto& match = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>()).gameManager;
    for (int token = 0; token < 9; ++token) match.scores.setPlayerScore(0, Tokens::Black);
    int other = fourSeats ? 1 : 2;
    for (int kind : {Tokens::Red, Tokens::White, Tokens::White}) match.scores.setPlayerScore(other, kind);
    return dynamic_cast<GameOverMultiplayer&>(
        find<OnlineResults>()->gameOver(scene, match, won ? 0 : other, record, 0));
}
