#include "rewards/week/SevenDayRewardManager.h"

#include "shared/services/Clips.h"
#include "shell/home/HomeScreen.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetStoreUI.h"

SevenDayRewardManager::SevenDayRewardManager()
    : PopupAnimation("SevenDayRewardManager"), day(welcomeWeek().DayNumber) {
    for (int each = 1; each <= WelcomeWeek::Days; ++each) {
        auto& card = dayRewards.add(each, day);
        if (each == day) today = &card;
        card.unlockButton.onClick = [this, &card] { GotoAssetStorePage(card.id); };
    }
    comeBack.term(day < 1                   ? "claim_the_assets_from_tomorrow"
                  : day < WelcomeWeek::Days ? "week_next"
                                            : "week_last");
    notify.show(day < WelcomeWeek::Days);
    notify.onClick = [this] {
        welcomeWeek().Send7DaysRewardLocalNotification({this, [this] { notify.hide(); }});
    };
    goOn.hide();
    leaveBtn.hide();
    claimButton.onClick = [this] { OnClickClaim(); };
    useBtn.onClick = [this] {
        assetsManager().use(today->id, today->assetType);
        playClip(Clip::StrikerShine);
        HideAnim();
    };
    goOn.onClick = [this] { feast == Feast::Unwrapping ? reveal() : HideAnim(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    leaveBtn.onClick = [this] { HideAnim(); };
    assetsManager().onChanged.connect(this, [this] { refresh(); });
    refresh();
    playClip(Clip::FTUPopup);
    // When the gift first hops.
    if (claimButton.shown()) later("PlayActiveCardSound", 1, [] { playClip(Clip::ActiveCard); });
}

void SevenDayRewardManager::refresh() {
    bool isWrapped = today && today->isWrapped && feast == Feast::None;
    auto status = today ? assetsManager().GetAssetStatus(today->id, today->assetType) : AssetStatus::Locked;
    claimButton.show(isWrapped);
    inUse = !isWrapped && status == AssetStatus::InUse;
    useBtn.show(!isWrapped && feast != Feast::Unwrapping && status == AssetStatus::Owned &&
                !today->look->empty());
}

void SevenDayRewardManager::OnClickClaim() {
    constexpr double UnwrappingTime = 1.1;
    cancel("PlayActiveCardSound");
    welcomeWeek().open(day);
    feast = Feast::Unwrapping;
    dayRewards.hide();
    closeBtn.hide();
    notify.hide();
    goOn.show();
    leaveBtn.show();
    refresh();
    playClip(Clip::WooshImpact);
    later("Reveal", UnwrappingTime, [this] { reveal(); });
}

void SevenDayRewardManager::reveal() {
    cancel("Reveal");
    feast = Feast::Seen;
    refresh();
    playClip(Clip::RewardActivated);
}

void SevenDayRewardManager::ClosePopup() {
    // Also who doesn't care for the wrapping has seen that it is his.
    welcomeWeek().open(day);
    HideAnim();
}

void SevenDayRewardManager::GotoAssetStorePage(int asset) {
    welcomeWeek().open(day);
    HideAnim([asset] {
        if (auto* home = find<HomeScreen>()) home->ShowPage(TabNumber::Strikers);
        if (auto* store = find<AssetStoreUI>()) store->MoveToRewardCard(asset);
    });
}

SevenDayRewardData::SevenDayRewardData(bool isGreeting)
    : HomePopupData{HomePopupType::SevenDayReward, [isGreeting](Object& scene) -> PopupAnimation* {
                        auto& week = welcomeWeek();
                        bool isThere = isGreeting ? week.Is7DaysRewardAvailable() : week.Is7DaysHomeBtnActive;
                        return isThere && assetsManager().isLoaded() ? &scene.make<SevenDayRewardManager>()
                                                                     : nullptr;
                    }} {}
