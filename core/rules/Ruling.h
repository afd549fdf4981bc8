#pragma once

#include "rules/MatchState.h"
#include "rules/Rules.h"
#include "rules/ScoreManager.h"

#include <algorithm>
#include <utility>

/// The data that all parts of `MatchRules` work on: the match, its scores and the decisions so far.
struct Ruling {
    MatchState& match;
    ScoreManager& scores;
    Decisions& decisions;

    int shooter() const { return match.currentPlayerTurn; }
    bool hasFreeStyleWinner() const {
        return std::max(scores.getPlayerScore(0), scores.getPlayerScore(2)) >= Rules::FreeStyleTarget;
    }
    /// Returns the seat to whose panel the seat's tokens fly: 0 for the black side, 2 for the white side.
    int panelOf(int seat) const { return match.isBlackSeat(seat) ? 0 : 2; }
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }
    void returnToken(int token) {
        match.board.set(token);
        decide(Decide::ReturnToken{token});
    }
    /// Shows a callout, but not twice after the same shot. Online, only the shooter's device shows it. For
    /// the meaning of `count`, see `Callout`.
    void showCallout(Callout callout, int count = 0) {
        if (!match.isLocalShot()) return;
        for (auto& decision : decisions)
            if (auto* shown = std::get_if<Decide::ShowCallout>(&decision); shown && shown->callout == callout)
                return;
        decide(Decide::ShowCallout{callout, shooter(), count});
    }
};
