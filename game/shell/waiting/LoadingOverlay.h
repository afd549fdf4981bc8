#pragma once

/// The overlay that covers the whole screen and blocks all touches while the app is busy.
class LoadingOverlay {
public:
    virtual ~LoadingOverlay() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};
