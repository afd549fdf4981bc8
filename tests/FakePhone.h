#pragma once

#include "platform/App.h"
#include "platform/Device.h"

#include <fstream>

/// Fake device. It records the links that the app opens, and what the app shares with other apps.
struct FakePhone : Object, DeviceActions {
    FakePhone() { provide<DeviceActions>(*this); }
    void openLink(const std::string& address) override { openedLinks.push_back(address); }
    void share(const SharedContent& content) override { shared.push_back(content); }
    bool hasApp(const std::string&) const override { return false; }
    void capture(const std::string& file, Reply<bool> done) override {
        done(bool(std::ofstream(file) << "picture"));
    }
    void quit() override { hasQuit = true; }

    std::vector<std::string> openedLinks;
    std::vector<SharedContent> shared;
    bool hasQuit = false;
};
