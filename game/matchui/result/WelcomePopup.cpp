#include "matchui/result/WelcomePopup.h"

#include "records/MultiplayerStats_Node.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Answers.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/waiting/Ask.h"

#include <algorithm>

namespace {
/// Longest wait for the server to grant the gems.
constexpr double ClaimSeconds = 10;
} // namespace

WelcomePopup::WelcomePopup() : PopupAnimation("WelcomePopup") {
    text.term("HI_X_Name", {{"X_Name", PlayerIdentity::PlayerName()}});
    auto* giftService = find<SignInGift>();
    // True if an earlier sign-in already gave the gems. The popup then only greets the player.
    bool wasGranted = giftService && Prefs::Recieved_FB_Gem == "1";
    hasGift = !wasGranted;
    message.show(hasGift);
    if (hasGift)
        ClaimText.term("Claim_X", {{"X", Formatter::AbbreviateNumber(Prefs::FB_Login_Gem)}});
    else {
        ClaimText.term("ok");
        giftService->canShowWelcomePoupup = false; // the home screen needn't open this popup again
    }
    ClaimBtn.onClick = [this] { Click_OnClaim(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void WelcomePopup::frame() {
    PopupAnimation::frame();
    if (!isFlying) gems = Formatter::AbbreviateNumber(std::max(0LL, onlineStats().totalGems));
}

/// Claims the gems for the first sign-in.
void WelcomePopup::Click_OnClaim() {
    if (!hasGift) return ClosePopup();
    ClaimBtn.interactable = false;
    isFlying = true; // the displayed number of gems doesn't change until the new gems have flown to it
    auto onReply = [this](bool isGranted) { isGranted ? showGranted() : ClosePopup(); };
    auto onTimeout = [this] {
        queueToast("Reward_follows");
        ClosePopup();
    };
    auto onClaimed = ask<bool>(this, {.seconds = ClaimSeconds, .overlay = true}, onReply, onTimeout);
    if (auto* gift = find<SignInGift>())
        gift->Claim_FB_Login_Gems(onClaimed);
    else
        onClaimed(false);
}

void WelcomePopup::showGranted() {
    constexpr double FlightSeconds = 0.65, CloseDelay = 1.45;
    if (auto* gift = find<SignInGift>()) gift->canShowWelcomePoupup = false;
    granted = true;
    playClip(Clip::GemCollect);
    later("Arrive", FlightSeconds, [this] { isFlying = false; });
    later("HidePopup", CloseDelay, [this] { ClosePopup(); });
}
