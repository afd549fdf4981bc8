#pragma once

#include "duel/CoinWatch.h"
#include "duel/EveningPlayer.h"
#include "platform/Json.h"

#include <list>

/// Simulates an evening of 2 to 5 friends with whole games and a common server. The players press random
/// buttons. Meanwhile networks fail, phones ring or sleep, and games are killed. `Evening` checks that simple
/// rules always hold. The same seed gives the same evening.
class Evening {
public:
    struct Options {
        uint64_t seed = 1;
        std::string folder;       ///< for the data of all games; should be in memory, because disks are slow
        bool printsStory = false; ///< prints everything that the players do
    };
    struct Outcome {
        int matches = 0; ///< online matches that the players have finished
        int brokenRules = 0;
    };

    explicit Evening(Options options);
    ~Evening();
    /// Plays the evening. Prints each broken rule with the latest events.
    Outcome play();

private:
    struct Phone;
    struct Match;
    struct Player;
    using Texts = std::map<std::string, std::string>;

    Games::Options gamesOptions();
    void log(std::string_view line);
    void frame();
    void step(double seconds);
    void run(double seconds);
    void restart(Player& player, const std::string& link = "");

    void gather();
    Player& addPlayer(int number, int person);
    void addSecondDevice(Player& owner);
    void befriend(Player& player, Player& other);
    void settle();
    void sleepLong();

    void endTrouble(Player& player);
    void changeTrouble(Player& player);

    void report(const std::string& rule, std::vector<Player*> players, const std::string& what);
    void checkServerLog();
    void checkCoins();
    void checkPlayer(Player& player);
    void checkInvitation(Player& player);
    void checkMatch(Player& player);
    void checkHome();
    std::map<int, Texts> lookRound();

    /// Reads a value of the server's records.
    Json read(const Path& path) { return games->server()->read(path); }
    std::string roomOf(const std::string& uid);
    Match matchOf(const std::string& uid);
    std::vector<Player*> playersOf(const std::string& uid);
    bool chance(double probability) { return random.uniform() < probability; }

    const Options options;
    Random random;
    double seconds = 0;                 ///< since the beginning of the evening
    std::vector<std::string> serverLog; ///< lines that `checkServerLog` hasn't checked yet
    std::unique_ptr<Games> games;
    std::list<Player> players;
    std::string sharedLink, sharedRoom; ///< the last shared invite link, and the path of its room
    CoinWatch coinWatch;
    double nextCheck = 0;
    Outcome outcome;
};
