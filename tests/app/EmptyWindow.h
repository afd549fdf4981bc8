#pragma once

#include "Game.h"
#include "app/GameWindow.h"
#include "platform/App.h"
#include "platform/Scenes.h"

#include <QCoreApplication>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <cmath>

/// The game in a window of a phone's shape, with no screen open.
struct EmptyWindow : testing::Test {
    QTemporaryDir folder;
    App game{{.data = folder.path().toStdString(), .assets = "assets"}};
    App::Enter in{game};
    GameWindow window{game, {270, 480}};

    EmptyWindow() {
        installGame(game);
        game.scenes().add("Empty", [](Object&) {});
        startGame(game, "Empty");
        window.show();
        runFrames(1);
    }
    /// Lets game time pass, and draws each frame.
    void wait(double seconds) { runFrames(int(std::lround(seconds / 0.1))); }
    /// Runs frames of 0.1 seconds.
    void runFrames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.1, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
};
