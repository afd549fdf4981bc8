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
    /// Bets: 5,000 coins, nine tokens; 1,000 coins, six tokens; and the one of the city India, 2,500 coins.
    static constexpr int ClassicBet = 6, SmallBet = 3, India = 5;
    /// What a new player has.
    static constexpr int64_t StartCoins = 25'000, StartGems = 50;
    /// The state of a match that has ended, as the server stores it.
    static constexpr int MatchIsOver = 4;
    /// Time zones that players send with their requests.
    static constexpr const char *UtcZone = "Africa/Abidjan", *Kolkata = "Asia/Kolkata";

    /// Makes matches with the bets `ClassicBet` and `SmallBet` available in all variants.
    Players() {
        auto& own = *data->configured;
        for (auto* cities : {&own.bet_city, &own.bet_carrom2vs2, &own.bet_freestyle, &own.bet_freestyle2vs2,
                             &own.bet_discpool, &own.bet_discpool2vs2})
            for (int bet : {ClassicBet, SmallBet}) (*cities)[std::to_string(bet)] = "nowhere";
    }

    struct Player {
        Game* game;
        std::string uid, matchId, seat;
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
    Json search(Player& who, int seats = 2, int bet = SmallBet, int variant = 0, bool gold = false) {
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

    static DatabaseReference matchNode(const Player& who) {
        return cloud().database("default") / "A" / who.matchId;
    }
    std::string matchPath(const Player& who, const std::string& under) {
        return "default/A/" + who.matchId + "/" + under;
    }
    /// Returns the state of the player's match, such as `MatchIsOver`.
    int matchState(const Player& who) { return serverValue(matchPath(who, "s")).get<int>(); }
    /// Writes a value of the player's match. Returns whether the server accepts it.
    bool writeInMatch(Player& who, const std::string& under, const Json& value) {
        Game::In in(*who.game);
        Replies<bool> kept;
        auto place = matchNode(who);
        for (auto piece : std::views::split(under, '/'))
            place = place / std::string_view(piece.begin(), piece.end());
        place.set(value, kept);
        return waitForReply(kept);
    }
    bool join(Player& who, const char* as = nullptr) {
        Game::In in(*who.game);
        Replies<bool> written;
        (matchNode(who) / "J")
            .transaction(
                &cloud(),
                [&](Json& map) {
                    map[as ? as : who.seat == "l" ? "m" : who.seat] = who.uid;
                    return true;
                },
                [&](bool done, auto&) { written.all->push_back(done); });
        return waitForReply(written);
    }
    /// The player gives up. Returns whether the server accepts it.
    bool leaveMatch(Player& who) { return writeInMatch(who, "P/T/" + who.seat, 1); }
    void takeSeat(Player& who) {
        auto told = status(who);
        who.matchId = told.matchId;
        who.seat = told.ownSeat;
    }
    /// Returns new players who have seats in the same match, sorted by seat: "i" is first.
    std::vector<Player> playersInNewMatch(int seats = 2, int bet = SmallBet, int variant = 0) {
        std::vector<Player> all;
        for (int i = 0; i < seats; ++i) all.push_back(player());
        for (auto& one : all) EXPECT_EQ(search(one, seats, bet, variant)["s"], true);
        for (auto& one : all) takeSeat(one);
        std::ranges::sort(all, {}, &Player::seat);
        return all;
    }
    std::vector<Player> playersInStartedMatch(int seats = 2, int bet = SmallBet, int variant = 0) {
        auto all = playersInNewMatch(seats, bet, variant);
        for (auto& one : all) EXPECT_TRUE(join(one));
        EXPECT_EQ(serverValue(matchPath(all[0], "s")), 2);
        return all;
    }
    /// Records three shots for each player. After too few shots, a match brings only coins, and no chests.
    void recordEnoughShots(const Player& who) {
        server->change([&](Change& change) {
            Match match(change, Match::nodeOf(who.matchId));
            for (auto& one : match.data.players) one.shots = 3;
            match.save();
        });
    }
    int64_t coins(const Player& who) { return coinsOnServer(who.uid); }
    void setCoins(const Player& who, int64_t amount) { setCoinsOnServer(who.uid, amount); }
};
