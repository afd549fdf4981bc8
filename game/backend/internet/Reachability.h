#pragma once

#include "shared/services/Backend.h"

/// Looks once a second whether the device has a way to its server; not whether that answers. `onChange` tells
/// of each change, and of a connection that is there at the start.
class Reachability : public Object, public InternetCheck {
public:
    Reachability() { provide<InternetCheck>(*this); }

    bool IsConnected() const override;

private:
    void started() override { CheckInternetConnection(); }
    void CheckInternetConnection();
    bool isReachable() const;

    /// None before the first look.
    std::optional<bool> lastInternetStatus;
};
