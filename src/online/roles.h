#pragma once

class GameManager;
class Object;
class Screen;
struct WinnerNode;

/// Shows how an online match has ended.
class OnlineResults {
public:
    virtual ~OnlineResults() = default;
    /// Opens the result in the match's scene. `winnerSeat` is 0 to 3, or -1; `privateType` 1 after a match of
    /// a private room.
    virtual Screen& gameOver(Object& scene, GameManager& match, int winnerSeat, const WinnerNode& winner,
                             int privateType) = 0;
};
