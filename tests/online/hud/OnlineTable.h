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

    const UserInPs players[] = {{.a = "5", .c = "IN", .n = "Meenakshi", .l = 12, .u = "meenakshi"},
                                {.a = "8", .c = "DE", .n = "Maximilian", .l = 7, .u = "maximilian"},
                                {.a = "3", .c = "BR", .n = "Ana", .l = 31, .u = "ana"},
                                {.a = "11", .c = "JP", .n = "Wolfeschlegelstein", .l = 104, .u = "wolfe"}};
    PlayerStatus status{.c = fourSeats ? 4 : 2,
                        .id = "m1",
                        .w = Seats::getPlayerId_ToString(ownSeat, chosenMatch().IsGame2VS2()),
                        .s = 1,
                        .gm = int(mode)};
    for (int seat = 0; seat < 4; seat += fourSeats ? 1 : 2) {
        if (seat == ownSeat) continue;
        if (fourSeats)
            status.ao[Seats::getPlayerId_ToString(seat, chosenMatch().IsGame2VS2())] = players[seat];
        else
            status.o = players[seat];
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
