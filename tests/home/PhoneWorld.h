#pragma once

#include "backend/login/SignInWorld.h"
#include "platform/Device.h"
#include "platform/Scenes.h"

/// Fixture with an online guest in an empty scene. `phone` records the links and texts that the app passes to
/// other apps.
struct PhoneWorld : SignInWorld {
    struct Phone : Object, DeviceActions {
        Phone() { provide<DeviceActions>(*this); }
        void openLink(const std::string& address) override { opened.push_back(address); }
        void share(const SharedContent& what) override { shared.push_back(what); }
        bool hasApp(const std::string&) const override { return false; }
        void capture(const std::string&, Reply<bool> done) override { done(false); }
        void quit() override {}
        std::vector<std::string> opened;
        std::vector<SharedContent> shared;
    };

    static constexpr bool StoresData = true; ///< of a device that can be restarted
    Game& game = guest(StoresData);
    Game::In in{game};
    Phone& phone = app().make<Phone>();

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
