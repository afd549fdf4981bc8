#pragma once

#include "platform/Controls.h"

/// An invisible button that opens the developer screen, if `DeveloperAccess` has a code. After ten taps, a
/// text field for the code appears. When the correct code is in the field, the next tap opens the screen.
class DeveloperDoor {
public:
    DeveloperDoor(Button& door, Input& field);

private:
    void knock();

    Input& field;
    int count = 0;
};
