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
    struct PiecePath {
        struct Point {
            Vec2 position;
            double time;
        };
        Piece* piece;
        std::vector<Point> points;

        Vec2 positionAt(double time) const;
    };
    struct PieceState {
        Piece* piece;
        Vec2 position;
        bool isOnBoard;
        double opacity;
    };
    static PiecePath readPath(Piece& piece, std::string_view path);
    void saveState(Piece& piece);
    void handleFoulCase();
    Routine play(std::vector<PiecePath> piecePaths);

    RecorderScript& recorderScript;
    /// The striker and the tokens as they were before the replay.
    std::vector<PieceState> savedPieces;
};
