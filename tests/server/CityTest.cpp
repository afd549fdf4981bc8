#include "records/PlayerStatus.h"
#include "server/Players.h"
#include "server/match/Matches.h"
#include "server/match/Search.h"
#include "server/records/Change.h"

#include <ctime>

namespace {

/// Players who search for a match in the same city, at an hour with few other players. They are accounts
/// without running games.
struct CityTest : Players {
    int seats = 2;

    /// Returns an IP address. The addresses of all numbers are different.
    static std::string addressOf(int number) { return "192.0.2." + std::to_string(number); }
    /// Creates an account that counts as present. Returns its id.
    std::string newSearcher() {
        auto uid = newAccount();
        setServerValue("presence/P/" + uid, InAMatch);
        return uid;
    }
    void search(const std::string& uid, const std::string& address) {
        server->change([&](Change& change) {
            Search::begin(change, {.seats = seats, .betId = India}, {{.uid = uid, .address = address}});
        });
    }
    /// Returns whether the server has found a match for this player.
    bool hasMatch(const std::string& uid) { return !serverValue("lobby/S/" + uid).is_null(); }
    /// Joins the match that was found for this player, if there is one. Returns whether the match is running.
    bool joinMatch(const std::string& uid) {
        bool isRunning = false;
        server->change([&](Change& change) {
            auto status = change.read<PlayerStatus>(Matches::statusOf(uid));
            auto node = Match::nodeOf(status.matchId);
            if (status.matchId.empty() || !Match::exists(change, node)) return;
            if (Match(change, node).state() == Match::Waiting)
                Matches::join({change,
                               {uid},
                               node / Match::Node::JOIN,
                               {{status.ownSeat == "l" ? "m" : status.ownSeat, uid}}});
            isRunning = Match(change, node).state() == Match::Running;
        });
        return isRunning;
    }

