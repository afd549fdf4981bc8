#pragma once

#include "drive/Driver.h"
#include "drive/PairedCalls.h"
#include "drive/ServerWait.h"
#include "platform/FolderLock.h"

/// The one or two apps that `carrom-drive` runs. They share a server and a clock. One of them receives the
/// commands.
class Games {
public:
    struct Options {
        /// Options of the first app. The second app uses the next seed, and the folder `game2` inside the
        /// first app's data folder.
        App::Options game;
        /// The folder with the configuration of the server inside the first app.
        std::string serverData;
        /// If true, the server provides automatic players as opponents for players who find nobody else.
        bool hasAutomaticPlayers = false;
        /// If true, the players of the two apps can have voice calls with each other.
        bool hasVoice = false;
        /// An invite link with which the first app starts, or empty.
        std::string link = {};
        /// Adds a `ServerConnector` to an app, for a server on the network. `ServerWait::wrap` must wrap
        /// its connections.
        std::function<void(App&)> connect = {};
        ServerWait* serverWait = nullptr;

        /// Sets the properties of a new app's device, such as its screen size.
        std::function<void(App&)> prepare = {};
        /// Callbacks for the `Driver` of each app. The members of `Driver` with the same names explain them.
        std::function<bool(App&, const std::string& file)> saveScreenshot = {};
        std::function<void(App&, const std::string& phase, int finger, Vec2 at)> touch = {};
        std::function<std::optional<Vec2>(App&, const Node& control)> positionOf = {};
        std::function<void(App&)> onFrame = {};
    };

    /// Throws a `std::runtime_error` with the reason if the first app can't be created.
    explicit Games(Options options);

    /// Runs a command in the app that currently receives the commands. Returns the answer of `Driver::run`.
    Json run(const std::string& line);

private:
    struct Game {
        explicit Game(const App::Options& options);
        FolderLock lock;
        App app;
        Driver driver{app};
    };
    std::unique_ptr<Game> makeGame(const App::Options& setup);
    void switchApp(int number);
    void afterFrame(Game& game);

    const Options options;
    const std::shared_ptr<PairedCalls::CallMap> calls = std::make_shared<PairedCalls::CallMap>();
    std::unique_ptr<Game> first, second; // `first` has the server, so `second` is destroyed first
    Game* current = nullptr;
};
