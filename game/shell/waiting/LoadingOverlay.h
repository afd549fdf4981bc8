#pragma once

/// Covers the whole screen while the game is busy. Nothing under it can be touched.
class LoadingOverlay {
public:
    virtual ~LoadingOverlay() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};