    /// Some players, and scripts that search but never join a match.
    struct Crowd {
        int players;
        double secondsApart;                   ///< time between the searches of two players
        int scripts;                           ///< each has its own IP address
        int playersAtScripts;                  ///< players who use the addresses of the scripts
        bool scriptsKeepTheirAccounts = false; ///< otherwise, they search with a new account each time
    };
    /// Lets these players and scripts search for matches. Returns how many seconds each player has waited.
    std::vector<double> waitingTimes(const Crowd& crowd) {
        constexpr double StillWaiting = 999;
        struct Script {
            std::string uid;
            bool hasMatch = false;
        };
        struct Person {
            std::string uid;
            double searchesSince;
        };
        std::vector<Script> scripts{size_t(crowd.scripts)};
        std::vector<Person> people;
        std::vector<double> waited(size_t(crowd.players), StillWaiting);
        auto start = utc;
        auto now = [&] { return double(utc - start) / 1000; };
        while (now() < 200) {
            for (int i = 0; i < crowd.scripts; ++i) {
                auto& [uid, hasMatchNow] = scripts[size_t(i)];
                bool hadMatch = std::exchange(hasMatchNow, hasMatch(uid));
                // With a new account, a script searches again as soon as a match waits for it. Otherwise, it
                // must first lose this match.
                bool searchesAgain = crowd.scriptsKeepTheirAccounts ? hadMatch && !hasMatchNow : hasMatchNow;
                if (!uid.empty() && !searchesAgain) continue;
                if (uid.empty() || !crowd.scriptsKeepTheirAccounts) uid = newSearcher();
                search(uid, addressOf(i + 1));
            }
            while (int(people.size()) < crowd.players &&
                   now() >= crowd.secondsApart * double(people.size())) {
                int number = int(people.size());
                people.push_back({newSearcher(), now()});
                bool isAtScript = number < crowd.playersAtScripts;
                search(people.back().uid, addressOf(isAtScript ? number % crowd.scripts + 1 : 100 + number));
            }
            for (size_t i = 0; i < people.size(); ++i)
                if (waited[i] == StillWaiting && joinMatch(people[i].uid))
                    waited[i] = now() - people[i].searchesSince;
            for (int frames = 0; frames < 10; ++frames) frame();
            if (std::ranges::count(waited, StillWaiting) == 0) break;
        }
        return waited;
    }
};

// Scripts search for matches, but never join them. Other players must still find matches, even at the
// scripts' addresses.
TEST_F(CityTest, ScriptsThatNeverJoinDoNotBlockOthers) {
    const struct {
        Crowd crowd;
        int seats = 2;
        double longestWait = 45; ///< in seconds; each opponent who never joins costs a player 20
    } cases[] = {
        {.crowd = {.players = 10, .secondsApart = 1, .scripts = 1, .playersAtScripts = 1}},
        {.crowd = {.players = 10, .secondsApart = 1, .scripts = 1, .playersAtScripts = 10}},
        {.crowd = {.players = 10, .secondsApart = 1, .scripts = 20, .playersAtScripts = 1},
         .longestWait = 75},
        {.crowd = {.players = 2,
                   .secondsApart = 5,
                   .scripts = 1,
                   .playersAtScripts = 2,
                   .scriptsKeepTheirAccounts = true}},
        {.crowd = {.players = 4, .secondsApart = 7, .scripts = 3, .playersAtScripts = 0}, .seats = 4},
    };
    for (auto& [crowd, seatsOfMatch, longestWait] : cases) {
        seats = seatsOfMatch;
        EXPECT_LT(std::ranges::max(waitingTimes(crowd)), longestWait)
            << crowd.players << " players and " << crowd.scripts << " scripts, with "
            << crowd.playersAtScripts << " of the players at the scripts' addresses";
    }
}

// After a script has spoiled a player's match, the player must first meet opponents from other addresses.
TEST_F(CityTest, AddressThatSpoiledAMatchIsMetAgainLast) {
    const auto scriptsAddress = addressOf(1), playersAddress = addressOf(2), otherAddress = addressOf(3);
    // The script spoils the match by leaving without a shot, or before it begins, because it can't pay the
    // fee.
    for (bool canPay : {false, true}) {
        SCOPED_TRACE(canPay ? "leaves without a shot" : "can't pay the fee");
        auto script = newSearcher(), player = newSearcher();
        search(script, scriptsAddress);
        search(player, playersAddress);
        if (!canPay) setServerValue("default/Y/" + script + "/m/" + Accounts::Coins, 0);
        joinMatch(script);
        EXPECT_EQ(joinMatch(player), canPay) << "a match begins only if both can pay";
        if (canPay) {
            server->change([&](Change& change) {
                auto status = change.read<PlayerStatus>(Matches::statusOf(script));
                Match match(change, Match::nodeOf(status.matchId));
                match.data.players[size_t(match.playerOf(Caller{player}))].shots = 3;
                Matches::removePlayer(match, match.playerOf(Caller{script}));
            });
            search(player, playersAddress); // otherwise, the player is still searching
        }

        // Two others search from the script's address, and find each other. Then one gives up, so `neighbour`
        // searches again.
        auto neighbour = newSearcher(), mate = newSearcher();
        for (auto& uid : {neighbour, mate}) search(uid, scriptsAddress);
        server->change([&](Change& change) { Matches::abandon(change, mate); });
        EXPECT_FALSE(hasMatch(neighbour)) << "the player avoids this address";

        auto other = newSearcher();
        search(other, otherAddress);
        joinMatch(player);
        EXPECT_TRUE(joinMatch(other));
        EXPECT_TRUE(joinMatch(player));
        server->change([&](Change& change) { Search::leave(change, neighbour); });
    }
}

// For a match of four, the server tries combinations of waiting players. These scripts form three groups, and
// scripts of the same group avoid each other. So no combination fits, and the server must soon give up.
TEST_F(CityTest, ScriptsWithoutAMatchDoNotSlowDownTheSearch) {
    constexpr int Scripts = 150, Groups = 3;
    seats = 4;
    frame();
    auto start = std::clock();
    for (int i = 0; i < Scripts; ++i) {
        auto script = newSearcher();
        Json avoidedAddresses;
        for (int other = i % Groups; other < Scripts; other += Groups)
            avoidedAddresses.push_back(addressOf(other));
        setServerValue("system/searches/" + script, {{"since", utc - 1}, {"avoided", avoidedAddresses}});
        search(script, addressOf(i));
    }

    std::vector<std::string> players;
    for (int i = 0; i < seats; ++i) search(players.emplace_back(newSearcher()), addressOf(200 + i));
    for (auto& one : players) joinMatch(one);
    for (auto& one : players) EXPECT_TRUE(joinMatch(one));
    auto seconds = (std::clock() - start) / CLOCKS_PER_SEC;
    EXPECT_LT(seconds, 20) << "of processor time";
}

} // namespace
