#pragma once

#include "match/ScoreManager.h"
#include "match/rules/MatchState.h"
#include "match/rules/Rules.h"

/// Carrom between two seats, or four online, in all variants.
///
/// Online each device plays every shot: `currentPlayerTurn` must then be the seat that the last board record
/// names. The levels, the tutorial and offline team-up have rules of their own.
class MatchRules : public Rules {
public:
    /// `match` says what is played; `scores` must outlive this.
    MatchRules(const MatchState& match, ScoreManager& scores);

    MatchState match;

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { match.isStrikerPotted = true; }
    /// Ends the match, or gives the next turn.
    Decisions shotOver() override;

    /// The release of a shot: no cover fell in it yet.
    void released() { match.isCoverPotteJust = false; }
    /// Online, the time is up: all streaks break. The turn passes with the next board record.
    void timeUp();
    /// Whether the board shows the match over. It may put tokens back first.
    bool checkforGameOver(Decisions& decisions);
    /// Online: puts back the queen that was the only token of the shot.
    Decisions MultiplayerQueenReturn(int seat);
    /// Who won an offline match that is over: seat 0 or 2.
    int winner() const;
    /// A new match on the same board; the scores are cleared too.
    void resetGame();

private:
    ScoreManager& scores;
};
