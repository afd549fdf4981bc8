#pragma once

#include "rules/MatchState.h"
#include "rules/Rules.h"
#include "rules/ScoreManager.h"

#include <algorithm>
#include <utility>

/// What each part of `MatchRules` works on: the match, its scores, and what has been decided so far.
struct Ruling {
    MatchState& match;
    ScoreManager& scores;
    Decisions& decisions;

    int shooter() const { return match.currentPlayerTurn; }
    bool hasFreeStyleWinner() const {
        return std::max(scores.getPlayerScore(0), scores.getPlayerScore(2)) >= Rules::FreeStyleTarget;
    }
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }
    void returnToken(int token) {
        match.board.set(token);
        decide(Decide::ReturnToken{token});
    }
    /// Said once after a shot, and online only to who shot.
    void call(Callout callout, int count = 0) {
        if (!match.isLocalShot()) return;
        for (auto& decision : decisions)
            if (auto* said = std::get_if<Decide::ShowCallout>(&decision); said && said->callout == callout)
                return;
        decide(Decide::ShowCallout{callout, shooter(), count});
    }
};
