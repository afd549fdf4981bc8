#pragma once

#include "platform/Controls.h"

/// An invisible button that opens the developer screen, if `DeveloperAccess` has a code. After ten taps on
/// the button, a text field appears. To open the screen, type the code there and tap the button again.
class DeveloperDoor {
public:
    DeveloperDoor(Button& door, Input& codeField);

private:
    void handleTap();

    Input& codeField;
    int tapCount = 0;
};
