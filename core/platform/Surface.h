#pragma once

#include "platform/Controls.h"

#include <set>

/// A touch area, such as the carrom board. It reports the movements of each finger, in the area's own
/// coordinates.
///
/// Each `Press` is followed by a `Release`, even if the finger has left the area. If the system interrupts
/// the touches, a single `Cancel` ends all of them. An aimed striker must not be shot then.
class Surface : public Control {
public:
    enum Phase { Press, Move, Release, Cancel };
    struct Touch {
        Phase phase;
        double x, z;
        int finger = 0;
    };

    Surface(Node& parent, const char* name) : Control(parent, name) {}
    const char* kind() const override { return "Surface"; }

    /// Returns false if the touch is ignored, for example because the press wasn't accepted.
    bool touch(Phase phase, double x, double z, int finger = 0) {
        bool isAccepted = phase == Press    ? canTouch()
                          : phase == Cancel ? !pressedFingers.empty()
                                            : pressedFingers.contains(finger);
        if (!isAccepted) return false;
        if (phase == Press) pressedFingers.insert(finger);
        if (phase == Release) pressedFingers.erase(finger);
        if (phase == Cancel) pressedFingers.clear();
        onTouch(Touch{phase, x, z, finger});
        return true;
    }

    Signal<Touch> onTouch;

private:
    std::set<int> pressedFingers;
};
