/*
 * Turns the result of a finished league race into a popup and pays out its gems. The constructor
 * derives the outcome from the two tiers and fills in the texts. A press on the claim button
 * either closes the popup or asks `leagues()` for the gems, and the reply decides whether the
 * popup closes, allows another try or goes on to the rating and share buttons. The label in
 * `btnText` also serves as state: "ok" means that nothing is left to collect.
 */
#include "competition/leagues/LeagueClaimPopup.h"

#include "competition/leagues/LeagueInfoPages.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/Toasts.h"
#include "shared/session/AdBreaks.h"

LeagueClaimPopup::LeagueClaimPopup(const LeagueManager::Result& result)
    : PopupAnimation("LeagueClaimPopup"), result(result) {
    adBreaks().isLeaguePopupShowing = true;
    // A higher number is a better tier: going from 3 to 4 gives `Up`, from 3 to 2 `Down`.
    auto newOutcome = Outcome::Same;
    if (result.tier > result.tierBefore)
        newOutcome = Outcome::Up;
    else if (result.tier < result.tierBefore)
        newOutcome = Outcome::Down;
    outcome = newOutcome;
    tierBefore = result.tierBefore;
    tier = result.tier;
    bool isHighest = result.tier == LeagueGemConfig::Tiers;
    bool hasRank = result.rank >= 1; // false if the player won no coins in the race
    // A relegation takes precedence over a missing rank. In the remaining case, the title keeps
    // its default text.
    if (outcome == Outcome::Down)
        congrats.term("oops");
    else if (!hasRank)
        congrats.term("league_last_week");
    // Being in the highest tier matters only if the tier is unchanged; a player who has just
    // reached it gets the text for a promotion.
    auto* intro = isHighest ? "youAreOnTopLeague" : "you_are_still_on";
    if (outcome == Outcome::Up)
        intro = "you_made_it_to";
    else if (outcome == Outcome::Down)
        intro = "you_are_back_to";
    levelIntro.term(intro);
    LeagueText.term(leagueTerm(result.tier));
    if (hasRank)
        rankText.term("leagueRankFiller", {{"param1", std::to_string(result.rank)}});
    else
        rankText.term("notPlayedLastWeek");
    gemsText = "+" + std::to_string(result.gems);
    gemsText.show(result.gems > 0);
    progressBadge.term("league_badges", {{"X", std::to_string(result.badges)}});
    progressBadge.show(result.badges > 0);
    if (!result.gems) btnText.term("ok");

    // These stay hidden until a claim ends with `Credited`, so a result without gems never shows
    // them.
    for (auto* button : {&shareBtn, &RateUsBtn}) button->hide();
    shareBtn.onClick = [this] { OnClick_Share(); };
    RateUsBtn.onClick = [this] {
        RateUsBtn.hide();
        shareBtn.show(find<DeviceActions>() != nullptr);
        find<RatingPrompt>()->CreateReviewPopup([](int isGood) {
            if (isGood) CommonUtill::goToStore();
        });
    };
    infoBtn.onClick = [this] { parent()->make<LeagueInfoPages>(); };
    claimBtn.onClick = [this] { onClick_Claim(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    bool staysOnTop = outcome == Outcome::Same && isHighest;
    if (!staysOnTop) playClip(outcome == Outcome::Up ? Clip::LeagueUp : Clip::LeagueDown);
}

LeagueClaimPopup::~LeagueClaimPopup() { adBreaks().isLeaguePopupShowing = false; }

void LeagueClaimPopup::ClosePopup() {
    // `result` is constant, so this stays true even after the gems are credited.
    bool hasReward = result.gems != 0; // the player can still collect it later
    if (!hasReward) leagues().dismissResult();
    HideAnim();
}

void LeagueClaimPopup::onClick_Claim() {
    constexpr double FlightSeconds = 2;    // while the gems fly to the player's balance
    bool hasGems = btnText.term() != "ok"; // with gems, the button says "Collect"
    if (!hasGems) return ClosePopup();
    // Stays disabled until the reply arrives, and for good if the reply is `Pending`, because the
    // popup then closes.
    claimBtn.interactable = false;
    auto onReply = [this](ClaimResult claimResult) {
        if (claimResult == ClaimResult::Pending) return HideAnim(); // the server will pay the gems later
        claimBtn.interactable = true;
        // The label is unchanged here, so another press sends the claim again.
        if (claimResult == ClaimResult::Failed) return showToast("claim_failed");
        showToast(claimResult == ClaimResult::Credited ? "claimSuccess" : "alreadyClaimed");
        // The next press then takes the early return above and closes the popup.
        if (claimResult == ClaimResult::AlreadyClaimed) return btnText.term("ok");
        isCollected = true;
        claimBtn.hide();
        later("ShowButtonsAfterClaimed", FlightSeconds, [this] { ShowButtonsAfterClaimed(); });
    };
    leagues().collectLeagueReward({this, onReply});
}

void LeagueClaimPopup::ShowButtonsAfterClaimed() {
    RateUsBtn.show(find<RatingPrompt>() != nullptr);
    // Shares the place with `RateUsBtn`, so it appears at once only if there is no rating prompt.
    shareBtn.show(!RateUsBtn.shown() && find<DeviceActions>() != nullptr);
}

/// Shares a screenshot of the result. The screenshot is taken a moment after the press. Until then, the
/// button is disabled, so that a second press does nothing.
void LeagueClaimPopup::OnClick_Share() {
    if (!shareBtn.interactable) return;
    shareBtn.interactable = false;
    imgSharing.ShareScreenshotInAnroid(
        "", std::string("\n") + CommonUtill::HashTagText + "\n" + Constants::GameLinkAndroid,
        [this] { shareBtn.interactable = true; });
}
