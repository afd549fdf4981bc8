#pragma once

#include "online/replay/RecorderScript.h"
#include "platform/Signal.h"

/// Replays a recorded shot: moves the striker and the tokens along their recorded paths, without physics.
/// Afterwards it restores the board.
class SimulatorScript : public Object {
public:
    SimulatorScript(Object& parent, RecorderScript& recorder) : Object(parent), recorderScript(recorder) {}

    /// Starts the replay, or restarts it if it is already running.
    void simulateCoins();
    /// Emitted when the replay has ended and the board is restored.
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
    /// The striker and the tokens as they were before the replay.
    std::vector<Lay> before;
};
