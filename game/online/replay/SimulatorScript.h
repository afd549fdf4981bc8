#pragma once

#include "online/replay/RecorderScript.h"
#include "platform/Signal.h"

/// Shows a recorded shot once more: each piece goes its way again, without physics.
class SimulatorScript : public Object {
public:
    SimulatorScript(Object& parent, RecorderScript& recorder) : Object(parent), recorderScript(recorder) {}

    /// Begins anew when it is under way.
    void simulateCoins();
    /// All has been shown, and a new recording has begun.
    Signal<> showViews;

private:
    struct Way {
        Piece* piece;
        std::vector<Vec2> points;
        double begins = 0, ends = 0;
    };
    static Way wayOf(Piece& piece, std::string_view path);
    Routine play(std::vector<Way> ways);

    RecorderScript& recorderScript;
};
