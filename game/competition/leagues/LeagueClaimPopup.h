#pragma once

#include "competition/leagues/LeagueManager.h"
#include "shared/NativeShareScript.h"
#include "shell/popups/PopupAnimation.h"

/// Tells the player what last week has come to: up, down or neither, his rank, and the gems for it.
class LeagueClaimPopup : public PopupAnimation {
public:
    explicit LeagueClaimPopup(const LeagueManager::Result& result);
    ~LeagueClaimPopup() override;

    enum class Outcome { Same, Up, Down };
    Prop<Outcome> outcome{*this, "outcome"};
    Prop<int> tierBefore{*this, "tierBefore"}, tier{*this, "tier"};
    /// Or that he is sorry for the player, or just what this is about.
    Text congrats{*this, "congrats", "Congratulations"};
    Text levelIntro{*this, "levelIntro"}, LeagueText{*this, "LeagueText"}, rankText{*this, "rankText"};
    Text gemsText{*this, "gemsText"};
    /// For the first few of the highest tier.
    Text progressBadge{*this, "progressBadge"};

    Text btnText{*this, "btnText", "Collect"};
    Button claimBtn{*this, "claimBtn"};
    /// The gems are his, and fly to his others.
    Prop<bool> isCollected{*this, "isCollected"};
    /// A good moment to rate the game, and then to tell of it.
    Button shareBtn{*this, "shareBtn"}, RateUsBtn{*this, "RateUsBtn"};
    Text shareText{*this, "shareText", "Share_Main_Menu"}, rateText{*this, "rateText", "Rate_us"};
    Button infoBtn{*this, "infoBtn"}, closeBtn{*this, "closeBtn"};

    /// Without gems to collect he has seen all of it; those that wait stay his.
    void ClosePopup() override;

private:
    void onClick_Claim();
    void ShowButtonsAfterClaimed();
    void OnClick_Share();

    const LeagueManager::Result result;
    NativeShareScript& imgSharing = make<NativeShareScript>();
};
