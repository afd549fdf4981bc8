#pragma once

#include "platform/Controls.h"

/// Short notes over everything else, one at a time.
class Toasts {
public:
    virtual ~Toasts() = default;
    /// Shows a term for that many seconds. Dropped while another one is up.
    virtual void ShowToast(const std::string& term, Text::Parameters parameters = {},
                           double seconds = 2.5) = 0;
    /// Good news: takes the place of the one that is up.
    virtual void ShowGreenToast(const std::string& term, Text::Parameters parameters = {},
                                double seconds = 2) {
        ShowToast(term, std::move(parameters), seconds);
    }
};
