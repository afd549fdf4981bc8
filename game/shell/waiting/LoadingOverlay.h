#pragma once

/// Covers the whole screen while the game is busy, and blocks all touches.
class LoadingOverlay {
public:
    virtual ~LoadingOverlay() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};
