#pragma once

#include "board/Tokens.h"
#include "records/GameTypes.h"

#include <array>
#include <deque>
#include <vector>

/// The state of a match between two or four seats, as the rules need it. In online matches, records from the
/// server update it.
struct MatchState {
    // --- Kind of match

    GameModeEnum GameMode = GameModeEnum::BW;
    GameTypeEnum GameType = GameTypeEnum::LOCAL;
    bool fourSeats = false; ///< true: seats 0 to 3, two against two; false: seats 0 and 2
    bool IsOnlineMode = false;
    int localSeat = -1; ///< online: the seat of this device's player

    // --- The turn

    int currentPlayerTurn = -1; ///< the seat whose turn it is; -1 before the first turn
    bool isGameOver = false;
    int TurnCount = 0; ///< counts the first turns, in which players are shown their colour

    // --- The board

    /// The tokens on the board. The rules update this set. Other code that adds or removes tokens must update
    /// it, too.
    Tokens::Board board{Tokens::All};
    /// Online: tokens of each colour at the start.
    int totalTokenForAPlayerInMultiplayer = 6;
    /// Tokens credited to the black and to the white side, newest last. In `FREESTYLE`, a token is credited
    /// to the side that pocketed it.
    std::vector<int> p1PottedList, p2PottedList;

    // --- The shot

    bool isStrikerPotted = false; ///< foul: the striker was pocketed
    bool isInFoul = false;        ///< foul: a token of the other side was pocketed
    bool isSameTurn = false;      ///< the shooter has earned another shot
    int turnPottedTotal = 0, turnPottedBlack = 0, turnPottedWhite = 0;
    /// By colour: number of tokens that this shot has pocketed, minus tokens that went back on the board.
    int TempBlackToken = 0, TempWhiteToken = 0;
    /// Online: number of tokens that this shot has pocketed so far.
    int OnlineTotalPottedTokens = 0;
    /// `DISCPOOL`: whether a token was pocketed in this turn, and whether the first one was white.
    bool firstPottedToken = false, isWhitePottedFirst = false;

    // --- The queen

    bool isQueenHolding = false;   ///< the queen is pocketed, but not covered yet
    bool queenObjectRef = false;   ///< the queen is beside the board, and may have to go back
    bool MqueenObjectRef = false;  ///< online: the queen is the only token of this shot so far
    bool isQueenSameTurn = false;  ///< the queen was pocketed in this shot
    bool isCoverPotteJust = false; ///< the queen's cover was pocketed in this shot
    int whoHasQueen = -1;          ///< the seat that gets the queen at the end of the shot; -1: none

    // --- Streaks, by seat

    std::array<int, 4> streakLengths{};
    /// True once the turn has passed to another player. A perfect game is no longer possible then.
    std::array<bool, 4> hasLostTurn{};
    /// True if the seat's streak already includes the queen.
    std::array<bool, 4> streakHasQueen{};

    // --- Pockets into which this shot's tokens fell. Copies of the tokens fly from there to the panels.

    std::deque<int> BlackPocketList, WhitePocketList;
    int QueenPocket = -1;

    // --- Access by colour and by seat

    int blackCoinsAvailable() const { return board.count(Tokens::Black); }
    int whiteCoinsAvailable() const { return board.count(Tokens::White); }
    int queenCoinAvailable() const { return board.count(Tokens::Red); }

    int& turnPotted(int colour) { return colour == Tokens::Black ? turnPottedBlack : turnPottedWhite; }
    int& creditedCount(int colour) { return colour == Tokens::Black ? TempBlackToken : TempWhiteToken; }
    std::vector<int>& pottedBy(int seat) { return isBlackSeat(seat) ? p1PottedList : p2PottedList; }

    bool isFreeStyle() const { return GameMode == GameModeEnum::FREESTYLE; }
    /// Seat 0 plays black. In a match of four, seat 2 plays black, too.
    bool isBlackSeat(int seat) const { return seat == 0 || (seat == 2 && fourSeats); }
    int colourOf(int seat) const { return isBlackSeat(seat) ? Tokens::Black : Tokens::White; }
    /// Returns the first seat of a colour. This seat is credited with tokens of its colour that the other
    /// side pockets.
    int seatOf(int colour) const { return colour == Tokens::Black ? 0 : fourSeats ? 1 : 2; }
    int opponentOf(int seat) const { return seatOf(Tokens::otherColour(colourOf(seat))); }
    /// Returns the other seat of the same team, in a match of four.
    int partnerOf(int seat) const { return (seat + 2) % 4; }
    /// True if a player at this device is shooting. Always true offline.
    bool isLocalShot() const { return !IsOnlineMode || localSeat == currentPlayerTurn; }

    // --- Between shots

    /// Resets what the last shot has done, before the next one.
    void clearShot() {
        isStrikerPotted = isInFoul = isSameTurn = false;
        turnPottedTotal = turnPottedBlack = turnPottedWhite = 0;
        TempBlackToken = TempWhiteToken = OnlineTotalPottedTokens = 0;
        firstPottedToken = isWhitePottedFirst = false;
        isQueenSameTurn = isCoverPotteJust = false;
    }
    /// Resets a shot that doesn't count, with the effects that it would still have had.
    void cancelShot() {
        clearShot();
        whoHasQueen = QueenPocket = -1;
        BlackPocketList.clear();
        WhitePocketList.clear();
    }
};
