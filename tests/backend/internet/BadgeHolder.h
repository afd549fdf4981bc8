#pragma once

#include "ReplaceService.h"
#include "backend/internet/Check_Internet_Connection.h"
#include "platform/Device.h"
#include "platform/Screen.h"

/// A screen for the connection badge, which is normally in the HUD of an online match.
struct BadgeHolder : Screen {
    BadgeHolder() : Screen("BadgeHolder", Layer::Scene) {}
    Check_Internet_Connection connectionCheck{*this, "connectionCheck"};
};

/// A fake host that answers a ping after the given time.
struct FarHost : Object, Pings {
    explicit FarHost(int milliseconds) : milliseconds(milliseconds) { replaceService<Pings>(*this); }
    void lookUp(const std::string&, Reply<std::string> done) override {
        ++lookUps;
        done(address);
    }
    void ping(const std::string&, Reply<int> done) override {
        ++pings;
        if (!isSilent) done(milliseconds);
    }

    int milliseconds;
    std::string address = "192.0.2.1";
    bool isSilent = false;
    int lookUps = 0, pings = 0;
};
