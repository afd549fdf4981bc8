#include "levels/catalogue/LevelManager.h"
#include "shared/prefs/LevelPrefs.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

/// Returns a file with `count` levels. Each level has eight tokens and five obstacles.
std::string levelFile(size_t count) {
    LevelObjectClass level{.numberOfShots = 5};
    level.coinsList.assign(8, {"Black", 1.25f, 0, -0.75f});
    level.obstacleList.assign(5, {"obstacle_1", -1.25f, 0, 0.75f});
    return recordText(std::vector(count, level));
}

/// Measures the app's first frame, in which it reads its levels.
void ReadLevels(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    auto text = levelFile(size_t(state.range(0)));
    double totalMs = 0;
    for (auto _ : state) {
        App game({});
        App::Enter in(game);
        Prefs::LevelData = text; // `LevelManager` reads the levels from here
        game.make<LevelManager>();
        auto before = Clock::now();
        game.tick(1.0 / 60, 0);
        totalMs += std::chrono::duration<double, std::milli>(Clock::now() - before).count();
    }
    state.counters["first_frame_ms"] = totalMs / double(state.iterations());
    state.counters["KB"] = double(text.size() / 1000);
}
BENCHMARK(ReadLevels)->Arg(160)->Arg(1000)->Unit(benchmark::kMillisecond);

} // namespace
