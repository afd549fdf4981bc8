#pragma once

#include "drive/BadConnection.h"
#include "drive/Driver.h"
#include "drive/PairedCalls.h"
#include "drive/ServerWait.h"
#include "platform/FolderLock.h"

#include <array>

class Server;

/// The games that `carrom-drive` runs, each on a simulated device. They share a server and a clock. One of
/// them receives the commands.
class Games {
public:
    struct Options {
        /// Options of the games. The first game and the server use the data folder like a normal game. Each
        /// further game has a folder inside it, such as `game2`. Each start of a game uses the next seed.
        App::Options game;
        /// The folder with the configuration of the server inside this process.
        std::string serverData;
        /// If false, the server keeps its records only in memory, which is faster.
        bool storesServerRecords = true;
        /// If true, the first game provides automatic players. They play against players without other
        /// opponents.
        bool hasAutomaticPlayers = false;
        /// If true, the players of the games can have voice calls with each other.
        bool hasVoice = false;
        /// An invite link with which the first game starts, or empty.
        std::string link = {};
        /// Adds a `ServerConnector` to an app, for a server on the network. Its connections must be
        /// `BadConnection`s with these faults, around connections that `ServerWait::wrap` has wrapped.
        std::function<void(App&, BadConnection::Faults&)> connect = {};
        ServerWait* serverWait = nullptr;

        /// Sets the properties of a new app's device, such as its screen size.
        std::function<void(App&)> prepare = {};
        /// Callbacks for the `Driver` of each app. The members of `Driver` with the same names explain them.
        std::function<bool(App&, const std::string& file)> saveScreenshot = {};
        std::function<void(App&, const std::string& phase, int finger, Vec2 at)> touch = {};
        std::function<std::optional<Vec2>(App&, const Node& control)> positionOf = {};
        std::function<void(App&)> onFrame = {};
        /// Called before an app is destroyed.
        std::function<void(App&)> onEnd = {};
    };

    /// A device with its game.
    struct Game {
        Game(const App::Options& options, std::function<void(App&)> onEnd);
        ~Game();

        BadConnection::Faults network; ///< the device's network, which works well by default
        App app;
        Driver driver{app};

    private:
        const std::function<void(App&)> onEnd;
    };

    /// Throws a `std::runtime_error` with the reason if the first game can't be created.
    explicit Games(Options options);

    /// Runs a command in the game that currently receives the commands. Returns the answer of `Driver::run`.
    Json run(const std::string& line);

    /// Returns the game with this number, from 1 to `Driver::MostGames`. Creates it at the first call.
    Game& game(int number);
    /// Ends a game as the operating system does: it can't send or write anything more, and messages on their
    /// way are lost. Then creates the game again with the data that it has stored. References to the old game
    /// become invalid.
    void kill(int number);
    /// Returns the server in this process. Null if the server is on the network.
    std::shared_ptr<Server> server() const;

private:
    /// True if the server runs in this process, not on the network.
    bool runsServer() const { return !options.connect; }
    std::unique_ptr<Game> makeGame(int number);
    void connectToServer(Game& game);
    void switchTo(int number);
    void afterFrame(Game& game);

    const Options options;
    const FolderLock folderLock; ///< keeps other processes out of the data folder
    const std::shared_ptr<PairedCalls::CallMap> calls = std::make_shared<PairedCalls::CallMap>();
    /// Runs the server, unless it is on the network. No device owns the server, so it goes on when a game
    /// sleeps or is killed.
    App host;
    std::array<std::unique_ptr<Game>, Driver::MostGames> games;
    uint64_t nextSeed = options.game.seed;
    int current = 1; ///< the number of the game that receives the commands
    bool mustKillCurrent = false;
};
