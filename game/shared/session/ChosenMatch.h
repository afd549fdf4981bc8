#pragma once

#include "platform/App.h"
#include "records/GameTypes.h"

#include <string>
#include <string_view>

struct PlayerStatus;

/// A match, as far as it is known before it begins: all that it has to know of how it was chosen. What isn't
/// said of it is as it mostly is, so `{}` is a classic match of two against anybody, for the least bet.
///
/// Who lets the player choose builds up a value of his own, and hands it to `SceneManager::begin` in the end.
struct ChosenMatch {
    GameTypeEnum GameType = GameTypeEnum::MULTIPLAYER;
    GameModeEnum GameMode = GameModeEnum::BW;
    /// Seats of an online match.
    GameVSTypeEnum GameVsType = GameVSTypeEnum::VS1;
    /// Who sits where, if it is `TEAM_UP`.
    TeamUpEnum TeamUpType = TeamUpEnum::SOLO;
    /// The position of the level, if it is one.
    int SelectedLevel = 0;
    /// What an online match is about: an id of the bet table.
    int Selected_BetID = 1;
    /// What the player was told that it costs. 0 before it begins: what the table says then.
    int64_t Fee = 0;
    /// An online match that was started from the prompt at the end of an offline one.
    bool isMatchStartFromOfflineToOnlineNotify = false;
    /// Of the partner's tournament.
    bool IsKestroMode = false;

    // --- Private rooms

    /// It is entered through a private room, and begins in its lobby.
    bool PrivateRoom = false;
    /// This device made the room.
    bool Creator = false;
    /// 0 one against one, 1 two friends who look for opponents together, 2 a room of four.
    int PrivateRoomType = 0;
    std::string RoomId;

    // --- Questions

    /// Against other people over the network.
    bool IsOnlineMode() const {
        return GameType == GameTypeEnum::MULTIPLAYER || IsGold() || GameType == GameTypeEnum::PRIVATE;
    }
    /// In the gold room.
    bool IsGold() const { return GameType == GameTypeEnum::GOLD; }
    bool IsGame1VS1() const { return GameVsType == GameVSTypeEnum::VS1; }
    bool IsGame2VS2() const { return GameVsType == GameVSTypeEnum::VS2; }
    /// Four seats, each with a striker of its own.
    bool HasFourSeats() const { return IsOnlineMode() && IsGame2VS2(); }
    bool IsTeamUpMode() const { return GameType == GameTypeEnum::TEAM_UP; }
    bool IsComputerType() const { return GameType == GameTypeEnum::COMPUTER; }
    bool IsLocalType() const { return GameType == GameTypeEnum::LOCAL; }
    /// Offline, and nobody else at the device plays.
    bool IsAgainstComputer() const {
        return IsComputerType() || (IsTeamUpMode() && TeamUpType == TeamUpEnum::SOLO);
    }
    bool IsSuperShotMode() const { return GameType == GameTypeEnum::SUPERSHOT; }
    bool IsCarrom() const { return GameMode == GameModeEnum::BW; }
    bool IsFreeStyle() const { return GameMode == GameModeEnum::FREESTYLE; }
    bool IsDiscPool() const { return GameMode == GameModeEnum::DISCPOOL; }

    bool operator==(const ChosenMatch&) const = default;

    /// The same match, with what the server's record says of it.
    ChosenMatch toldBy(const PlayerStatus& record) const;
    /// For tools: see `setByName`.
    bool set(std::string_view field, std::string_view value);
};

/// The match of the running game: the one that is played, or else the last one. `SceneManager::begin` is the
/// way into the next.
inline const ChosenMatch& chosenMatch() { return app().the<ChosenMatch>(); }

/// Makes it the match of the running game, and keeps its bet for after a restart. Only the way into a match
/// does this, and whoever learns from the server what is played in it.
void takeAsPlayed(ChosenMatch match);
