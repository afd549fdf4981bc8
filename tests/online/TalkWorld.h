#pragma once

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "drive/MatchByHand.h"
#include "online/link/SideChannels.h"
#include "rules/Seats.h"
#include "server/World.h"
#include "server/match/Match.h"
#include "server/records/Change.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/LocalStorage.h"

/// Fixture with a match on the server, and a complete app for each player. The apps' side channels for chat
/// and gifts are open.
struct TalkWorld : World {
    struct Link : Object {
        SideChannels channels{*this};
    };

    /// Starts a match with this number of players. Returns the first of them. If `isTalkPaid` is true, the
    /// players have already paid for nine of each gift and emoji.
    Game& startMatch(int seats, bool isTalkPaid = true) {
        for (int seat = 0; seat < seats; ++seat) guest(StoresData);
        server->change([&](Change& change) {
            Match match(change, Match::nodeOf("m7"), {});
            for (int seat = 0; seat < seats; ++seat) {
                auto uid = player(seat).uid();
                match.data.players.push_back({.uid = uid});
                change.set(match.node / Match::Node::USER[seat], uid);
            }
            match.save();
            for (auto& one : match.data.players)
                for (int kind = 1; kind <= 12 && isTalkPaid; ++kind)
                    for (auto* what : {"gifts", "emoji"})
                        change.set({"system", "paid", one.uid, what, "c" + std::to_string(kind)}, 9);
        });
        for (int seat = 0; seat < seats; ++seat) openChannels(player(seat), seat, seats);
        wait(0.5);
        return player(0);
    }
    /// Returns a player's app. The players are numbered from 0, also in a match of two.
    Game& player(int number) { return *std::next(games.begin(), number); }

    /// Opens a player's side channels for chat and gifts, as the app does when the server has found a match.
    static SideChannels& openChannels(Game& game, int number, int seats) {
        Game::In in(game);
        matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
        matchByHand().Selected_BetID = 5;
        matchByHand().GameVsType = seats == 4 ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1;
        auto key = std::string(1, char('i' + number));
        localStorage().online_me_playerIndex = Seats::getPlayerId(key, chosenMatch().IsGame2VS2());
        localStorage().setLastGameId("m7");
        localStorage().setLastServerId(1);
        Users_Node users;
        users.curP_Name = "Asha", users.opponent_name = "Ravi";
        users.curP_vcode = users.opp_vcode = users.opp3_vcode = users.opp4_vcode = 749;
        localStorage().node_U = users;
        auto& channels = game.app->make<Link>().channels;
        channels.open(cloud().database(addresses().shard(1)) / "A" / "m7", key);
        channels.Set_RecentList(users);
        return channels;
    }
    static SideChannels& channels(Game& game) { return *game.app->find<SideChannels>(); }
};
