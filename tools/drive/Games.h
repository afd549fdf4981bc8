#pragma once

#include "drive/Driver.h"
#include "drive/PairedCalls.h"
#include "drive/ServerWait.h"
#include "platform/FolderLock.h"

/// The one or two games of `carrom-drive`. They share a server and a clock. Commands go to the current game.
class Games {
public:
    struct Options {
        /// Options of the first game. The second game uses the next seed, and the folder `game2` inside the
        /// first game's data folder.
        App::Options game;
        /// The folder with the configuration of the server inside the first game.
        std::string serverData;
        /// If true, automatic players join players who find no opponent.
        bool hasAutomaticPlayers = false;
        /// If true, the two games can call each other.
        bool hasVoice = false;
        /// An invite link with which the first game starts, or empty.
        std::string link = {};
        /// Connects a game to a server on the network. Must give the game a `ServerConnector` whose
        /// connections go through `serverWait`.
        std::function<void(App&)> connect = {};
        ServerWait* serverWait = nullptr;

        /// Sets the properties of a new game's device, such as its screen size.
        std::function<void(App&)> prepare = {};
        /// Callbacks for the `Driver` of each game. They have the same names there.
        std::function<bool(App&, const std::string& file)> save = {};
        std::function<void(App&, const std::string& phase, int finger, Vec2 at)> touch = {};
        std::function<std::optional<Vec2>(App&, const Node& control)> whereIs = {};
        std::function<void(App&)> onFrame = {};
    };

    /// Throws a `std::runtime_error` with the reason if the first game can't be created.
    explicit Games(Options options);

    /// Runs a command in the current game, like `Driver::run`. Stores all data before it returns.
    Json run(const std::string& line);

private:
    struct Game {
        explicit Game(const App::Options& options);
        FolderLock lock;
        App app;
        Driver driver{app};
    };
    std::unique_ptr<Game> make(const App::Options& setup);
    void turnTo(int number);
    void afterFrame(Game& game);

    const Options options;
    const std::shared_ptr<PairedCalls::Exchange> calls = std::make_shared<PairedCalls::Exchange>();
    std::unique_ptr<Game> first, second; // `first` has the server, so `second` is destroyed first
    Game* present = nullptr;
};
