#pragma once

#include "drive/MatchByHand.h"
#include "match/MatchScene.h"
#include "online/hud/GameMultiplayerUI.h"
#include "platform/Scenes.h"
#include "rules/Seats.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/LocalStorage.h"

/// Stores the records of an online match on the device, as if the server had sent them.
inline void announceMatch(int ownSeat, bool fourSeats, GameModeEnum mode = GameModeEnum::BW) {
    matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
    matchByHand().GameMode = mode;
    matchByHand().GameVsType = fourSeats ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1;
    localStorage().online_me_playerIndex = ownSeat;
    matchByHand().Selected_BetID = 6;

    const UserInPs players[] = {
        {.avatarId = "5", .countryId = "IN", .name = "Meenakshi", .level = 12, .uid = "meenakshi"},
        {.avatarId = "8", .countryId = "DE", .name = "Maximilian", .level = 7, .uid = "maximilian"},
        {.avatarId = "3", .countryId = "BR", .name = "Ana", .level = 31, .uid = "ana"},
        {.avatarId = "11", .countryId = "JP", .name = "Wolfeschlegelstein", .level = 104, .uid = "wolfe"}};
    PlayerStatus status{.seatCount = fourSeats ? 4 : 2,
                        .matchId = "m1",
                        .ownSeat = Seats::getPlayerId_ToString(ownSeat, chosenMatch().IsGame2VS2()),
                        .shard = 1,
                        .variant = int(mode)};
    for (int seat = 0; seat < 4; seat += fourSeats ? 1 : 2) {
        if (seat == ownSeat) continue;
        if (fourSeats)
            status.otherPlayers[Seats::getPlayerId_ToString(seat, chosenMatch().IsGame2VS2())] =
                players[seat];
        else
            status.opponentOrPartner = players[seat];
    }
    localStorage().setPsNodeData(recordText(status));
}

/// Opens a scene with the board and the HUD of the match that `announceMatch` has stored.
inline void openOnlineTable() {
    app().scenes().add("OnlineTable",
                       [](Object& scene) { scene.make<GameMultiplayerUI>(scene.make<MatchScene>().match); });
    app().scenes().load("OnlineTable");
}
inline void openOnlineTable(int ownSeat, bool fourSeats, GameModeEnum mode = GameModeEnum::BW) {
    announceMatch(ownSeat, fourSeats, mode);
    openOnlineTable();
}
