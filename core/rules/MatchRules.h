#pragma once

#include "rules/MatchEnd.h"
#include "rules/Pocketing.h"
#include "rules/Rules.h"
#include "rules/Trays.h"

/// Carrom between two seats, or four online, in all variants.
///
/// Online each device plays every shot: `currentPlayerTurn` must then be the seat that the last board record
/// names. The levels, the tutorial and offline team-up have rules of their own.
class MatchRules : public Rules {
public:
    /// `match` says what is played; an offline `DISCPOOL` loses its queen. `scores` must outlive this.
    MatchRules(const MatchState& match, ScoreManager& scores);
    MatchRules(const MatchRules&) = delete;

    MatchState match;

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { match.isStrikerPotted = true; }
    /// Ends the match, or gives the next turn.
    Decisions shotOver() override;
    int shooter() const override { return match.currentPlayerTurn; }
    void giveTurn(int seat) override { match.currentPlayerTurn = seat; }
    int colourToPlay(int seat) const override {
        return match.isFreeStyle() ? Tokens::AnyKind : match.colourOf(seat);
    }
    Outcome outcome() const override;

    /// Online, the time is up: all streaks break. The turn passes with the next board record.
    void timeUp() { streaks.Reset_XP_Attributes(); }
    /// Online, the shot doesn't count: no foul or other shot follows from it. Where tokens lie and what they
    /// are worth, the record says that overruled it.
    void shotCalledOff();
    /// Online: puts back the queen that was the only token of the shot.
    Decisions MultiplayerQueenReturn(int seat);
    /// A new match with all tokens back; the same seat plays. The scores are cleared too.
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
