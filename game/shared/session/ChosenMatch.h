#pragma once

#include "platform/App.h"
#include "records/GameTypes.h"

#include <string>
#include <string_view>

/// What is played, or about to be: all that a match has to know of how it was chosen.
struct ChosenMatch {
    GameTypeEnum GameType = GameTypeEnum::MULTIPLAYER;
    GameModeEnum GameMode = GameModeEnum::BW;
    GameVSTypeEnum GameVsType = GameVSTypeEnum::NONE;
    TeamUpEnum TeamUpType = TeamUpEnum::SOLO;
    /// The position of the level that is shown or played.
    int SelectedLevel = 0;
    /// An online match that was started from the prompt at the end of an offline one.
    bool isMatchStartFromOfflineToOnlineNotify = false;
    /// Of the partner's tournament.
    bool IsKestroMode = false;

    // --- Private rooms

    /// The match was entered through a private room.
    bool PrivateRoom = false;
    /// This device made the room.
    bool Creator = false;
    /// 0 one against one, 1 two friends who look for opponents together, 2 a room of four.
    int PrivateRoomType = 0;
    /// Variant of the room that is being set up.
    GameModeEnum RoomMode = GameModeEnum::BW;
    std::string RoomId;

    // --- Questions

    /// Against other people over the network.
    bool IsOnlineMode() const {
        return GameType == GameTypeEnum::MULTIPLAYER || GameType == GameTypeEnum::GOLD ||
               GameType == GameTypeEnum::PRIVATE;
    }
    bool IsGame1VS1() const { return GameVsType == GameVSTypeEnum::VS1; }
    bool IsGame2VS2() const { return GameVsType == GameVSTypeEnum::VS2; }
    /// Four seats, each with a striker of its own. Offline `GameVsType` means nothing: it may be left over.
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

    /// For tools: see `setByName`.
    bool set(std::string_view field, std::string_view value);
};

/// The match of the running game.
inline ChosenMatch& chosenMatch() { return app().the<ChosenMatch>(); }
