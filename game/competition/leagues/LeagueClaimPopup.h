#pragma once

#include "competition/leagues/LeagueManager.h"
#include "shell/popups/PopupAnimation.h"

/// Tells the player what last week has come to: up, down or neither, his rank, and the gems for it.
class LeagueClaimPopup : public PopupAnimation {
public:
    explicit LeagueClaimPopup(const LeagueManager::Result& result);
    ~LeagueClaimPopup() override;

    enum class Outcome { Same, Up, Down };
    Prop<Outcome> outcome{*this, "outcome"};
    Prop<int> tierBefore{*this, "tierBefore"}, tier{*this, "tier"};
    Text levelIntro{*this, "levelIntro"}, LeagueText{*this, "LeagueText"}, rankText{*this, "rankText"};
    Text gemsText{*this, "gemsText"};

    Text btnText{*this, "btnText", "Collect"};
    Button claimBtn{*this, "claimBtn"};
    /// The gems are his, and fly to his others.
    Prop<bool> isCollected{*this, "isCollected"};
    Button closeBtn{*this, "closeBtn"};

    /// Without gems to collect he has seen all of it; those that wait stay his.
    void ClosePopup() override;

private:
    void onClick_Claim();

    const LeagueManager::Result result;
};
