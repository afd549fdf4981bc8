#pragma once

#include "rules/MatchEnd.h"
#include "rules/Pocketing.h"
#include "rules/Rules.h"
#include "rules/Trays.h"

/// The rules of a carrom match between two seats, or four online, in all variants. Levels, the tutorial and
/// offline team-up matches have rules of their own.
class MatchRules : public Rules {
public:
    /// `match` defines the kind of match. `scores` must outlive this object.
    MatchRules(const MatchState& match, ScoreManager& scores);
    MatchRules(const MatchRules&) = delete;

    MatchState match;

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { match.isStrikerPotted = true; }
    /// Ends the match, or starts the next turn.
    Decisions shotOver() override;
    int shooter() const override { return match.currentPlayerTurn; }
    void setShooter(int seat) override { match.currentPlayerTurn = seat; }
    int colourToPlay(int seat) const override {
        return match.isFreeStyle() ? Tokens::AnyKind : match.colourOf(seat);
    }
    Outcome outcome() const override;

    /// Online: call this when the time for a turn has run out. Ends all streaks.
    void handleTimeUp() { streaks.Reset_XP_Attributes(); }
    /// Online: cancels the running shot, because the server has skipped this turn.
    void cancelShot() { match.cancelShot(); }
    /// Online: puts the queen back if this shot has pocketed only her. The seat loses the points for her.
    Decisions MultiplayerQueenReturn(int seat);
    /// Restarts the match with all tokens on the board and no points. The turn stays with the same player.
    void resetGame();

private:
    void checkMatchEnd();
    bool endIfPointsReached();
    void repeatTurn();
    void passTurn();
    int nextSeat() const;
    void showShotCallout();
    bool showsColourHints() const;
    void showColourHint();
    void updateOnlineCounts();
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }
    Decisions takeDecisions() { return std::exchange(decisions, {}); }

    const MatchState initialState;
    ScoreManager& scores;
    Decisions decisions;
    Ruling ruling{match, scores, decisions};
    Streaks streaks{ruling};
    QueenRules queenRules{ruling, streaks};
    PutBack putBack{ruling, queenRules};
    Pocketing pocketing{ruling};
    Trays trays{ruling, streaks};
    MatchEnd matchEnd{ruling, putBack};
};
