#pragma once

#include "duel/BadLine.h"
#include "server/World.h"
#include "server/storage/SqliteStorage.h"

#include <sys/mman.h>
#include <sys/wait.h>

/// A game and its server in one process that is killed at any moment, and begins again on what it has left in
/// its folder. Its line is slow and cut, and the server ends by itself too.
struct KilledGame : World {
    const std::string folder = scratch.path / "killed";
    BadLine::Weather weather;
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
            installed();
        }
        signIn(*game);
    }
    /// A new process has its game, and hasn't played yet.
    virtual void installed() {}
    /// What the player does before a frame, in his game.
    virtual void play(Random& chance) = 0;
    /// A process was killed.
    virtual void buried() {}

    /// Kills it 25 times, or as often as `KILLS=1000` before the test program says. Then it plays on
    /// unharmed.
    int liveAndDie() {
        start();
        auto uid = game->uid();
        EXPECT_NE(uid, "");
        games.clear();
        server.reset();
        shared.utc = utc;

        auto* wanted = std::getenv("KILLS");
        int kills = wanted ? std::atoi(wanted) : 25;
        Random chance(5);
        for (int life = 0; life < kills; ++life) {
            shared.frames = 0;
            auto child = ::fork();
            if (child < 0) throw std::runtime_error("no process can be made");
            if (child == 0) playUntilKilled(uint64_t(life));
            for (int enough = chance.range(0, 150); shared.frames < enough; ::usleep(200))
                if (::waitpid(child, nullptr, WNOHANG)) throw std::runtime_error("it died by itself");
            ::usleep(unsigned(chance.range(0, 3000)));
            ::kill(child, SIGKILL);
            ::waitpid(child, nullptr, 0);
            buried();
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
        Random chance(seed);
        weather.chance = Random(seed);
        weather.delays = 0.7; // so that the blow often falls between a request and its answer
        tamper = [&](auto line) { return std::make_unique<BadLine>(std::move(line), weather); };
        utc = shared.utc;
        start();
        Game::In in(*game);
        for (;; ++shared.frames) {
            play(chance);
            if (chance.uniform() < 0.01) ++weather.cuts;
            if (chance.uniform() < 0.005) startServer();
            frame();
            shared.utc = utc;
        }
    }
};
