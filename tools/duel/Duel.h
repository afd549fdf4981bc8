#pragma once

#include "AutomaticPlayer.h"
#include "duel/BadLine.h"
#include "duel/Servers.h"

#include <list>

class GameManager;
struct ServerData;

/// A whole online match in one process: its servers, complete games that the computer plays, and the lines
/// between them, all on one clock.
class Duel {
public:
    struct Options {
        AutomaticPlayer::Wish wish = {};
        uint64_t seed = 1;
        double delays = 0, doubles = 0; ///< of its lines: see `BadLine::Weather`
        double cutSeconds = 0;          ///< between two cuts, on average; 0 for none
        AITier tier = AITier::HARD;
        double frame = 0.05;
        int servers = 1;        ///< that share their records
        double killSeconds = 0; ///< between two kills of each, on average; 0 for none
    };
    /// How it went, as one device, the others and the server see it.
    struct Outcome {
        std::string fault; ///< empty when all is well
        int turns = 0, cuts = 0, kills = 0;
        double seconds = 0; ///< of the games' own time
        std::string result; ///< the last board and the balances: equal for equal lines
    };

    Duel(Options options, std::shared_ptr<ServerData> data);
    ~Duel();

    Outcome play();

    /// For whoever looks closer.
    std::list<AutomaticPlayer> players;
    Servers servers;
    std::unique_ptr<Server>& server = servers.all.front();
    void frame();

private:
    std::unique_ptr<Line> dial(int shard);
    std::string compare(Outcome& outcome);
    int64_t coinsOf(AutomaticPlayer& player);

    const Options options;
    const std::shared_ptr<ServerData> data;
    BadLine::Weather weather;
    int64_t utc = 1767225600000;
};
