#pragma once

#include "rules/MatchEnd.h"
#include "rules/Pocketing.h"
#include "rules/Rules.h"
#include "rules/Trays.h"

/// The rules of a carrom match between two seats, or four online, in all variants.
///
/// Online, each device simulates every shot. `currentPlayerTurn` must then be the seat that the last board
/// record names. Levels, the tutorial and offline team-up matches have rules of their own.
class MatchRules : public Rules {
public:
    /// `match` defines the kind of match. Offline, `DISCPOOL` is played without the queen. `scores` must
    /// outlive this object.
    MatchRules(const MatchState& match, ScoreManager& scores);
    MatchRules(const MatchRules&) = delete;

    MatchState match;

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { match.isStrikerPotted = true; }
    /// Ends the match, or starts the next turn.
    Decisions shotOver() override;
    int shooter() const override { return match.currentPlayerTurn; }
    void giveTurn(int seat) override { match.currentPlayerTurn = seat; }
    int colourToPlay(int seat) const override {
        return match.isFreeStyle() ? Tokens::AnyKind : match.colourOf(seat);
    }
    Outcome outcome() const override;

    /// Online: call this when the time for a turn has run out. All streaks end. The turn passes with the next
    /// board record.
    void timeUp() { streaks.Reset_XP_Attributes(); }
    /// Online: cancels a shot that the server's record has overruled, so that the shot can't cause a foul or
    /// an extra turn. The positions of tokens and the scores come from that record.
    void shotCalledOff();
    /// Online: if the queen was the only token of this shot, puts her back at once, without waiting for a
    /// cover.
    Decisions MultiplayerQueenReturn(int seat);
    /// Restarts the match with all tokens on the board and no points. The same seat plays.
    void resetGame();

private:
    void lookForEnd();
    bool endsByPoints();
    void extraTurn();
    void passTurn();
    int nextSeat() const;
    void praise();
    bool tellsColours() const;
    void tellColour();
    void clearShot();
    void countTokensOnline();
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }
    Decisions decided() { return std::exchange(decisions, {}); }

    const MatchState opening;
    ScoreManager& scores;
    Decisions decisions;
    Ruling ruling{match, scores, decisions};
    Streaks streaks{ruling};
    QueenRules queen{ruling, streaks};
    PutBack putBack{ruling, queen};
    Pocketing pocketing{ruling};
    Trays trays{ruling, streaks};
    MatchEnd end{ruling, putBack};
};
