#pragma once

#include "backend/hub/ServerEvents.h"
#include "online/hud/OnlineTable.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/roles.h"
#include "rooms/result/GameOverMultiplayer.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/StoredMatch.h"

/// An ended online match of the player in seat 0. The player has level 128, and had 12,345,678 coins after
/// the fee was paid.
struct EndedMatch {
    static constexpr int Coins = 12345678, Prize = 1234567, Level = 128, XpForNextLevel = 1500;
    static constexpr const char *EliteChest = "e", *GrandMasterChest = "gm";

    bool won = true, fourSeats = false, isPrivate = false;
    bool isOfPair = false; ///< two friends have played against another pair
    int xpBefore = 950;
    std::string chest = {};  ///< type of the chest that the player has won
    int moneyBoxCoins = 0;   ///< coins that went into the player's money box
    int prize = Prize;       ///< 0 if the winner has reached the daily limit
    bool endedEarly = false; ///< a player left so early that the match brings no experience

    int xpGained() const { return isPrivate || isOfPair || endedEarly ? 0 : won ? 80 : 10; }

    /// Returns the account's statistics before or after the match.
    MultiplayerStats_Node stats(bool isOver) const {
        MultiplayerStats_Node stats{
            .level = Level, .xp = xpBefore, .totalCoins = Coins, .streak = 12, .totalGems = 99999};
        if (!isOver) return stats;
        if (!isPrivate) ++stats.totalPlayed;
        if (won) stats.totalCoins += prize;
        stats.xp += xpGained();
        if (stats.xp < XpForNextLevel) return stats;
        stats.xp -= XpForNextLevel;
        ++stats.level;
        return stats;
    }

    GameOverMultiplayer& open() const {
        openOnlineTable(0, fourSeats);
        app().tick(0.1, 0);
        localStorage().setPsNodeData(); // otherwise, the game would rejoin the match
        auto& scene = *app().scenes().root();
        scene.make<RealTimeMultiplayer>();
        app().tick(0.1, 0);

        Node_S atStart{.multiplayerStats = stats(false)};
        localStorage().node_U = Users_Node{.isPrivateMatch = isPrivate,
                                           .Player1_Stats = atStart,
                                           .Player2_Stats = atStart,
                                           .Player3_Stats = atStart,
                                           .Player4_Stats = atStart};
        auto after = stats(true);
        onlineStats() = after;
        WinnerNode record{.winner_id = won ? "i" : "j",
                          .winAmount = {prize},
                          .level = {after.level},
                          .winXP = {xpGained()},
                          .levelXp = xpBefore,
                          .levelXps = {xpBefore},
                          .winnerLevel = Level,
                          .winnerLevels = {Level},
                          .hasLeft = {0, 1},
                          .currentXP = {after.xp}};
        record.chest = record.chests[0] = chest;
        StoredMatch::LastGameId = "match";
        serverEvents().EventCallback({{{moneyBoxCoins, "0/match"}}});
        auto& match = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>()).gameManager;
        int tokens = match.rules->match.totalTokenForAPlayerInMultiplayer = fourSeats ? 9 : 6;
        for (int token = 0; token < tokens; ++token) match.scores.setPlayerScore(0, Tokens::Black);
        int other = fourSeats ? 1 : 2;
        for (int kind : {Tokens::Red, Tokens::White, Tokens::White}) match.scores.setPlayerScore(other, kind);
        return dynamic_cast<GameOverMultiplayer&>(
            find<OnlineResults>()->gameOver(scene, match, won ? 0 : other, record, isOfPair));
    }
};
