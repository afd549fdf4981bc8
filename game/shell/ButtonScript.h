#pragma once

#include "platform/Controls.h"

/// A button whose action needs a connection. Without one it says so instead.
class ButtonScript : public Button {
public:
    using Button::Button;

    bool press() override;
};
