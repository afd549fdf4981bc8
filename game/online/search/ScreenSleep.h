#pragma once

/// A phone's screen, which goes dark when it isn't touched for a while.
class ScreenSleep {
public:
    virtual ~ScreenSleep() = default;
    /// It stays on until it may sleep again.
    virtual void allow(bool on) = 0;
};
