#pragma once

#include "platform/Device.h"
#include "platform/JsonName.h"

#include <map>

/// Simulates a partner company that runs tournaments, for developers and tests. One tournament is always
/// running, and the next one is announced. Each tournament lasts for `Options::duration`, and pays its
/// winners at the end. All data is in memory.
class SmallPartner {
public:
    struct Options {
        std::string key = "test";       ///< key that the app must send in the address
        std::string headerKey = "test"; ///< key that the app must send in the header
        int64_t duration = 300'000;     ///< duration of a tournament in milliseconds
        int fee = 100;
        double balance = 500; ///< balance of a new player
    };
    struct Player {
        std::string id, name;
        double balance = 0;
        /// The player's tournaments, with the points in each.
        std::map<int, int> points;
        std::vector<Json> history; ///< newest first
        int matches = 0, wins = 0;
    };

    explicit SmallPartner(Options options) : options(std::move(options)) {}

    /// Answers a web request. `now` is Unix milliseconds.
    HttpResponse answer(const HttpRequest& request, int64_t now);

    /// Returns the player with this id, or null if the player has never opened a session.
    const Player* player(const std::string& id) const;
    /// Returns the name of a tournament. The first tournament has number 0.
    static std::string nameOf(int tournament) { return "t" + std::to_string(tournament); }

private:
    HttpResponse join(int tournament, const Json& body, Player& player);
    HttpResponse addScore(const Json& body, Player& player);
    HttpResponse openSession(const Json& body);
    void payWinners();

    int currentTournament() const { return int((now - startedAt) / options.duration); }
    /// Returns the names of the player's tournaments, newest first.
    Json tournamentsOf(const Player& player) const;
    Json describe(int tournament) const;
    Json leaderBoard(int tournament) const;

    const Options options;
    int64_t startedAt = -1, now = 0;
    int paidTournaments = 0; ///< number of tournaments whose winners have got their prizes
    std::map<std::string, Player> players;
    std::map<std::string, std::string> tokens; ///< session tokens, each with the id of its player
};
