#pragma once

#include "match/Board.h"
#include "match/roles.h"

#include <array>

class PowerUp;
class StrikerDragger;

/// One match: whose turn it is, what happens after each shot, and when it is over.
///
/// Others tell it what they did and ask it how things stand. It feeds the rules and carries out what they
/// decide, on the board, the strikers and the HUD. It lives as long as its scene.
class GameManager : public Object {
public:
    explicit GameManager(Board& board);
    ~GameManager() override;

    Board& board;

    // --- Turns

    /// The seat to shoot, 0 to 3; -1 before the first turn.
    int currentPlayerTurn = -1;
    /// Everything rests after a shot, or the time was up: the next turn begins, or the match ends.
    void changePlayerTurn();
    /// All pieces are laid out and the first turn may begin.
    bool hasStartedGame = false;
    bool isGameOver = false;

    // --- The clock of a turn

    void resetTimer();
    void pauseTimer();
    void unpauseTimer();
    /// The turn ran out of time: no shot is taken from it any more.
    bool isTurnSkipped = false;

    // --- Striker sets, 0 for "Striker1". Each striker enters itself here.

    std::array<StrikerDragger*, BoardSheet::Seats> draggers{};
    /// The set that serves a seat, or nothing.
    StrikerDragger* dragger(int seat) const { return draggers[board.setOf(seat)]; }

    // --- A shot, as its striker tells it

    /// It was let go with enough force: the clock stands still and the tokens stop shining.
    void shotFired();
    /// From then until the turn changes.
    bool isShotInFlight = false;
    /// It fell into a pocket (0 is PT1).
    void strikerPotted(int pocket);

    // --- Tokens on the board

    int blackCoinsAvailable = 9, whiteCoinsAvailable = 9, queenCoinAvailable = 1;
    void updateCoinsAvailable();

    // --- Aids

    /// The power aim of this match, if it has one.
    PowerUp* powerUp = nullptr;
};
