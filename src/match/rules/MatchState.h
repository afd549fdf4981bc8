#pragma once

#include "match/rules/Tokens.h"
#include "shared/GameTypes.h"

#include <array>
#include <deque>
#include <vector>

/// What the rules know of a match between two or four seats. Between two events it may be read and set: an
/// online match takes it over from the records it receives.
struct MatchState {
    // --- What is played

    GameModeEnum GameMode = GameModeEnum::BW;
    GameTypeEnum GameType = GameTypeEnum::LOCAL;
    bool fourSeats = false; ///< seats 0 to 3, two against two; else seats 0 and 2
    bool IsOnlineMode = false;
    int localSeat = -1;     ///< online: the seat at this device
    bool NewCallout = true; ///< callouts are switched on

    // --- The turn

    int currentPlayerTurn = -1; ///< the seat to play or playing; -1 before the first turn
    bool isGameOver = false;
    bool isStartingGame = false; ///< the scene is still being set up: the end is not looked for
    int TurnCount = 0;           ///< of the first turns, which are told their colour

    // --- The board

    /// What lies on it. The rules keep this up; whoever else puts tokens on or off tells them here. An
    /// offline `DISCPOOL` has no queen.
    Tokens::Board board{Tokens::All};
    /// Online: tokens of each colour at the start.
    int totalTokenForAPlayerInMultiplayer = 6;
    /// Tokens credited to the black and to the white side, newest last. In `FREESTYLE` it is the side that
    /// pocketed them.
    std::vector<int> p1PottedList, p2PottedList;

    // --- The shot

    bool isStrikerPotted = false; ///< foul: the striker fell
    bool isInFoul = false;        ///< a token of the other side fell
    bool isSameTurn = false;      ///< the shooter earned another shot
    int turnPottedTotal = 0, turnPottedBlack = 0, turnPottedWhite = 0;
    /// Credited in this turn, to either side; less what went back.
    int TempBlackToken = 0, TempWhiteToken = 0;
    /// Tokens of the other side that its owner already got.
    int TotalBlackPotted = 0, TotalWhitePotted = 0;
    /// Online: all that fell in this shot, for the tasks of the day.
    int OnlineTotalPottedTokens = 0;
    /// `DISCPOOL`: the first token of the turn fell, and was white.
    bool firstPottedToken = false, isWhitePottedFirst = false;

    // --- The queen

    bool isQueenHolding = false;   ///< pocketed, and waits for her cover
    bool queenObjectRef = false;   ///< she lies beside the board, and the rules may put her back
    bool MqueenObjectRef = false;  ///< online: she was the first and only token of the shot
    bool isQueenSameTurn = false;  ///< fell in this shot
    int TempQueenToken = 0;        ///< fell in this turn
    bool isCoverPotted = false;    ///< her cover fell
    bool isCoverPotteJust = false; ///< her cover fell in this shot; the next shot's release clears it
    int whoHasQueen = -1;          ///< the seat that gets her at the end of the shot
    bool IsQueenCover = false;     ///< she was scored in this turn

    // --- Streaks, by seat

    std::array<int, 4> Streak{};
    /// The turn has passed since the match began; who ends it before that played a perfect game.
    std::array<bool, 4> Striker_miss{true, true, true, true};
    /// The streak already counts the queen.
    std::array<bool, 4> Streak_q{};
    int streakValue = 0; ///< last streak called out
    bool canShowStreakCallout = false;

    // --- Pockets that this shot's tokens fell into, for the copies that fly to the panels

    std::deque<int> BlackPocketList, WhitePocketList;
    int QueenPocket = -1;

    // --- Questions

    int blackCoinsAvailable() const { return board.count(Tokens::Black); }
    int whiteCoinsAvailable() const { return board.count(Tokens::White); }
    int queenCoinAvailable() const { return board.count(Tokens::Red); }
    bool isFreeStyle() const { return GameMode == GameModeEnum::FREESTYLE; }
    /// Seats 0 and, of four, 2 play black.
    bool isBlackSeat(int seat) const { return seat == 0 || (seat == 2 && fourSeats); }
    int colourOf(int seat) const { return isBlackSeat(seat) ? Tokens::Black : Tokens::White; }
    /// This device shows what the shooter does: always offline.
    bool isLocalShot() const { return !IsOnlineMode || localSeat == currentPlayerTurn; }
};
