#include "Game.h"
#include "app/GameWindow.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "platform/App.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"

#include <QGuiApplication>
#include <QTemporaryDir>

#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>
#include <deque>

// Benchmarks for the start of the app, the time of a frame, and the writing of preferences.

namespace {

/// Measures how long the app takes to start for a new player, up to the first frame of the login scene. The
/// app has no window here, so nothing is drawn.
void startToFirstFrame(benchmark::State& state) {
    for (auto _ : state) {
        QTemporaryDir data;
        App game({.data = data.path().toStdString(), .assets = SOURCE_DIR "/assets"});
        installGame(game);
        startGame(game);
        // The first frame opens the start-up scene, and the second one the login scene.
        for (int frames = 0; frames < 2; ++frames) game.tick(1.0 / 60, 0);
    }
}
BENCHMARK(startToFirstFrame)->Unit(benchmark::kMillisecond);

struct Hundred : Screen {
    Hundred() : Screen("Hundred", Layer::Scene) {
        for (int i = 0; i < 100; ++i) buttons.emplace_back(*this, "button");
    }
    std::deque<Button> buttons;
};

/// Measures a frame in which nothing changes, on a screen with 100 buttons.
void idleFrameOf100Controls(benchmark::State& state) {
    App game({.assets = SOURCE_DIR "/assets"});
    installGame(game);
    App::Enter in(game);
    game.make<Hundred>();
    Stage stage(game);
    for (auto _ : state) {
        game.tick(1.0 / 60, 0);
        stage.refresh();
    }
}
BENCHMARK(idleFrameOf100Controls)->Unit(benchmark::kMicrosecond);

/// Measures a frame of a match between two people on one device, before the first shot.
void frameOfAMatch(benchmark::State& state) {
    App game({.assets = SOURCE_DIR "/assets"});
    installGame(game);
    App::Enter in(game);
    matchByHand().GameType = GameTypeEnum::LOCAL; // the scene only opens if the current match is of its type
    game.scenes().load("Game_Local");
    Stage stage(game);
    for (int i = 0; i < 120; ++i) game.tick(1.0 / 60, 0); // meanwhile, the board and the striker appear
    for (auto _ : state) {
        game.tick(1.0 / 60, 0);
        stage.refresh();
    }
}
BENCHMARK(frameOfAMatch)->Unit(benchmark::kMicrosecond);

/// Measures how long each frame of a match takes, including the drawing. The computer plays both sides. An
/// iteration is one second of play, and the counters are milliseconds per frame.
void picturesOfAMatch(benchmark::State& state) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    AnimationClock::instance(); // creates the clock, which Qt only accepts before the first window opens
    int argumentCount = 1;
    char name[] = "carrom-bench", *arguments[] = {name, nullptr};
    QGuiApplication program(argumentCount, arguments);
    App game({.assets = SOURCE_DIR "/assets"});
    installGame(game);
    Driver driver(game);
    driver.run("open Game_Local GameType=COMPUTER GameMode=BW AITier=HARD");
    driver.run("auto HARD"); // the computer also plays for the person
    GameWindow window(game);
    window.resize(540, 960);
    window.show();
    std::vector<double> frameTimes;
    for (auto _ : state)
        for (int i = 0; i < 60; ++i) {
            auto begin = std::chrono::steady_clock::now();
            driver.step(1.0 / 60);
            window.refresh();
            QCoreApplication::processEvents();
            benchmark::DoNotOptimize(window.grabWindow());
            std::chrono::duration<double, std::milli> elapsed = std::chrono::steady_clock::now() - begin;
            frameTimes.push_back(elapsed.count());
        }
    frameTimes.erase(frameTimes.begin()); // the first frame also loads images and QML files
    std::ranges::sort(frameTimes);
    auto percentile = [&](double share) { return frameTimes[size_t(double(frameTimes.size() - 1) * share)]; };
    state.counters["median"] = percentile(0.5);
    state.counters["99%"] = percentile(0.99);
    state.counters["worst"] = percentile(1);
}
BENCHMARK(picturesOfAMatch)->Iterations(60)->Unit(benchmark::kMillisecond);

/// Measures how long 10,000 changes of preferences take, including a single write to the disk at the end.
void preferenceWrites(benchmark::State& state) {
    QTemporaryDir data;
    PreferenceStore store(data.path().toStdString());
    int value = 0;
    for (auto _ : state) {
        for (int i = 0; i < 10'000; ++i) store.setInt("key" + std::to_string(i % 500), ++value);
        store.flush();
    }
}
BENCHMARK(preferenceWrites)->Unit(benchmark::kMillisecond);

} // namespace
