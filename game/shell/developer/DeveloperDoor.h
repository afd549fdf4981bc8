#pragma once

#include "platform/Controls.h"

/// The developers' way in, where the game has a code: an unseen control, which shows a field after ten taps.
/// Further taps open the developer's scene once the code stands there.
class DeveloperDoor {
public:
    DeveloperDoor(Button& door, Input& field);

private:
    void knock();

    Input& field;
    int count = 0;
};
