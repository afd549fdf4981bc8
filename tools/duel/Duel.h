#pragma once

#include "AutomaticPlayer.h"
#include "drive/BadConnection.h"
#include "duel/Servers.h"

#include <list>

class GameManager;
struct ServerData;

/// A whole online match in one process. It has the servers, a complete app for each player, and the
/// connections between them. The computer plays for all players. Everything shares one clock.
class Duel {
public:
    struct Options {
        AutomaticPlayer::WantedMatch wantedMatch = {};
        uint64_t seed = 1;
        double delayRate = 0,
               duplicateRate = 0; ///< faults of the connections, as in `BadConnection::Faults`
        double cutSeconds = 0;    ///< average time between two cuts; 0 for none
        AITier tier = AITier::HARD;
        double frameSeconds = 0.05;
        int servers = 1;        ///< number of servers, which share their records
        double killSeconds = 0; ///< average time between two kills of each server; 0 for none
    };
    /// The result of a match. All devices and the server must agree on it.
    struct Outcome {
        std::string fault; ///< empty if nothing is wrong
        int turns = 0, cuts = 0, kills = 0;
        double seconds = 0; ///< in game time
        std::string result; ///< the last board and the sum of all coins; equal for the same options
    };

    Duel(Options options, std::shared_ptr<ServerData> data);
    ~Duel();

    Outcome play();

    /// These members are public so that tests can inspect the match.
    std::list<AutomaticPlayer> players;
    Servers servers;
    std::unique_ptr<Server>& server = servers.all.front();
    void runFrame();

private:
    std::unique_ptr<Connection> dial(int shard);
    std::string checkResult(Outcome& outcome);
    int64_t coinsOf(AutomaticPlayer& player);

    const Options options;
    const std::shared_ptr<ServerData> data;
    BadConnection::Faults faults;
    int64_t utc = 1767225600000;
};
