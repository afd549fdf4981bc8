#pragma once

#include "match/teamup/Player.h"
#include "rules/Rules.h"

/// The rules for four players at one device. Seats 0 and 2 play against seats 1 and 3.
class TeamUpRules : public Rules {
public:
    TeamUpRules(TeamUpEnum type, GameModeEnum variant);

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { isStrikerPotted = true; }
    Decisions shotOver() override;
    int shooter() const override { return currentPlayerTurn; }
    void setShooter(int seat) override { currentPlayerTurn = seat; }
    int colourToPlay(int seat) const override { return players[size_t(seat)].validCoins; }
    Outcome outcome() const override;

    std::array<Player, 4> players;
    int currentPlayerTurn = -1; ///< the seat to play; -1 before the first turn
    int CurrentTeam() const { return currentPlayerTurn % 2; }
    /// The tokens in play. Code that adds or removes tokens outside these rules must update this set.
    Tokens::Board board{Tokens::All};

    // --- Results

    bool isGameOver = false;
    int winnningTeam = -1; ///< 4 is a draw
    /// Number of tokens of a kind that a team has.
    int teamPotted(int team, int kind) const;
    /// Points of a team, which decide the match in `FREESTYLE`.
    int points(int team) const;
    /// The team that has covered the queen, or -1 if none has.
    int TeamWithQueen() const { return playerWhoHasQueen < 0 ? -1 : playerWhoHasQueen % 2; }
    /// True once the first player's turn is over. A win before that is a perfect game.
    bool Striker_i_miss = false;

private:
    bool isFreeStyle() const { return variant == GameModeEnum::FREESTYLE; }
    static int partnerOf(int seat) { return (seat + 2) % 4; }
    /// If the shooter pockets tokens of the opponents' colour, this seat gets them.
    int firstOpponent() const { return 1 - CurrentTeam(); }

    // The shooter's colour, and how many tokens of this colour and of the other one fell. Not for
    // `FREESTYLE`.

    int ownColour() const { return players[size_t(currentPlayerTurn)].validCoins; }
    int ownPotted() const { return pottedThisTurn[size_t(ownColour())]; }
    int otherPotted() const { return pottedThisTurn[size_t(Tokens::otherColour(ownColour()))]; }

    bool judgeLastToken();
    bool isOverByPoints() const;
    int winnerByColour() const;
    int winnerByPoints() const;
    int coveringSeat() const;
    void coverQueen();
    void countTokensToReturn();
    void markNewestToken();
    void returnTokens();
    bool returnTokenOfColour(int colour);
    void returnToken(int token);
    void startMatch();
    bool hasEarnedTurn() const;
    void passTurn();
    void showCallouts();
    void flyTokens();
    void clearShot();
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }

    const GameModeEnum variant;
    Decisions decisions;

    // --- The shot

    std::array<int, 2> pottedThisTurn{}; ///< by colour
    std::array<int, 2> tokensToReturn{}; ///< tokens to return to the board, by colour
    bool isStrikerPotted = false;
    bool lastCoinPenalty = false; ///< the last token of a colour fell before the queen
    /// `DISCPOOL`: whether a token has fallen in this shot, and whether the first one was white.
    bool firstPottedToken = false, isWhitePottedFirst = false;

    // --- The queen

    bool isHoldingQueen = false; ///< pocketed, but not covered yet
    bool queenFell = false;      ///< pocketed in this shot
    int playerWhoHasQueen = -1;  ///< seat that covered her; -1 if none has

    int Streak_i = 0;
    int TurnCount = 0; ///< counts the first turns, in which a toast shows the colour to pocket
    /// Pockets into which the tokens of this shot fell, by colour.
    std::array<std::vector<int>, 2> pocketsByColour;
    int QueenPocket = 0;
};
