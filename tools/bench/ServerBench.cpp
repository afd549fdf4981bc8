#include "Game.h"
#include "ServerInGame.h"
#include "backend/cloud/Cloud.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "server/records/Change.h"
#include "server/rewards/Rewards.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <thread>

namespace {

/// The app of a guest, with a server inside it. The server stores its records in SQLite if the benchmark's
/// argument is 1, otherwise in memory.
struct Guest {
    explicit Guest(const benchmark::State& state) {
        if (state.range(0)) {
            folder = std::filesystem::temp_directory_path() / "carrom-bench-XXXXXX";
            folder = mkdtemp(folder.data());
        }
        game.emplace(App::Options{.data = folder, .assets = SOURCE_DIR "/assets", .utc = utc});
        in.emplace(*game);
        installGame(*game);
        constexpr bool WaitsForStorage = false; // the benchmarks measure how long the storage takes
        installServer(*game, SOURCE_DIR "/server/data", WaitsForStorage);
        accountSession().resumeSignIn();
        for (int frames = 0; frames < 60; ++frames) runFrameInRealTime();
    }
    ~Guest() {
        in.reset();
        game.reset();
        if (!folder.empty()) std::filesystem::remove_all(folder);
    }
    void runFrame() { game->tick(1e-6, utc); }
    void runFrameInRealTime() {
        std::this_thread::sleep_for(std::chrono::microseconds(16667));
        game->tick(1.0 / 60, utc += 17);
    }

    int64_t utc = 1767225600000;
    std::string folder;
    std::optional<App> game;
    std::optional<App::Enter> in;
};

/// Counts the frames between the call of a server function and its answer, at 60 frames a second.
void ServerCall(benchmark::State& state) {
    Guest guest(state);
    double total = 0, most = 0;
    for (auto _ : state) {
        bool isAnswered = false;
        app().post([&] {
            cloud().call("UpdateLevelStats", {{"level", 1}, {"status", 0}},
                         {&cloud(), [&](Snapshot) { isAnswered = true; }});
        });
        double frames = -1; // the first frame only sends the call
        while (!isAnswered) {
            guest.runFrameInRealTime();
            ++frames;
        }
        total += frames;
        most = std::max(most, frames);
    }
    state.counters["frames"] = total / double(state.iterations());
    state.counters["mostFrames"] = most;
}
BENCHMARK(ServerCall)->ArgName("sqlite")->Arg(0)->Arg(1)->Iterations(60)->Unit(benchmark::kMillisecond);

/// Measures a write on its whole path: from the app to the server, which checks the access rights and stores
/// the value, and back to the app.
void ServerWritesOfAGame(benchmark::State& state) {
    constexpr int Writes = 5000;
    Guest guest(state);
    // Any number in the player's statistics that the app may write.
    auto count = cloud().database("default") / "Y" / hub().getCurrentUserId() / "wn";
    for (auto _ : state) {
        int answered = 0;
        for (int i = 0; i < Writes; ++i)
            count.set(i, {&cloud(), [&](bool isStored) {
                              if (!isStored) state.SkipWithError("a write was refused");
                              ++answered;
                          }});
        while (answered < Writes) guest.runFrame();
    }
    state.SetItemsProcessed(state.iterations() * Writes);
}
BENCHMARK(ServerWritesOfAGame)
    ->ArgName("sqlite")
    ->Arg(0)
    ->Arg(1)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

/// Measures how many calls of a server function an app can make per second. `function` is the name of the
/// server function.
void ServerRewards(benchmark::State& state, const char* function) {
    constexpr int Calls = 2000;
    Guest guest(state);
    auto spins = Rewards::bumperSpinsOf({hub().getCurrentUserId()}); // each claim uses up one spin
    for (auto _ : state) {
        find<LocalConnector>()->server()->change([&](Change& change) { change.set(spins, Calls); });
        int answered = 0;
        for (int i = 0; i < Calls; ++i)
            cloud().call(function, Json::object(),
                         {&cloud(), [&](Snapshot answer) {
                              constexpr int Success = 200; // some answers have a result code, "m"
                              if (!answer.ok() || answer.value().value("m", Success) != Success)
                                  state.SkipWithError("it was refused");
                              ++answered;
                          }});
        while (answered < Calls) guest.runFrame();
    }
    state.SetItemsProcessed(state.iterations() * Calls);
}
BENCHMARK_CAPTURE(ServerRewards, state, "RewardDailyBonusFunctions-isDailyBonusAvialable")
    ->ArgName("sqlite")
    ->Arg(0)
    ->Arg(1)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ServerRewards, claim, "claimBumberSpinCoins")
    ->ArgName("sqlite")
    ->Arg(0)
    ->Arg(1)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

/// Measures changes that the server makes itself, without a request. They change 10,000 different records,
/// 200 in each commit.
void ServerWritesOfManyRecords(benchmark::State& state) {
    constexpr int Records = 10000, ChangesPerCommit = 200;
    Guest guest(state);
    auto& server = *find<LocalConnector>()->server();
    auto stats = server.read({"default", "Y", hub().getCurrentUserId()});
    std::vector<Path> paths;
    for (int i = 0; i < Records; ++i) {
        int number = i * 7919 % Records; // each number once, in a mixed order
        paths.push_back({"default", "Y", "player" + std::to_string(number)});
        server.change([&](Change& change) { change.set(paths.back(), stats); });
    }
    size_t next = 0;
    for (auto _ : state) {
        server.change([&](Change& change) {
            for (size_t i = next; i < next + ChangesPerCommit; ++i)
                change.add(paths[i] / "m" / "c", 1); // the coins
        });
        next = (next + ChangesPerCommit) % Records;
    }
    state.SetItemsProcessed(state.iterations() * ChangesPerCommit);
}
BENCHMARK(ServerWritesOfManyRecords)
    ->ArgName("sqlite")
    ->Arg(0)
    ->Arg(1)
    ->UseRealTime()
    ->Iterations(200)
    ->Unit(benchmark::kMillisecond);

/// Measures a frame of an app with a server inside it, while there are no requests.
void ServerIdleFrame(benchmark::State& state) {
    Guest guest(state);
    for (auto _ : state) guest.runFrame();
}
BENCHMARK(ServerIdleFrame)->ArgName("sqlite")->Arg(1)->Iterations(200000);

} // namespace
