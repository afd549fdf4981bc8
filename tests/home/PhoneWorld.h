#pragma once

#include "FakePhone.h"
#include "backend/login/SignInWorld.h"
#include "platform/Scenes.h"

/// Fixture with an online guest in an empty scene.
struct PhoneWorld : SignInWorld {
    Game& game = guest(StoresData);
    Game::In in{game};
    FakePhone& phone = app().make<FakePhone>();

    PhoneWorld() {
        app().scenes().add("Empty", [](Object&) {});
        enter("Empty");
    }
    void enter(const std::string& scene, double thenSeconds = 0.1) {
        app().scenes().load(scene);
        wait(thenSeconds);
    }
    void back() {
        app().back();
        wait(0.3);
    }
};
