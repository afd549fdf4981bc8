#pragma once

#include "platform/Controls.h"

/// An invisible button that opens the developer screen, if the game has an access code. Ten taps show a text
/// field for the code. The next tap after the correct code opens the screen.
class DeveloperDoor {
public:
    DeveloperDoor(Button& door, Input& field);

private:
    void knock();

    Input& field;
    int count = 0;
};
