#pragma once

#include "Game.h"
#include "ServerInGame.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "drive/BadConnection.h"
#include "platform/Json.h"
#include "server/PostgresShelf.h"
#include "server/numbers/ServerData.h"
#include "server/storage/MemoryStorage.h"
#include "shared/OwnStoreKey.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <list>

/// A temporary folder that is deleted with this object.
struct ScratchFolder {
    ScratchFolder() {
        std::string name = std::filesystem::temp_directory_path() / "carrom-test-XXXXXX";
        path = mkdtemp(name.data());
    }
    ~ScratchFolder() { std::filesystem::remove_all(path); }
    ScratchFolder(const ScratchFolder&) = delete;

    std::filesystem::path path;
};

/// Collects all answers that a `Reply` gets.
template <class T> struct Replies {
    std::shared_ptr<std::vector<T>> all = std::make_shared<std::vector<T>>();

    /// Returns a `Reply` that adds each answer to `all`. Only works while a `Game::In` exists.
    operator Reply<T>() const {
        return {&cloud(), [all = all](T answer) { all->push_back(std::move(answer)); }};
    }
    size_t count() const { return all->size(); }
    /// Throws if there was no answer.
    T last() const { return all->at(all->size() - 1); }
};

/// A server, and any number of complete games that are connected to it. All have the same clock.
struct World : testing::Test {
    static constexpr double Frame = 0.05;
    /// The server stores one of these values for each player, below "presence/P". Friends see them.
    /// `InAMatch` also means a room, or the search for a match. The literals are intended: games of all
    /// versions use these numbers.
    static constexpr int Away = 0, AtHome = 1, InAMatch = 2;

    /// A device with its game.
    struct Game {
        std::string folder;            ///< empty if the device stores nothing
        BadConnection::Faults network; ///< the device's network, which works well by default
        std::unique_ptr<App> app;
        std::vector<std::string> log;

        /// While this object exists, functions such as `cloud()` use this game.
        struct In : App::Enter {
            In(Game& game) : Enter(*game.app) {}
        };
        ServerConnector& connector() { return *app->find<ServerConnector>(); }
        FirebaseHelper& hub() { return *app->find<FirebaseHelper>(); }
        std::string uid() { return hub().getCurrentUserId(); }
        operator App&() const { return *app; }
    };

    /// Connects a game to the test's current server.
    struct WorldConnector : Object, ServerConnector {
        WorldConnector(World& world, Game& game) : world(world), game(game) {
            provide<ServerConnector>(*this);
        }
        std::string address() const override { return world.address; }
        std::unique_ptr<Connection> openConnection() override {
            auto [ours, theirs] = connectionPair();
            auto& there = shard == 2 && world.secondServer ? world.secondServer : world.server;
            if (there) there->accept(std::move(theirs));
            auto connection = std::make_unique<BadConnection>(std::move(ours), game.network);
            return world.wrapConnection ? world.wrapConnection(std::move(connection)) : std::move(connection);
        }
        World& world;
        Game& game;
    };

    World() {
        data->testStoreKey = "of the world's store";
        if (std::getenv("SERVERS")) addServer();
    }

    int64_t utc = 1767225600000;
    std::string address = "world";
    /// The server's data, which a test may change at any time.
    std::shared_ptr<ServerData> data = std::make_shared<ServerData>(ServerData::read("server/data"));
    std::shared_ptr<MemoryStorage::Database> database = std::make_shared<MemoryStorage::Database>();
    std::vector<std::string> serverLog;
    std::unique_ptr<Server> server = makeServer(std::make_unique<MemoryStorage>(database)), secondServer;
    /// If set, wraps each new connection of a game, for example to change its messages.
    std::function<std::unique_ptr<Connection>(std::unique_ptr<Connection>)> wrapConnection;
    ScratchFolder scratch;
    std::list<Game> games;

