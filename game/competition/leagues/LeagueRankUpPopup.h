#pragma once

#include "competition/ranking/RankList.h"
#include "shell/popups/PopupAnimation.h"

/// Shows the player whom he has passed: his rank counts up, and he rises over those who were before him. It
/// goes by itself, or with a tap.
class LeagueRankUpPopup : public PopupAnimation {
public:
    /// `group` is that of a list, the best first; he was at place `from` of it.
    LeagueRankUpPopup(int tier, int from, const std::vector<Ranked>& group);

    Prop<int> tier{*this, "tier"};
    Text leagueTitleTxt{*this, "leagueTitleTxt"};
    /// The rank, as it counts.
    Prop<int> rank{*this, "rank"};
    /// He himself, and up to three whom he has passed last.
    List<RankRow> own{*this, "own"}, passed{*this, "passed"};
    /// He is above them.
    Prop<bool> hasRisen{*this, "hasRisen"};
    Button closeBtn{*this, "closeBtn"};

private:
    void enabled() override;
    Routine rise();

    int finalRank;
};
