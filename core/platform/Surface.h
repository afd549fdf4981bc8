#pragma once

#include "platform/Controls.h"

#include <set>

/// An area that hears each finger's whole way, in its own units: the carrom board. A release comes for each
/// press, wherever the finger is by then; or a cancel, when the system took all fingers away and what they
/// began doesn't count.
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

    bool touch(Phase phase, double x, double z, int finger = 0) {
        if (phase == Press ? !canTouch() : phase == Cancel ? down.empty() : !down.contains(finger))
            return false;
        if (phase == Press) down.insert(finger);
        if (phase == Release) down.erase(finger);
        if (phase == Cancel) down.clear();
        onTouch(Touch{phase, x, z, finger});
        return true;
    }

    Signal<Touch> onTouch;

private:
    std::set<int> down;
};
