#include "Game.h"
#include "app/GameWindow.h"
#include "platform/App.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"
#include "shared/UserPrefs.h"

#include <QGuiApplication>
#include <QTemporaryDir>

#include <benchmark/benchmark.h>
#include <deque>

// What a player waits for, and what each frame costs before anything is drawn.

namespace {

/// A new player's game, from nothing to the first frame, without its window.
void startToFirstFrame(benchmark::State& state) {
    for (auto _ : state) {
        QTemporaryDir data;
        App game({.data = data.path().toStdString(), .assets = SOURCE_DIR "/assets"});
        installGame(game);
        startGame(game);
        game.tick(1.0 / 60, 0);
    }
}
BENCHMARK(startToFirstFrame)->Unit(benchmark::kMillisecond);

struct Hundred : Screen {
    Hundred() : Screen("Hundred", Layer::Scene) {
        for (int i = 0; i < 100; ++i) buttons.emplace_back(*this, "button");
    }
    std::deque<Button> buttons;
};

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

/// A match between two people, while the first one thinks.
void frameOfAMatch(benchmark::State& state) {
    App game({.assets = SOURCE_DIR "/assets"});
    installGame(game);
    App::Enter in(game);
    userPrefs().GameType = GameTypeEnum::LOCAL;
    game.scenes().load("Game_Local");
    Stage stage(game);
    for (int i = 0; i < 120; ++i) game.tick(1.0 / 60, 0);
    for (auto _ : state) {
        game.tick(1.0 / 60, 0);
        stage.refresh();
    }
}
BENCHMARK(frameOfAMatch)->Unit(benchmark::kMicrosecond);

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
