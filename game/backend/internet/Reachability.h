#pragma once

#include "shared/services/Backend.h"

/// Checks once a second whether the device has a network connection to its server, but not whether the server
/// answers. `onChange` reports each change, and a connection that exists at the start.
class Reachability : public Object, public InternetCheck {
public:
    Reachability() { provide<InternetCheck>(*this); }

    bool IsConnected() const override;

private:
    void started() override { CheckInternetConnection(); }
    void CheckInternetConnection();
    bool isReachable() const;

    /// Empty before the first check.
    std::optional<bool> lastInternetStatus;
};
