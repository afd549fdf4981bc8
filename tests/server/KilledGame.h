#pragma once

#include "drive/BadConnection.h"
#include "server/World.h"
#include "server/storage/SqliteStorage.h"

#include <sys/mman.h>
#include <sys/wait.h>

/// Runs a game and its server in one process, which is killed at random moments. The next process continues
/// with the stored data.
struct KilledGame : World {
    const std::string folder = scratch.path / "killed";
    BadConnection::Faults networkFaults; ///< of the connections between the game and its server
    Game* game = nullptr;

    ~KilledGame() override { ::munmap(&shared, sizeof(Progress)); }

    void startServer() {
        server.reset();
        server = std::make_unique<Server>(
            data, std::make_unique<SqliteStorage>(SqliteStorage::Options{.folder = folder + "/server"}),
            Server::Options{.log = [](auto) {}, .requestsPerSecond = 0, .waitsForStorage = true});
    }
    void start() {
        startServer();
        game = &games.emplace_back();
        game->folder = folder;
        restart(*game);
        {
            Game::In in(*game);
            beforeSignIn();
        }
        signIn(*game);
    }
    /// Called in each new process, before the game signs in.
    virtual void beforeSignIn() {}
    /// Called before each frame, to simulate the player's actions.
    virtual void play(Random& random) = 0;
    /// Called after a process was killed.
    virtual void afterKill() {}

    /// Kills the process 25 times, or as often as the environment variable `KILLS` says. Then the game runs
    /// for a while without kills. Returns the number of kills.
    int playAndKill() {
        start();
        auto uid = game->uid();
        EXPECT_NE(uid, "");
        games.clear();
        server.reset();
        shared.utc = utc;

        auto* wanted = std::getenv("KILLS");
        int kills = wanted ? std::atoi(wanted) : 25;
        Random random(5);
        for (int life = 0; life < kills; ++life) {
            shared.frames = 0;
            auto child = ::fork();
            if (child < 0) throw std::runtime_error("can't create a process");
            if (child == 0) playUntilKilled(uint64_t(life));
            for (int enough = random.range(0, 150); shared.frames < enough; ::usleep(200))
                if (::waitpid(child, nullptr, WNOHANG))
                    throw std::runtime_error("the process ended by itself");
            ::usleep(unsigned(random.range(0, 3000)));
            ::kill(child, SIGKILL);
            ::waitpid(child, nullptr, 0);
            afterKill();
        }
        utc = shared.utc;
        start();
        wait(60);
        EXPECT_EQ(game->uid(), uid);
        return kills;
    }

private:
    struct Progress {
        std::atomic<int64_t> utc;
        std::atomic<int> frames;
    };
    Progress& shared = *static_cast<Progress*>(
        ::mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));

    [[noreturn]] void playUntilKilled(uint64_t seed) {
        Random random(seed);
        networkFaults.random = Random(seed);
        networkFaults.delayRate = 0.7; // so that many kills happen between a request and its answer
        wrapConnection = [&](auto connection) {
            return std::make_unique<BadConnection>(std::move(connection), networkFaults);
        };
        utc = shared.utc;
        start();
        Game::In in(*game);
        for (;; ++shared.frames) {
            play(random);
            if (random.uniform() < 0.01) ++networkFaults.cuts;
            if (random.uniform() < 0.005) startServer();
            frame();
            shared.utc = utc;
        }
    }
};
