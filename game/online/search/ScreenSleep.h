#pragma once

/// Interface that controls whether a phone's screen turns off when it isn't touched for a while.
class ScreenSleep {
public:
    virtual ~ScreenSleep() = default;
    /// With false, the screen stays on until the next call with true.
    virtual void allow(bool on) = 0;
};
