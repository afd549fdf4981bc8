#pragma once

#include "online/replay/RecorderScript.h"
#include "platform/Signal.h"

/// Shows a recorded shot once more: each piece goes its way again, without physics. Then the board is as it
/// was before.
class SimulatorScript : public Object {
public:
    SimulatorScript(Object& parent, RecorderScript& recorder) : Object(parent), recorderScript(recorder) {}

    /// Begins anew when it is under way.
    void simulateCoins();
    /// All has been shown, and a new recording has begun.
    Signal<> showViews;

private:
    struct Way {
        struct Point {
            Vec2 spot;
            double time;
        };
        Piece* piece;
        std::vector<Point> points;

        Vec2 at(double time) const;
    };
    struct Lay {
        Piece* piece;
        Vec2 spot;
        bool isThere;
        double opacity;
    };
    static Way wayOf(Piece& piece, std::string_view path);
    void remember(Piece& piece);
    void handleFoulCase();
    Routine play(std::vector<Way> ways);

    RecorderScript& recorderScript;
    /// How everything lay, to be put back.
    std::vector<Lay> before;
};
