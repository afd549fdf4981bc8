#include "rewards/week/SevenDayRewardManager.h"
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/assets/AssetsManager.h"

namespace {

/// The icon of the welcome week on the home screen. It shines while there is a gift to open.
struct WeekIcon : Object {
    explicit WeekIcon(HomeScreen& home)
        : sevenDaysRewardButton(home.addIcon("SevenDaysRewardButton", "week/gift.png", "week_icon")) {
        constexpr bool IsGreeting = false;
        sevenDaysRewardButton.onClick = [] {
            homePopupQueue().ShowOverlayPopup(SevenDayRewardData(IsGreeting));
        };
        welcomeWeek().CanShow7DaysRewardPopup.connect(this, [this](bool) { Set7DaysRewardButtonActive(); });
        assetsManager().onChanged.connect(this, [this] { Set7DaysRewardButtonActive(); });
        Set7DaysRewardButtonActive();
    }
    void Set7DaysRewardButtonActive() {
        sevenDaysRewardButton.show(welcomeWeek().Is7DaysHomeBtnActive && assetsManager().isLoaded());
        bool hasGift = welcomeWeek().Is7DaysRewardAvailable();
        sevenDaysRewardButton.glint = hasGift;
        sevenDaysRewardButton.count = hasGift ? 1 : 0;
    }

    HomeEntry& sevenDaysRewardButton;
};

} // namespace

void installWeek(App& app) {
    auto& week = app.make<WelcomeWeek>();
    afterSignIn().add(AfterSignIn::WelcomeWeek, [&](auto&) { week.GetSevenDaysRewardCloudData(); });
    steps<DataDeletion>().add(DataDeletion::WelcomeWeek, [&] { week.RewardDayClaimDefault(); });
    homeBuild().add(HomeBuild::SevenDays,
                    [](HomeScreen& home) { home.lifetimeOwner().make<WeekIcon>(home); });
    // Greets the player with the popup if there is a gift to open. The gifts are collectable items, so the
    // popup needs the item catalogue. The home screen opens the first popup when all are queued.
    startPopups().add(StartPopup::SevenDays, [&](HomeScreen&) {
        constexpr bool IsGreeting = true, ShowIfQueueEmpty = false;
        if (week.Is7DaysRewardAvailable() && assetsManager().isLoaded())
            homePopupQueue().AddPopupinQueue(SevenDayRewardData(IsGreeting), ShowIfQueueEmpty);
    });
}
