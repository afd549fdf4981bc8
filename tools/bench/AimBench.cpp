#include "match/aim/PredictionManager.h"
#include "match/board/Board.h"

#include <benchmark/benchmark.h>

// Measures the preview of the power aim, which runs in each frame in which the finger moves. Each run
// simulates one second of a shot into the full rack. At a pull of 0.6, the token that the striker hits still
// moves after this second; at the other pulls it stops earlier.

namespace {

/// Measures how long the preview of a shot takes to compute. The benchmark's argument is ten times the pull
/// of the shot.
void powerAimPreview(benchmark::State& state) {
    App app({});
    App::Enter in(app);
    auto& board = app.make<Board>(/*seatCount=*/2);
    auto& striker = *board.bodies.striker;
    PredictionManager manager;
    float pull = float(state.range(0)) / 10, yaw = 0;
    for (auto _ : state) {
        yaw = yaw > 5 ? -5 : yaw + 0.37f; // another direction in each run
        striker.place(striker.position(), yaw);
        benchmark::DoNotOptimize(manager.SimulateImpulse(board, striker, BoardSheet::thrust(pull)));
    }
}
BENCHMARK(powerAimPreview)->Arg(3)->Arg(6)->Arg(10)->Arg(15)->Unit(benchmark::kMicrosecond);

} // namespace
