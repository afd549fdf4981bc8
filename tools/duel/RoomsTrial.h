#pragma once

#include "duel/BadLine.h"
#include "duel/Servers.h"

#include <list>
#include <map>

class App;
struct Room;
struct ServerData;

/// Players who make private rooms, join, leave and start them at random, and look for others in between.
/// Their lines break, their games vanish or lie, and a server is killed now and then.
///
/// All the while they must own what the rules say: what they had, without the fees of the matches that have
/// begun, and with the prizes of those that have ended.
class RoomsTrial {
public:
    struct Options {
        int rooms = 100; ///< to be made
        int players = 12;
        uint64_t seed = 1;
        int servers = 1; ///< that share their records
    };
    struct Outcome {
        int made = 0, joined = 0, left = 0, started = 0;
        int lies = 0, cuts = 0, vanished = 0, kills = 0;
        int begun = 0, ended = 0; ///< matches
        double seconds = 0;
        std::string fault; ///< empty when nothing is wrong
    };

    RoomsTrial(Options options, std::shared_ptr<const ServerData> data);
    ~RoomsTrial();
    Outcome run();

private:
    struct Player {
        std::string secret; ///< of its device
        std::string uid;
        std::unique_ptr<App> app;
        double awayUntil = 0;
    };
    /// What is known of a match: it is forgotten before the trial is over.
    struct Account {
        int64_t fees = 0, prizes = 0;
    };

    std::unique_ptr<Line> dial(int shard);
    void startGame(Player& player);
    void step(double seconds);
    Json read(const std::string& place);

    void act(Player& player);
    void actInMatch(Player& player, const std::string& id, const Json& match);
    void actInRoom(Player& player, const Path& place);
    void actAlone(Player& player);
    void lie(Player& player);
    void disturb(Player& player);
    /// Has him write what `edit` makes of the room, if it says that there is something to write.
    void write(const Path& place, std::function<bool(Room&)> edit, int* count);
    Path anyRoom();

    /// Says what is wrong with the coins of all.
    std::string audit();
    std::string auditTheEnd();

    const Options options;
    const std::shared_ptr<const ServerData> data;
    Random chance;
    BadLine::Weather weather;
    Servers servers;
    decltype(Servers::shelf)& shelf = servers.shelf;
    int64_t utc = 1767225600000;
    std::list<Player> players;
    std::map<std::string, Account> matches;
    int64_t given = 0; ///< coins, to all of them
    Outcome outcome;
};
