/*
 * Runs the popup of the welcome week: a card for each day, the unwrapping of today's gift and its
 * first use. `feast` goes from None to Unwrapping with the claim and to Seen with the reveal, and
 * refresh() derives the buttons from it and from the asset's status. So a change of `feast` has to
 * be followed by refresh().
 */
#include "rewards/week/SevenDayRewardManager.h"

#include "shared/services/Clips.h"
#include "shell/home/HomeScreen.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetStoreUI.h"

SevenDayRewardManager::SevenDayRewardManager() : PopupAnimation("SevenDayRewardManager") {
    for (int day = 1; day <= WelcomeWeek::Days; ++day) {
        auto& card = dayRewards.add(day);
        // The id is read at the press, not now, since the card may learn it later.
        card.unlockButton.onClick = [this, &card] { GotoAssetStorePage(card.id); };
    }
    int day = welcomeWeek().DayNumber;
    comeBack.term(day < 1                   ? "claim_the_assets_from_tomorrow"
                  : day < WelcomeWeek::Days ? "week_next"
                                            : "week_last");
    goOn.hide();
    claimButton.onClick = [this] { OnClickClaim(); };
    useBtn.onClick = [this] {
        // today() isn't null here: the button shows only for a gift whose status is Owned.
        assetsManager().use(today()->id, today()->assetType);
        playClip(Clip::StrikerShine);
        HideAnim();
    };
    goOn.onClick = [this] { feast == Feast::Unwrapping ? reveal() : HideAnim(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    // The cards have subscribed in their own constructors, before the popup, so they are up to
    // date when refresh() reads them.
    assetsManager().onChanged.connect(this, [this] { refresh(); });
    refresh();
    playClip(Clip::FTUPopup);
}

DayReward* SevenDayRewardManager::today() const {
    int day = welcomeWeek().DayNumber;
    // Days count from 1 and cards from 0: day 3 is card 2. Before the first day there is none.
    return day > 0 ? &dayRewards[size_t(day - 1)] : nullptr;
}

void SevenDayRewardManager::refresh() {
    auto* gift = today();
    bool isWrapped = gift && gift->isWrapped && feast == Feast::None;
    // Without a gift the status is Locked, and that keeps the last condition below from reaching a
    // null `gift`.
    auto status = gift ? assetsManager().GetAssetStatus(gift->id, gift->assetType) : AssetStatus::Locked;
    claimButton.show(isWrapped);
    inUse = !isWrapped && status == AssetStatus::InUse;
    useBtn.show(!isWrapped && feast != Feast::Unwrapping && status == AssetStatus::Owned &&
                !gift->look->empty());
}

void SevenDayRewardManager::OnClickClaim() {
    constexpr double UnwrappingTime = 1.1;
    welcomeWeek().open();
    feast = Feast::Unwrapping;
    dayRewards.hide();
    closeBtn.hide();
    goOn.show();
    // Hides the claim button at once, but holds the use button back until the reveal.
    refresh();
    playClip(Clip::WooshImpact);
    later("Reveal", UnwrappingTime, [this] { reveal(); });
}

void SevenDayRewardManager::reveal() {
    // The player may go on before the 1.1 s are over; the timer would then reveal, and sound, a
    // second time.
    cancel("Reveal");
    feast = Feast::Seen;
    refresh();
    playClip(Clip::RewardActivated);
}

void SevenDayRewardManager::ClosePopup() {
    // Also who doesn't care for the wrapping has seen that it is his.
    welcomeWeek().open();
    HideAnim();
}

void SevenDayRewardManager::GotoAssetStorePage(int asset) {
    welcomeWeek().open();
    // Runs after the popup has hidden, so it takes the asset's id by value. The page is opened
    // before the store is looked for on it.
    HideAnim([asset] {
        if (auto* home = find<HomeScreen>()) home->ShowPage(TabNumber::Strikers);
        if (auto* store = find<AssetStoreUI>()) store->MoveToRewardCard(asset);
    });
}

SevenDayRewardData::SevenDayRewardData()
    : HomePopupData{HomePopupType::SevenDayReward, [](Object& scene) -> PopupAnimation* {
                        // The cards take names, pictures and status from the assets manager, so
                        // there is no popup until it has loaded.
                        bool isThere = welcomeWeek().Is7DaysHomeBtnActive && assetsManager().isLoaded();
                        return isThere ? &scene.make<SevenDayRewardManager>() : nullptr;
                    }} {}
