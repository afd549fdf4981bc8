#include "drive/SelfPlay.h"
#include "match/computer/AIProcessor.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

using namespace BoardSheet;

/// The strongest searches a full board after the break. What one token and pocket cost is what a frame costs;
/// `worst` is the dearest of them, in microseconds.
void searchOfATokenAndPocket(benchmark::State& state) {
    PhysicsWorld world;
    BoardBodies board(world);
    board.striker->setSolid(true);
    board.striker->push({0, thrust(MaxPull)});
    do world.step();
    while (!board.isAtRest());
    std::vector<double> least(Pockets * Tokens, 1e9);
    for (auto _ : state) {
        AIProcessor searcher(*AIModel::of(AITier::HARD), world, board, 2);
        for (int pair = 0; pair < Pockets * Tokens; ++pair) {
            auto begin = std::chrono::steady_clock::now();
            searcher.evaluate(pair / Tokens, pair % Tokens);
            std::chrono::duration<double, std::micro> took = std::chrono::steady_clock::now() - begin;
            least[size_t(pair)] = std::min(least[size_t(pair)], took.count());
        }
    }
    state.SetItemsProcessed(state.iterations() * Pockets * Tokens);
    state.counters["worst"] = *std::ranges::max_element(least);
}
BENCHMARK(searchOfATokenAndPocket)->Unit(benchmark::kMicrosecond);

/// Matches in which the people play as well as `first` and the computer as well as `second`. Each has to end.
/// `won` is the share of the people, or of their team.
void matches(benchmark::State& state, const std::string& match, AITier people) {
    int played = 0, won = 0;
    double seconds = 0;
    for (auto _ : state) {
        SelfPlay run(ASSETS_DIR, match, people, uint64_t(played++));
        int winner = run.winner();
        if (winner < 0) return state.SkipWithError("a match found no end");
        won += winner == 0;
        seconds += run.game.time();
    }
    state.counters["won"] = double(won) / played;
    state.counters["gameSeconds"] = seconds / played;
}

const int registered = [] {
    auto add = [](const std::string& name, const std::string& match, AITier people, int count) {
        benchmark::RegisterBenchmark(name.c_str(), matches, match, people)
            ->Iterations(count)
            ->Unit(benchmark::kMillisecond);
    };
    constexpr std::pair<AITier, AITier> Pairs[] = {{AITier::HARD, AITier::EASY},
                                                   {AITier::EASY, AITier::HARD},
                                                   {AITier::HARD, AITier::MEDIUM},
                                                   {AITier::MEDIUM, AITier::EASY},
                                                   {AITier::EASY, AITier::OLD}};
    for (auto& mode : EnumMembers<GameModeEnum>) {
        auto variant = std::string(mode.name);
        for (auto [people, computer] : Pairs) {
            auto strengths = std::string(nameOf(people)) + "-" + std::string(nameOf(computer));
            add("match/" + variant + "/" + strengths,
                "Game_Local GameType=COMPUTER GameMode=" + variant +
                    " AITier=" + std::string(nameOf(computer)),
                people, 16);
        }
        for (auto& type : EnumMembers<TeamUpEnum>)
            add("match/" + variant + "/" + std::string(type.name),
                "Game_TeamUp GameType=TEAM_UP GameMode=" + variant + " TeamUpType=" + std::string(type.name),
                AITier::MEDIUM, 5);
    }
    return 0;
}();

} // namespace
