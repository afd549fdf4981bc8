#pragma once

#include "platform/Device.h"
#include "platform/JsonName.h"

#include <map>

/// A partner for who makes and tests the game. One tournament always runs and the next one is announced; each
/// lasts as long as it is told, and pays its winners when it is over. All of it is kept in memory.
class SmallPartner {
public:
    struct Options {
        std::string key = "test";       ///< that a game has to say, in the address
        std::string headerKey = "test"; ///< and in the header
        int64_t length = 300'000;       ///< of a tournament, in milliseconds
        int fee = 100;
        double balance = 500; ///< of a new player
    };
    struct Player {
        std::string id, name;
        double balance = 0;
        /// The tournaments that he is in, with his points there.
        std::map<int, int> points;
        std::vector<Json> history; ///< the newest first
        int matches = 0, wins = 0;
    };

    explicit SmallPartner(Options options) : options(std::move(options)) {}

    /// `now` is Unix milliseconds.
    HttpResponse answer(const HttpRequest& request, int64_t now);

    /// By the id that the game has for him. Null for one who has never joined.
    const Player* player(const std::string& id) const;
    /// What it calls a tournament; the first is 0.
    static std::string nameOf(int tournament) { return "t" + std::to_string(tournament); }

private:
    HttpResponse join(int tournament, const Json& body, Player& player);
    HttpResponse takeScore(const Json& body, Player& player);
    HttpResponse openSession(const Json& body);
    void payWinners();

    int running() const { return int((now - begun) / options.length); }
    /// Those of the player's tournaments that aren't ahead, the newest first.
    Json tournamentsOf(const Player& player) const;
    Json describe(int tournament) const;
    Json leaderBoard(int tournament) const;

    const Options options;
    int64_t begun = -1, now = 0;
    int paid = 0; ///< tournaments whose winners have their coins
    std::map<std::string, Player> players;
    std::map<std::string, std::string> tokens; ///< to the ids of their players
};
