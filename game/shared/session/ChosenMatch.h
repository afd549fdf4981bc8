#pragma once

#include "platform/App.h"
#include "records/GameTypes.h"

#include <string>
#include <string_view>

struct PlayerStatus;

/// Describes a match before it begins: its kind, variant, seats and bet. The default value is a classic match
/// of two players against a random opponent, for the lowest bet.
///
/// To start a match, a screen creates a `ChosenMatch` and passes it to `SceneManager::startMatch`.
struct ChosenMatch {
    GameTypeEnum GameType = GameTypeEnum::MULTIPLAYER;
    GameModeEnum GameMode = GameModeEnum::BW;
    /// Whether an online match has two seats (`VS1`) or four (`VS2`).
    GameVSTypeEnum GameVsType = GameVSTypeEnum::VS1;
    /// For a match of the kind `TEAM_UP`: which of the four seats are played by people, and which by the
    /// computer.
    TeamUpEnum TeamUpType = TeamUpEnum::SOLO;
    /// For a level of the campaign: its index in the list of all levels.
    int SelectedLevel = 0;
    /// The bet of an online match, as an id of the bet table.
    int Selected_BetID = 1;
    /// The entry fee that the player has seen. If it is still 0 when the match begins, `setCurrentMatch`
    /// takes the fee from the bet table.
    int64_t Fee = 0;
    /// True if the player accepted an invitation to this online match while playing an offline match.
    bool isMatchStartFromOfflineToOnlineNotify = false;
    /// True for a match of a tournament that a partner company runs.
    bool IsKestroMode = false;

    // --- Private rooms

    /// True if the players meet in a private room. The match then begins in the room's lobby.
    bool PrivateRoom = false;
    /// True if the player on this device created the room.
    bool Creator = false;
    /// The kind of private room. 0: one player against another. 1: two friends who search for opponents
    /// together. 2: four players who all join the room.
    int PrivateRoomType = 0;
    std::string RoomId;

    // --- Queries

    /// True for a match against other people over the network.
    bool IsOnlineMode() const {
        return GameType == GameTypeEnum::MULTIPLAYER || IsGold() || GameType == GameTypeEnum::PRIVATE;
    }
    /// True for a match in the gold room.
    bool IsGold() const { return GameType == GameTypeEnum::GOLD; }
    bool IsGame1VS1() const { return GameVsType == GameVSTypeEnum::VS1; }
    bool IsGame2VS2() const { return GameVsType == GameVSTypeEnum::VS2; }
    /// True for an online match with four players. Only such a match has four strikers.
    bool HasFourSeats() const { return IsOnlineMode() && IsGame2VS2(); }
    bool IsTeamUpMode() const { return GameType == GameTypeEnum::TEAM_UP; }
    bool IsComputerType() const { return GameType == GameTypeEnum::COMPUTER; }
    bool IsLocalType() const { return GameType == GameTypeEnum::LOCAL; }
    /// True for an offline match in which no second person plays on this device.
    bool IsAgainstComputer() const {
        return IsComputerType() || (IsTeamUpMode() && TeamUpType == TeamUpEnum::SOLO);
    }
    bool IsSuperShotMode() const { return GameType == GameTypeEnum::SUPERSHOT; }
    bool IsCarrom() const { return GameMode == GameModeEnum::BW; }
    bool IsFreeStyle() const { return GameMode == GameModeEnum::FREESTYLE; }
    bool IsDiscPool() const { return GameMode == GameModeEnum::DISCPOOL; }

    bool operator==(const ChosenMatch&) const = default;

    /// Returns a copy of this match with the settings that the server has sent in `record`.
    ChosenMatch withServerSettings(const PlayerStatus& record) const;
    /// Sets a field by its name, for developer tools. See `setByName`.
    bool set(std::string_view field, std::string_view value);
};

/// Returns the match that is being played, or the last one if there is none. Use `SceneManager::startMatch`
/// to start another match.
inline const ChosenMatch& chosenMatch() { return app().singleton<ChosenMatch>(); }

/// Sets the match that `chosenMatch` returns, and stores its bet on the device. To start a match, call
/// `SceneManager::startMatch` instead.
void setCurrentMatch(ChosenMatch match);
