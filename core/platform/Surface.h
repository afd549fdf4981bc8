#pragma once

#include "platform/Controls.h"

/// An area that hears a finger's whole way, in its own units: the carrom board. A release comes for each
/// press, wherever the finger is by then; or a cancel, when the system took the finger away and what it began
/// doesn't count.
class Surface : public Control {
public:
    enum Phase { Press, Move, Release, Cancel };
    struct Touch {
        Phase phase;
        double x, z;
    };

    Surface(Node& parent, const char* name) : Control(parent, name) {}
    const char* kind() const override { return "Surface"; }

    bool touch(Phase phase, double x, double z) {
        if (phase == Press ? !canTouch() : !held) return false;
        held = phase <= Move;
        onTouch(Touch{phase, x, z});
        return true;
    }

    Signal<Touch> onTouch;

private:
    bool held = false;
};
