#pragma once

#include "competition/ranking/RankList.h"
#include "shell/popups/PopupAnimation.h"

/// Popup that celebrates a better rank in the league. It closes by itself after its animation.
class LeagueRankUpPopup : public PopupAnimation {
public:
    /// `group` is the ranking of the player's league group, best first. `oldRank` is the player's old rank.
    LeagueRankUpPopup(int tier, int oldRank, const std::vector<RankEntry>& group);

    Prop<int> tier{*this, "tier"};
    Text leagueTitleTxt{*this, "leagueTitleTxt"};
    /// The displayed rank. It counts from the old rank to the new one.
    Prop<int> rank{*this, "rank"};
    /// The player's own row, and up to three players that they have passed.
    List<RankRow> own{*this, "own"}, passed{*this, "passed"};
    /// True once the player's row is above the passed players.
    Prop<bool> hasRisen{*this, "hasRisen"};
    Button closeBtn{*this, "closeBtn"};

private:
    void enabled() override;
    Routine animateRise();

    int finalRank;
};
