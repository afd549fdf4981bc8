#include "rewards/week/SevenDayRewardManager.h"

#include "shared/services/Clips.h"
#include "shell/home/HomeScreen.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetStoreUI.h"

SevenDayRewardManager::SevenDayRewardManager()
    : PopupAnimation("SevenDayRewardManager"), day(welcomeWeek().DayNumber) {
    for (int cardDay = 1; cardDay <= WelcomeWeek::Days; ++cardDay) {
        auto& card = dayRewards.add(cardDay, day);
        card.unlockButton.onClick = [this, &card] { GotoAssetStorePage(card.id); };
    }
    if (day < 1) claimBtnText.term("claim_the_assets_from_tomorrow");
    comeBack.term(day < WelcomeWeek::Days ? "week_next" : "week_last");
    claimButton.interactable = welcomeWeek().isWrapped(day);
    // On the last day, this text appears only after the gift was opened.
    comeBack.show(day < WelcomeWeek::Days || !claimButton.interactable);
    notify.show(day < WelcomeWeek::Days);
    notify.onClick = [this] {
        welcomeWeek().Send7DaysRewardLocalNotification({this, [this] { notify.hide(); }});
    };
    goOn.hide();
    claimButton.onClick = [this] { OnClickClaim(); };
    goOn.onClick = [this] {
        // The first tap unwraps the gift at once, and the second closes the popup.
        if (feast == Feast::Unwrapping)
            reveal();
        else
            HideAnim();
    };
    closeBtn.onClick = [this] { ClosePopup(); };
    playClip(Clip::FTUPopup);
    // Plays a sound when the gift jumps for the first time, one second after the popup has opened.
    if (claimButton.interactable) later("PlayActiveCardSound", 1, [] { playClip(Clip::ActiveCard); });
}

void SevenDayRewardManager::OnClickClaim() {
    constexpr double UnwrappingTime = 1.1;
    cancel("PlayActiveCardSound");
    welcomeWeek().openGift(day);
    feast = Feast::Unwrapping;
    dayRewards.hide();
    closeBtn.hide();
    claimButton.hide();
    notify.hide();
    goOn.show();
    playClip(Clip::WooshImpact);
    later("Reveal", UnwrappingTime, [this] { reveal(); });
}

void SevenDayRewardManager::reveal() {
    constexpr double GiftShowTime = 3;
    cancel("Reveal");
    feast = Feast::Seen;
    playClip(Clip::RewardActivated);
    later("Hide", GiftShowTime, [this] { HideAnim(); });
}

void SevenDayRewardManager::ClosePopup() {
    // A player who closes the popup has seen the gift, so it counts as opened.
    welcomeWeek().openGift(day);
    HideAnim();
}

void SevenDayRewardManager::GotoAssetStorePage(int asset) {
    welcomeWeek().openGift(day);
    HideAnim([asset] {
        if (auto* home = find<HomeScreen>()) home->ShowPage(TabNumber::Strikers);
        if (auto* store = find<AssetStoreUI>()) store->MoveToRewardCard(asset);
    });
}

SevenDayRewardData::SevenDayRewardData(bool isGreeting)
    : HomePopupData{HomePopupType::SevenDayReward, [isGreeting](Object& scene) -> PopupAnimation* {
                        auto& week = welcomeWeek();
                        // The greeting opens only if there is a gift to open. The icon opens the popup on
                        // each day of the week.
                        bool isAvailable =
                            isGreeting ? week.Is7DaysRewardAvailable() : week.Is7DaysHomeBtnActive;
                        if (!isAvailable || !assetsManager().isLoaded()) return nullptr;
                        return &scene.make<SevenDayRewardManager>();
                    }} {}
