#pragma once

#include "platform/Controls.h"

/// A button whose action requires an internet connection. If the device is offline, a press shows a toast
/// instead.
class ButtonScript : public Button {
public:
    using Button::Button;

    bool press() override;
};
