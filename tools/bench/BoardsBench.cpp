#include "server/Server.h"
#include "server/account/Accounts.h"
#include "server/competition/Boards.h"
#include "server/competition/Leagues.h"
#include "server/numbers/ServerData.h"
#include "server/storage/MemoryStorage.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

/// A server on which `players` players have won coins today.
struct Crowd {
    explicit Crowd(int players) : players(players) {
        while (accountIds.size() < 1000)
            server.change([&](Change& change) {
                accountIds.push_back(Accounts::signInAsGuest(change, {}).uid);
                Boards::addWin(change, accountIds.back(), prize());
            });
        for (int number = int(accountIds.size()); number < players; ++number) {
            server.change(
                [&](Change& change) { Boards::addWin(change, "player" + std::to_string(number), prize()); });
            // After every 20,000 players, let 150 seconds pass on the server. In this time, it removes unused
            // records from its memory.
            for (int steps = number % 20000 ? 0 : 150; steps > 0; --steps) server.step(utc += 1000);
        }
    }
    /// Returns a server with the benchmark's number of players. The benchmarks share the server, because a
    /// large one takes a minute to create.
    static Crowd& forState(const benchmark::State& state) {
        static std::unique_ptr<Crowd> crowd;
        if (!crowd || crowd->players != state.range(0)) {
            crowd.reset();
            crowd = std::make_unique<Crowd>(int(state.range(0)));
        }
        return *crowd;
    }

    const std::string& randomPlayer() { return accountIds[size_t(random.range(0, int(accountIds.size())))]; }
    /// Returns a random prize, from a few hundred coins to some millions.
    int64_t prize() { return 90 * int64_t(std::exp(random.between(1, 11))); }

    const int players;
    Random random{1};
    int64_t utc = 1767225600000;
    Server server{std::make_shared<ServerData>(ServerData::read(SOURCE_DIR "/server/data")),
                  std::make_unique<MemoryStorage>(), Server::Options{.seed = 1}};
    std::vector<std::string> accountIds; ///< user ids of the players with accounts
};

/// Measures how long the server takes to record a win: on the leaderboards for the day, the week, the month
/// and all time, and in the winner's league.
void BoardsBookAWin(benchmark::State& state) {
    constexpr int64_t Prize = 4500;
    auto& crowd = Crowd::forState(state);
    for (auto _ : state)
        crowd.server.change([&](Change& change) {
            auto& winner = crowd.randomPlayer();
            Boards::addWin(change, winner, Prize);
            Leagues::addWin(change, winner, Prize, change.now);
        });
}

/// Measures how long the server takes to compute a player's rank on all four leaderboards.
void BoardsTellRanks(benchmark::State& state) {
    auto& crowd = Crowd::forState(state);
    for (auto _ : state)
        crowd.server.change([&](Change& change) {
            auto& player = crowd.randomPlayer();
            for (auto board : {Boards::Day, Boards::Week, Boards::Month, Boards::AllTime})
                benchmark::DoNotOptimize(Boards::rankOf(change, player, board));
        });
}

BENCHMARK(BoardsBookAWin)->ArgName("players")->Arg(10'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(BoardsTellRanks)->ArgName("players")->Arg(10'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(BoardsBookAWin)->ArgName("players")->Arg(1'000'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(BoardsTellRanks)->ArgName("players")->Arg(1'000'000)->Unit(benchmark::kMicrosecond);

} // namespace
