#pragma once

#include "board/Tokens.h"
#include "records/GameTypes.h"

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
    int localSeat = -1; ///< online: the seat at this device

    // --- The turn

    int currentPlayerTurn = -1; ///< the seat to play or playing; -1 before the first turn
    bool isGameOver = false;
    int TurnCount = 0; ///< of the first turns, which are told their colour

    // --- The board

    /// What lies on it. The rules keep this up; whoever else puts tokens on or off tells them here.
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
    /// Online: all that fell in this shot, for the tasks of the day.
    int OnlineTotalPottedTokens = 0;
    /// `DISCPOOL`: the first token of the turn fell, and was white.
    bool firstPottedToken = false, isWhitePottedFirst = false;

    // --- The queen

    bool isQueenHolding = false;   ///< pocketed, and waits for her cover
    bool queenObjectRef = false;   ///< lies beside the board and may have to go back
    bool MqueenObjectRef = false;  ///< online: she was the first and only token of the shot
    bool isQueenSameTurn = false;  ///< fell in this shot
    bool isCoverPotteJust = false; ///< her cover fell in this shot
    int whoHasQueen = -1;          ///< the seat that gets her at the end of the shot

    // --- Streaks, by seat

    std::array<int, 4> Streak{};
    /// The turn has passed since the match began; who ends it before that played a perfect game.
    std::array<bool, 4> Striker_miss{};
    /// The streak already counts the queen.
    std::array<bool, 4> Streak_q{};

    // --- Pockets that this shot's tokens fell into, for the copies that fly to the panels

    std::deque<int> BlackPocketList, WhitePocketList;
    int QueenPocket = -1;

    // --- The same by colour and seat

    int blackCoinsAvailable() const { return board.count(Tokens::Black); }
    int whiteCoinsAvailable() const { return board.count(Tokens::White); }
    int queenCoinAvailable() const { return board.count(Tokens::Red); }

    int& turnPotted(int colour) { return colour == Tokens::Black ? turnPottedBlack : turnPottedWhite; }
    int& credited(int colour) { return colour == Tokens::Black ? TempBlackToken : TempWhiteToken; }
    std::vector<int>& pottedBy(int seat) { return isBlackSeat(seat) ? p1PottedList : p2PottedList; }

    bool isFreeStyle() const { return GameMode == GameModeEnum::FREESTYLE; }
    /// Seats 0 and, of four, 2 play black.
    bool isBlackSeat(int seat) const { return seat == 0 || (seat == 2 && fourSeats); }
    int colourOf(int seat) const { return isBlackSeat(seat) ? Tokens::Black : Tokens::White; }
    /// The first seat of a colour: it gets what the other side pockets.
    int seatOf(int colour) const { return colour == Tokens::Black ? 0 : fourSeats ? 1 : 2; }
    int opponentOf(int seat) const { return seatOf(Tokens::other(colourOf(seat))); }
    /// The other seat of a side of two.
    int partnerOf(int seat) const { return (seat + 2) % 4; }
    /// This device shows what the shooter does: always offline.
    bool isLocalShot() const { return !IsOnlineMode || localSeat == currentPlayerTurn; }
};
