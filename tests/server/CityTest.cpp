#include "records/PlayerStatus.h"
#include "rules/ConstantsMp.h"
#include "server/World.h"
#include "server/account/Accounts.h"
#include "server/match/Matches.h"
#include "server/match/Search.h"
#include "server/records/Change.h"

#include <ctime>

namespace {

/// Players who search for a match in the same city, at an hour with few other players. They are accounts
/// without running games.
struct CityTest : World {
    static constexpr int India = 5;
    int seats = 2;

    std::string guest() {
        std::string uid;
        server->change([&](Change& change) {
            uid = Accounts::signInAsGuest(change, {}).uid;
            change.set({"presence", "P", uid}, ConstantsMp::PRESENCE_IN_A_MATCH);
        });
        return uid;
    }
    void search(const std::string& uid, const std::string& address) {
        server->change([&](Change& change) {
            Search::begin(change, {.seats = seats, .betId = India}, {{.uid = uid, .address = address}});
        });
    }
    /// Joins the match that was found for this player. Returns whether the match is running.
    bool plays(const std::string& uid) {
        bool plays = false;
        server->change([&](Change& change) {
            auto status = change.read<PlayerStatus>(Matches::statusOf(uid));
            auto node = Match::nodeOf(status.matchId);
            if (status.matchId.empty() || !Match::exists(change, node)) return;
            if (Match(change, node).state() == Match::Waiting)
                Matches::join({change,
                               {uid},
                               node / Match::Node::JOIN,
                               {{status.ownSeat == "l" ? "m" : status.ownSeat, uid}}});
            plays = Match(change, node).state() == Match::Running;
        });
        return plays;
    }
    /// Lets new players search for a match, one every `apart` seconds. Returns how many seconds each player
    /// waited.
    ///
    /// At the same time, scripts search from `addresses` IP addresses, but never join a match. The first
    /// `neighbours` players use the same addresses. Scripts use a new account for each search, unless
    /// `keepAccounts` is true.
    std::vector<double> wait(int players, double apart, int addresses, int neighbours, bool keepAccounts) {
        auto home = [](int number) { return "192.0.2." + std::to_string(number); };
        std::vector<std::pair<std::string, bool>> scripts{size_t(addresses)};
        std::vector<std::pair<std::string, double>> all;
        std::vector<double> waited(size_t(players), 999);
        auto begun = utc;
        auto now = [&] { return double(utc - begun) / 1000; };
        while (now() < 200) {
            for (int i = 0; i < addresses; ++i) {
                auto& [uid, isExpected] = scripts[size_t(i)];
                bool was = std::exchange(isExpected, !serverValue("lobby/S/" + uid).is_null());
                if (!uid.empty() && (keepAccounts ? isExpected || !was : !isExpected)) continue;
                if (uid.empty() || !keepAccounts) uid = guest();
                search(uid, home(i + 1));
            }
            while (int(all.size()) < players && now() >= apart * double(all.size())) {
                int number = int(all.size());
                all.emplace_back(guest(), now());
                search(all.back().first,
                       number < neighbours ? home(number % addresses + 1) : home(100 + number));
            }
            for (size_t i = 0; i < all.size(); ++i)
                if (waited[i] > 900 && plays(all[i].first)) waited[i] = now() - all[i].second;
            for (int frames = 0; frames < 10; ++frames) frame();
            if (std::ranges::max(waited) < 900) break;
        }
        return waited;
    }
};

// Scripts search for matches, but never join them. Other players must still find matches, even at the
// scripts' addresses.
TEST_F(CityTest, ScriptsThatNeverJoinDoNotBlockOthers) {
    struct Case {
        int players;
        double apart;
        int addresses, neighbours;
        bool keepAccounts = false;
        int seats = 2;
        double within = 45;
    };
    for (auto [players, apart, addresses, neighbours, keepAccounts, atTable, within] :
         {Case{10, 1, 1, 1},
          {10, 1, 1, 10},
          {10, 1, 20, 1, false, 2, 75},
          {2, 5, 1, 2, true},
          {4, 7, 3, 0, false, 4}}) {
        seats = atTable;
        EXPECT_LT(std::ranges::max(wait(players, apart, addresses, neighbours, keepAccounts)), within)
            << addresses << " addresses, with " << neighbours << " of " << players << " honest players there";
    }
}

// After a script has spoiled a player's match, the player must first meet opponents from other addresses.
TEST_F(CityTest, AddressThatSpoiledAMatchIsMetAgainLast) {
    for (bool pays : {false, true}) { // the script can't pay the fee, or it never shoots
        auto script = guest(), next = guest(), mate = guest(), player = guest(), other = guest();
        search(script, "192.0.2.1");
        search(player, "192.0.2.2");
        if (!pays) setServerValue("default/Y/" + script + "/m/c", 0);
        plays(script);
        EXPECT_EQ(plays(player), pays);
        if (pays)
            server->change([&](Change& change) {
                Match match(change,
                            Match::nodeOf(change.read<PlayerStatus>(Matches::statusOf(script)).matchId));
                match.data.players[size_t(match.playerOf(Caller{player}))].shots = 3;
                Matches::removePlayer(match, match.playerOf(Caller{script}));
            });
        if (pays) search(player, "192.0.2.2"); // otherwise, the player is still searching
        for (auto* one : {&next, &mate}) search(*one, "192.0.2.1");
        server->change([&](Change& change) { Matches::abandon(change, mate); }); // so `next` searches again
        EXPECT_TRUE(serverValue("lobby/S/" + next).is_null());
        search(other, "192.0.2.3");
        plays(player);
        EXPECT_TRUE(plays(other));
        EXPECT_TRUE(plays(player));
        server->change([&](Change& change) { Search::leave(change, next); });
    }
}

// Scripts of the same group avoid each other. With three groups, no four scripts can share a match.
TEST_F(CityTest, ScriptsWithoutAMatchDoNotSlowDownTheSearch) {
    constexpr int Scripts = 150, Groups = 3;
    seats = 4;
    frame();
    auto begun = std::clock();
    auto home = [](int number) { return "192.0.2." + std::to_string(number); };
    for (int i = 0; i < Scripts; ++i) {
        auto script = guest();
        Json avoided;
        for (int other = i % Groups; other < Scripts; other += Groups) avoided.push_back(home(other));
        setServerValue("system/searches/" + script, {{"since", utc - 1}, {"avoided", avoided}});
        search(script, home(i));
    }
    std::vector<std::string> players;
    for (int i = 0; i < 4; ++i) search(players.emplace_back(guest()), home(200 + i));
    for (auto& one : players) plays(one);
    for (auto& one : players) EXPECT_TRUE(plays(one));
    EXPECT_LT((std::clock() - begun) / CLOCKS_PER_SEC, 20);
}

} // namespace
