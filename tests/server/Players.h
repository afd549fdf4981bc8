#pragma once

#include "backend/cloud/Cloud.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/OwnPresence.h"
#include "records/PlayerStatus.h"
#include "server/World.h"
#include "server/match/Match.h"
#include "server/numbers/ConfiguredData.h"

/// Fixture with players who send single requests to the server, instead of using the game's screens.
struct Players : World {
    static constexpr int Classic = 6, Small = 3; ///< bets: 5,000 coins, nine tokens; 1,000 coins, six tokens

    /// Makes matches with the bets `Classic` and `Small` available in all variants.
    Players() {
        auto& own = *data->configured;
        for (auto* cities : {&own.bet_city, &own.bet_carrom2vs2, &own.bet_freestyle, &own.bet_freestyle2vs2,
                             &own.bet_discpool, &own.bet_discpool2vs2})
            for (int bet : {Classic, Small}) (*cities)[std::to_string(bet)] = "nowhere";
    }

    struct Player {
        Game* game;
        std::string uid, match, key;
    };

    Player player() {
        auto& game = guest();
        Game::In in(game);
        ownPresence().Current_Presence(2);
        return {&game, game.uid()};
    }

    /// Runs frames until the answer has arrived, and returns it.
    template <class T> T waitForReply(const Replies<T>& heard) {
        for (int frames = 0; !heard.count() && frames < 100; ++frames) frame();
        return heard.last();
    }

    Json call(Player& who, const char* name, const Json& arguments) {
        Game::In in(*who.game);
        Replies<Snapshot> answer;
        cloud().call(name, arguments, answer);
        auto reply = waitForReply(answer);
        return reply.ok() ? reply.value() : Json(reply.error());
    }
    Json search(Player& who, int seats = 2, int bet = Small, int variant = 0, bool gold = false) {
        return call(who, "MatchRequestFunctions-commandFunc4p",
                    {{"child", seats},
                     {"betKey", bet},
                     {"gm", variant},
                     {"goldMode", int(gold)},
                     {"name", "somebody else"},
                     {"level", 99},
                     {"v", 749},
                     {"chat", 1},
                     {"voice", 3}});
    }
    PlayerStatus status(const Player& who) { return read<PlayerStatus>("lobby/S/" + who.uid); }
    template <class R> R read(const std::string& place) {
        auto value = serverValue(place);
        return value.is_null() ? R() : readRecord<R>(value).value();
    }

    static DatabaseReference node(const Player& who) { return cloud().database("default") / "A" / who.match; }
    std::string at(const Player& who, const std::string& under) {
        return "default/A/" + who.match + "/" + under;
    }
    /// Writes a value of the player's match. Returns whether the server accepts it.
    bool write(Player& who, const std::string& under, const Json& value) {
        Game::In in(*who.game);
        Replies<bool> kept;
        auto place = node(who);
        for (auto piece : std::views::split(under, '/'))
            place = place / std::string_view(piece.begin(), piece.end());
        place.set(value, kept);
        return waitForReply(kept);
    }
    bool join(Player& who, const char* as = nullptr) {
        Game::In in(*who.game);
        Replies<bool> written;
        (node(who) / "J")
            .transaction(
                &cloud(),
                [&](Json& map) {
                    map[as ? as : who.key == "l" ? "m" : who.key] = who.uid;
                    return true;
                },
                [&](bool done, auto&) { written.all->push_back(done); });
        return waitForReply(written);
    }
    void takeSeat(Player& who) {
        auto told = status(who);
        who.match = told.matchId;
        who.key = told.ownSeat;
    }
    /// Returns new players who have seats in the same match, sorted by seat: "i" is first.
    std::vector<Player> match(int seats = 2, int bet = Small, int variant = 0) {
        std::vector<Player> all;
        for (int i = 0; i < seats; ++i) all.push_back(player());
        for (auto& one : all) EXPECT_EQ(search(one, seats, bet, variant)["s"], true);
        for (auto& one : all) takeSeat(one);
        std::ranges::sort(all, {}, &Player::key);
        return all;
    }
    std::vector<Player> playersInStartedMatch(int seats = 2, int bet = Small, int variant = 0) {
        auto all = match(seats, bet, variant);
        for (auto& one : all) EXPECT_TRUE(join(one));
        EXPECT_EQ(serverValue(at(all[0], "s")), 2);
        return all;
    }
    /// Records three shots for each player. After too few shots, a match brings only coins, and no chests.
    void recordEnoughShots(const Player& who) {
        server->change([&](Change& change) {
            Match match(change, Match::nodeOf(who.match));
            for (auto& one : match.data.players) one.shots = 3;
            match.save();
        });
    }
    int64_t coins(const Player& who) { return serverValue("default/Y/" + who.uid + "/m/c").get<int64_t>(); }
};
