/*
 * Replaces the device's actions in tests: shared texts are kept in order, a screen capture
 * succeeds at once, and no other app is reported as installed.
 */
#pragma once

#include "platform/App.h"
#include "platform/Device.h"

/// Fake device that records the texts that the app shares.
struct SharingPhone : Object, DeviceActions {
    SharingPhone() { provide<DeviceActions>(*this); }
    void openLink(const std::string&) override {}
    void share(const SharedContent& what) override { shared.push_back(what.text); }
    bool hasApp(const std::string&) const override { return false; }
    void capture(const std::string&, Reply<bool> done) override { done(true); }
    void quit() override {}
    std::vector<std::string> shared;
};
