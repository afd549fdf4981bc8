/*
 * Greets the player by name and lets him claim the gems, or merely close where he has had them.
 * The constructor settles which of the two it is; Click_OnClaim() waits for the answer and closes
 * the popup whether it is yes or no.
 */
#include "matchui/result/WelcomePopup.h"

#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Backend.h"
#include "shared/session/UserPrefs.h"
#include "shell/waiting/Ask.h"

namespace {
/// Longest wait for the gems.
constexpr double ClaimSeconds = 10;
} // namespace

WelcomePopup::WelcomePopup() : PopupAnimation("WelcomePopup") {
    text.term("HI_X_Name", {{"X_Name", UserPrefs::PlayerName()}});
    auto* gift = find<SignInGift>();
    hasGift = !(gift && Prefs::Recieved_FB_Gem == "1");
    message.show(hasGift);
    if (hasGift)
        ClaimText.term("Claim_X", {{"X", Formatter::AbbreviateNumber(Prefs::FB_Login_Gem)}});
    else {
        ClaimText.term("ok");
        // `gift` can't be null here: hasGift is false only where it was found.
        gift->canShowWelcomePoupup = false;
    }
    ClaimBtn.onClick = [this] { Click_OnClaim(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void WelcomePopup::Click_OnClaim() {
    if (!hasGift) return ClosePopup();
    ClaimBtn.interactable = false;
    auto claimed = ask<bool>(this, {.seconds = ClaimSeconds, .overlay = true}, [this](bool granted) {
        if (auto* gift = find<SignInGift>(); gift && granted) gift->canShowWelcomePoupup = false;
        ClosePopup();
    });
    auto* gift = find<SignInGift>();
    // Without the service the answer is false at once, so the popup still closes.
    gift ? gift->Claim_FB_Login_Gems(claimed) : claimed(false);
}
