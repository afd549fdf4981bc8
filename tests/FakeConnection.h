#pragma once

#include "StandIn.h"
#include "shared/services/Backend.h"

/// The way to the internet, which the test cuts and mends.
struct FakeConnection : Object, InternetCheck {
    FakeConnection() { standIn<InternetCheck>(*this); }
    bool IsConnected() const override { return isUp; }
    bool isUp = true;
};
