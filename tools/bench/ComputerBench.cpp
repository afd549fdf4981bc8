#include "drive/SelfPlay.h"
#include "match/computer/AIProcessor.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

using namespace BoardSheet;

/// Measures how long the strongest computer player searches for shots with one token into one pocket. In a
/// match, each frame runs one such search. The counter `worst` is the duration of the slowest search, in
/// microseconds.
void searchOfATokenAndPocket(benchmark::State& state) {
    PhysicsWorld world;
    BoardBodies board(world);
    // A strong shot scatters the tokens, as in a match.
    board.striker->setSolid(true);
    board.striker->applyForce({0, thrust(MaxPull)});
    do world.step();
    while (!board.isAtRest());
    // The shortest time of each search, because other programs may slow down some of the runs.
    std::vector<double> shortest(PocketCount * TokenCount, 1e9);
    for (auto _ : state) {
        AIProcessor searcher(*AIModel::of(AITier::HARD), world, board, /*seat=*/2);
        for (int pair = 0; pair < PocketCount * TokenCount; ++pair) {
            auto begin = std::chrono::steady_clock::now();
            searcher.evaluate(/*pocketId=*/pair / TokenCount, /*coin=*/pair % TokenCount);
            std::chrono::duration<double, std::micro> elapsed = std::chrono::steady_clock::now() - begin;
            shortest[size_t(pair)] = std::min(shortest[size_t(pair)], elapsed.count());
        }
    }
    state.SetItemsProcessed(state.iterations() * PocketCount * TokenCount);
    state.counters["worst"] = *std::ranges::max_element(shortest);
}
BENCHMARK(searchOfATokenAndPocket)->Unit(benchmark::kMicrosecond);

/// Creates a match between two computer players. They swap seats in every second match.
SelfPlay duel(GameModeEnum mode, AITier first, AITier second, int number) {
    if (number % 2) std::swap(first, second);
    return SelfPlay::duel(SOURCE_DIR "/assets", mode, first, second, uint64_t(number));
}

/// Plays matches, and counts how many the first player or team wins. `changingPlaces` is true if the players
/// swap seats in every second match.
void league(benchmark::State& state, std::function<SelfPlay(int number)> makeMatch, bool changingPlaces) {
    int played = 0, won = 0;
    double seconds = 0, slowestFrame = 0;
    for (auto _ : state) {
        auto match = makeMatch(played);
        // `first` is the seat of the first player or team. Two players have the seats 0 and 2.
        int winner = match.playToEnd(), first = changingPlaces && played % 2 ? 2 : 0;
        if (winner < 0) return state.SkipWithError("a match found no end");
        ++played;
        won += winner == first;
        seconds += match.game.time();
        slowestFrame = std::max(slowestFrame, match.slowestFrame);
    }
    state.counters["won"] = double(won) / played;
    state.counters["gameSeconds"] = seconds / played;
    state.counters["dearestFrame"] = slowestFrame;
}

/// The last argument of `league`.
constexpr bool ChangingPlaces = true, KeepingPlaces = false;

// Registers a benchmark for each variant and pair of players. The names depend on the enums' members.
const int registered = [] {
    auto add = [](std::string name, int matches, auto... how) {
        benchmark::RegisterBenchmark(("match/" + name).c_str(), league, how...)
            ->Iterations(matches)
            ->Unit(benchmark::kMillisecond);
    };
    constexpr std::pair<AITier, AITier> Pairs[] = {{AITier::HARD, AITier::EASY},
                                                   {AITier::HARD, AITier::MEDIUM},
                                                   {AITier::MEDIUM, AITier::EASY},
                                                   {AITier::EASY, AITier::OLD}};
    for (auto mode : membersOf<GameModeEnum>()) {
        std::string name(nameOf(mode));
        for (auto [first, second] : Pairs)
            add(
                name + "/" + std::string(nameOf(first)) + "-" + std::string(nameOf(second)), 20,
                [=](int number) { return duel(mode, first, second, number); }, ChangingPlaces);
        for (auto type : membersOf<TeamUpEnum>())
            add(
                name + "/" + std::string(nameOf(type)), 5,
                [=](int number) {
                    return SelfPlay::teams(SOURCE_DIR "/assets", mode, type,
                                           uint64_t(4 * number + int(type)));
                },
                KeepingPlaces);
    }
    return 0;
}();

} // namespace
