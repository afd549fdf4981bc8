#pragma once

#include "platform/App.h"
#include "shell/toasts/ToastManager.h"

#include <gmock/gmock.h>

/// A game without any scene, for tests of popups and toasts.
struct SmallGame : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    ToastManager& toasts = game.make<ToastManager>();

    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.05) game.tick(0.05, 0);
    }
    /// Returns the texts of all visible toasts.
    std::vector<std::string> toastTexts() {
        std::vector<std::string> texts;
        for (auto* screen : game.screens())
            if (auto* toast = dynamic_cast<Toast*>(screen)) texts.push_back(toast->text.text());
        return texts;
    }
};
