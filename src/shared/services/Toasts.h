#pragma once

#include "platform/Controls.h"

/// Short notes over everything else, one at a time.
class Toasts {
public:
    virtual ~Toasts() = default;
    /// Shows a term for that many seconds. Dropped while another one is up.
    virtual void ShowToast(const std::string& term, Text::Parameters parameters = {},
                           double seconds = 2.5) = 0;
};
