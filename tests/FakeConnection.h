#pragma once

#include "ReplaceService.h"
#include "shared/services/Backend.h"

/// A fake internet connection that the test can switch off and on.
struct FakeConnection : Object, InternetCheck {
    FakeConnection() { replaceService<InternetCheck>(*this); }
    bool IsConnected() const override { return isUp; }
    bool isUp = true;
};
