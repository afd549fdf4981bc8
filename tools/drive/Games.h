#pragma once

#include "drive/Driver.h"
#include "drive/PairedCalls.h"
#include "drive/Patience.h"
#include "platform/FolderLock.h"

/// The one or two games of `carrom-drive`, on one server and one clock. Commands go to the present one.
class Games {
public:
    struct Options {
        /// Of the first game. The second has the next seed, and its data in `game2` under the first one's.
        App::Options game;
        /// The folder of the numbers for a server inside the first game.
        std::string serverData;
        /// That server sends opponents to who waits alone.
        bool hasAutomaticPlayers = false;
        /// The two games can talk with each other.
        bool hasVoice = false;
        /// An invite link that the first game is started with.
        std::string link = {};
        /// For a server on the network: gives a game its player of `Lines`, whose lines go through
        /// `patience`.
        std::function<void(App&)> connect = {};
        Patience* patience = nullptr;

        /// Tells a new game about its device.
        std::function<void(App&)> prepare = {};
        /// As those of `Driver`.
        std::function<bool(App&, const std::string& file)> save = {};
        std::function<void(App&, const std::string& phase, int finger, Vec2 at)> touch = {};
        std::function<std::optional<Vec2>(App&, const Node& control)> whereIs = {};
        std::function<void(App&)> onFrame = {};
    };

    /// Throws a `std::runtime_error` that says why the first game can't be made.
    explicit Games(Options options);

    /// As `Driver::run`. All is stored when it answers.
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
    std::unique_ptr<Game> first, second; // the server inside ends last
    Game* present = nullptr;
};
