#pragma once

#include "shared/services/Backend.h"

/// Checks once a second whether the device has a network. Doesn't check whether the server answers.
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