    /// Adds a second server that shares the records of the first. New games connect to the two servers in
    /// turn from now on.
    void addServer() {
        database->isShared = true;
        secondServer = makeServer(std::make_unique<MemoryStorage>(database), 0, 2);
    }
    std::unique_ptr<Server> makeServer(std::unique_ptr<Storage> storage, double requestsPerSecond = 0,
                                       int number = 1) {
        bool waits = PostgresShelf::isWantedFor(*storage);
        if (waits)
            storage = std::make_unique<PostgresShelf>(static_cast<MemoryStorage&>(*storage).database, number);
        return std::make_unique<Server>(
            data, std::move(storage),
            Server::Options{.log = [this](auto line) { serverLog.emplace_back(line); },
                            .seed = uint64_t(utc + number - 1),
                            .requestsPerSecond = requestsPerSecond,
                            .number = number,
                            .waitsForStorage = waits});
    }

    /// For `device` and `guest`: the device stores its data, so it can be restarted.
    static constexpr bool StoresData = true;
    /// Adds a device with the game installed, but not started. Only a device that `stores` data can be used
    /// with `restart`.
    Game& device(bool stores = false) {
        auto& game = games.emplace_back();
        if (stores) game.folder = scratch.path / std::to_string(games.size());
        restart(game);
        return game;
    }
    /// Ends the game, and creates it again with the data that it has stored. The caller must have no
    /// `Game::In` of this game.
    void restart(Game& game) {
        game.app.reset();
        game.app = std::make_unique<App>(App::Options{
            .data = game.folder, .assets = "assets", .seed = ++seeds, .utc = utc, .log = [&game](auto line) {
                game.log.emplace_back(line);
            }});
        game.app->singleton<OwnStoreKey>().environmentKey = data->testStoreKey;
        installGame(*game.app);
        game.app->make<WorldConnector>(*this, game).shard = 1 + int(secondServer && seeds % 2 == 0);
    }
    /// Signs in as the game does at its start, but without any scene, and waits for the answer.
    Game& signIn(Game& game) {
        Game::In in(game);
        accountSession().resumeSignIn();
        wait(1);
        return game;
    }
    Game& guest(bool stores = false) { return signIn(device(stores)); }

    void frame() {
        utc += int64_t(Frame * 1000);
        for (auto& game : games)
            if (game.app) game.app->tick(Frame, utc);
        if (server) server->step(utc);
        if (secondServer) secondServer->step(utc);
    }
    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= Frame) frame();
    }
    /// Runs frames until `isSo` returns true. Returns the seconds until then, or 300 after a timeout.
    double secondsUntil(const std::function<bool()>& isSo) {
        auto begun = utc;
        while (!isSo() && utc - begun < 300'000) frame();
        return double(utc - begun) / 1000;
    }
    void waitUntil(const std::function<bool()>& isSo) { secondsUntil(isSo); }
    /// Runs the games without the server, so they get no answers.
    void waitWithoutServer(double seconds) {
        auto away = std::move(server);
        wait(seconds);
        server = std::move(away);
    }

    /// Returns a value from the server's records, such as serverValue("default/Y/" + uid).
    Json serverValue(const std::string& path) { return server->read(Path::parse(path)); }
    /// Writes a value to the server's records, even if no game is allowed to write there.
    void setServerValue(const std::string& path, Json value);
    int64_t coinsOnServer(const std::string& uid) { return serverValue("default/Y/" + uid + "/m/c"); }
    int64_t coinsOnServer(Game& game) { return coinsOnServer(game.uid()); }
    int64_t gemsOnServer(const std::string& uid) { return serverValue("default/Y/" + uid + "/m/u"); }
    void setCoinsOnServer(const std::string& uid, int64_t coins) {
        setServerValue("default/Y/" + uid + "/m/c", coins);
    }
    void setGemsOnServer(const std::string& uid, int64_t gems) {
        setServerValue("default/Y/" + uid + "/m/u", gems);
    }

    void TearDown() override {
        for (auto& game : games)
            if (game.app) {
                EXPECT_EQ(game.app->failures(), 0) << testing::PrintToString(game.log);
            }
    }

private:
    uint64_t seeds = 0;
};
