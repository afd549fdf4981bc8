#pragma once

#include "competition/leagues/LeagueManager.h"
#include "shared/NativeShareScript.h"
#include "shell/popups/PopupAnimation.h"

/// Shows the result of last week's league race: the new tier, the player's rank, and the gems for it.
class LeagueClaimPopup : public PopupAnimation {
public:
    explicit LeagueClaimPopup(const LeagueManager::Result& result);
    ~LeagueClaimPopup() override;

    enum class Outcome { Same, Up, Down };
    Prop<Outcome> outcome{*this, "outcome"};
    Prop<int> tierBefore{*this, "tierBefore"}, tier{*this, "tier"};
    /// The popup's title: congratulations, or another text after a relegation or a week without a rank.
    Text congrats{*this, "congrats", "Congratulations"};
    Text levelIntro{*this, "levelIntro"}, LeagueText{*this, "LeagueText"}, rankText{*this, "rankText"};
    Text gemsText{*this, "gemsText"};
    /// The number of the player's crystal badges. Shown only if the player has won a new badge.
    Text progressBadge{*this, "progressBadge"};

    Text btnText{*this, "btnText", "Collect"};
    Button claimBtn{*this, "claimBtn"};
    /// True once the gems are credited. QML then lets them fly to the player's balance.
    Prop<bool> isCollected{*this, "isCollected"};
    /// After the gems are collected, `RateUsBtn` appears. When the player presses it, `shareBtn` replaces it.
    Button shareBtn{*this, "shareBtn"}, RateUsBtn{*this, "RateUsBtn"};
    Text shareText{*this, "shareText", "Share_Main_Menu"}, rateText{*this, "rateText", "Rate_us"};
    Button infoBtn{*this, "infoBtn"}, closeBtn{*this, "closeBtn"};

    /// Closes the popup. Gems that the player hasn't collected yet can still be collected later.
    void ClosePopup() override;

private:
    void onClick_Claim();
    void ShowButtonsAfterClaimed();
    void OnClick_Share();

    const LeagueManager::Result result;
    NativeShareScript& imgSharing = make<NativeShareScript>();
};
