#pragma once

#include "drive/BadConnection.h"
#include "duel/Servers.h"

#include <list>
#include <map>

class App;
struct Room;
struct ServerData;

/// Tests private rooms. Players create, join, leave and start rooms at random. Meanwhile, connections break,
/// servers are killed, and apps end suddenly or send false data.
///
/// The trial also checks that the players' coins match the fees and prizes of all matches.
class RoomsTrial {
public:
    struct Options {
        int rooms = 100; ///< the trial ends once players have created this many rooms
        int players = 12;
        uint64_t seed = 1;
        int servers = 1; ///< number of servers, which share their records
    };
    struct Outcome {
        int roomsCreated = 0, joined = 0, left = 0, started = 0;
        int falseMessages = 0, cuts = 0, endedApps = 0, kills = 0;
        int matchesBegun = 0, matchesEnded = 0; ///< number of matches that have begun, and that have ended
        double seconds = 0;
        std::string fault; ///< empty if nothing is wrong
    };

    RoomsTrial(Options options, std::shared_ptr<const ServerData> data);
    ~RoomsTrial();
    Outcome run();

private:
    struct Player {
        std::string secret; ///< secret of the player's device
        std::string uid;
        std::unique_ptr<App> app;
        double awayUntil = 0;
    };
    /// Fees and prizes of a match. The trial stores them because the server deletes matches before the trial
    /// ends.
    struct Payments {
        int64_t fees = 0, prizes = 0;
    };

    std::unique_ptr<Connection> dial(int shard);
    void startGame(Player& player);
    void step(double seconds);
    Json read(const std::string& path);

    /// Returns true at random, on average once in `calls` calls.
    bool onceIn(int calls) { return random.range(0, calls) == 0; }
    void act(Player& player);
    void actInMatch(Player& player, const std::string& id, const Json& match);
    void actInRoom(Player& player, const Path& path);
    void actAlone(Player& player);
    void sendFalseData(Player& player);
    void causeFaults(Player& player);
    /// Lets the player change a room with `edit`, which returns false if nothing is to be written. Increases
    /// `count` if the server has accepted the change.
    void write(const Path& path, std::function<bool(Room&)> edit, int* count);
    Path randomRoom();

    /// Checks the coins of all players. Returns what is wrong, or an empty string.
    std::string checkCoins();
    std::string checkEnd();

    const Options options;
    const std::shared_ptr<const ServerData> data;
    Random random;
    BadConnection::Faults faults;
    Servers servers;
    decltype(Servers::database)& database = servers.database;
    int64_t utc = 1767225600000;
    std::list<Player> players;
    std::map<std::string, Payments> matches;
    int64_t givenCoins = 0; ///< coins that the trial has given to players
    Outcome outcome;
};
