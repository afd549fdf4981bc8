#pragma once

#include "match/PlayedMatch.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/roles.h"
#include "rooms/result/GameOverMultiplayer.h"

/// An online match of two that the server has decided and paid: both are at level 5, and the player had
/// 25,000 coins before it.
struct EndedMatch : PlayedMatch {
    static constexpr int Prize = 9000;

    RealTimeMultiplayer& link;
    GameOverMultiplayer& result;

    explicit EndedMatch(bool won, bool isPrivate = false)
        : PlayedMatch(GameModeEnum::BW, 60, 1, GameTypeEnum::MULTIPLAYER, 0),
          link(scene->make<RealTimeMultiplayer>()), result(open(won, isPrivate)) {}

private:
    GameOverMultiplayer& open(bool won, bool isPrivate) {
        Node_S stats{.multiplayerStats = {.level = 5, .xp = 75, .streak = 3}};
        localStorage().node_U = Users_Node{.isPrivateMatch = isPrivate,
                                           .Player1_Stats = stats,
                                           .Player2_Stats = stats,
                                           .curP_Name = "Meera",
                                           .opponent_name = "Asha"};
        userPrefs().PlayerStats().multiplayerStats = {
            .level = 5, .xp = won ? 155 : 75, .totalCoins = won ? 25000 + Prize : 25000};
        WinnerNode record{.winner_id = won ? "i" : "j",
                          .winAmount = {Prize},
                          .level = {5, 5},
                          .winXP = {80},
                          .levelXp = 75,
                          .winnerLevel = 5,
                          .currentXP = {155}};
        auto& opened = find<OnlineResults>()->gameOver(*scene, match(), won ? 0 : 2, record, 0);
        return dynamic_cast<GameOverMultiplayer&>(opened);
    }
};
