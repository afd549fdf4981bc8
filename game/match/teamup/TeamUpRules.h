#pragma once

#include "match/teamup/Player.h"
#include "rules/Rules.h"

/// Carrom for four at one device, seats 0 and 2 against 1 and 3.
///
/// A team has what its two players were credited with: whoever shows it asks again after each shot.
class TeamUpRules : public Rules {
public:
    TeamUpRules(TeamUpEnum type, GameModeEnum variant);

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { isStrikerPotted = true; }
    Decisions shotOver() override;
    int shooter() const override { return currentPlayerTurn; }
    void giveTurn(int seat) override { currentPlayerTurn = seat; }
    int colourToPlay(int seat) const override { return players[size_t(seat)].validCoins; }
    Outcome outcome() const override;

    std::array<Player, 4> players;
    int currentPlayerTurn = -1; ///< the seat to play; -1 before the first turn
    int CurrentTeam() const { return currentPlayerTurn % 2; }
    /// What lies on the board. Whoever else puts tokens on or off tells it here.
    Tokens::Board board{Tokens::All};

    // --- Results

    bool isGameOver = false;
    int winnningTeam = -1; ///< 4 is a draw
    /// Tokens of a kind that a team has.
    int teamPotted(int team, int kind) const;
    /// What decides in `FREESTYLE`.
    int points(int team) const;
    /// -1 while the queen is not covered.
    int TeamWithQueen() const { return playerWhoHasQueen < 0 ? -1 : playerWhoHasQueen % 2; }
    /// The turn has passed since the match began: no perfect game any more.
    bool Striker_i_miss = false;

private:
    bool isFreeStyle() const { return variant == GameModeEnum::FREESTYLE; }
    static int partnerOf(int seat) { return (seat + 2) % 4; }
    /// The seat that gets what this team pockets for the other.
    int firstOpponent() const { return 1 - CurrentTeam(); }

    // The shooter's colour, and what fell of it and of the other one. Not in `FREESTYLE`.

    int ownColour() const { return players[size_t(currentPlayerTurn)].validCoins; }
    int own() const { return pottedThisTurn[size_t(ownColour())]; }
    int theirs() const { return pottedThisTurn[size_t(Tokens::other(ownColour()))]; }

    bool isOverByColour();
    bool isOverByPoints() const;
    int winnerByColour() const;
    int winnerByPoints() const;
    int coverer() const;
    void coverQueen();
    void owe();
    void oweNewest();
    void returnCoins();
    bool returnCoin(int colour);
    void returnToken(int token);
    void start();
    bool earnedAnother() const;
    void passTurn();
    void praise();
    void flyTokens();
    void clearShot();
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }

    const GameModeEnum variant;
    Decisions decisions;

    // --- The shot

    std::array<int, 2> pottedThisTurn{}; ///< by colour
    std::array<int, 2> returning{};      ///< owed to the board, by colour
    bool isStrikerPotted = false;
    bool lastCoinPenalty = false; ///< the last token of a colour fell before the queen
    /// `DISCPOOL`: the first token of the shot was white.
    bool firstPottedToken = false, isWhitePottedFirst = false;

    // --- The queen

    bool isHoldingQueen = false; ///< pocketed, and waits for her cover
    bool queenFell = false;      ///< in this shot
    int playerWhoHasQueen = -1;  ///< the seat that covered her

    int Streak_i = 0;
    int TurnCount = 0; ///< of the first turns, which are told their colour
    /// Pockets that the shot's tokens fell into, by colour.
    std::array<std::vector<int>, 2> pockets;
    int QueenPocket = 0;
};
