#include "home/HomeWorld.h"

#include "backend/hub/AccountSession.h"
#include "shared/prefs/HomePrefs.h"

using enum HomePopupType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Fixture with a player whose home screen has the default settings for popups.
struct Queue : HomeWorld {
    static constexpr double TimeBetweenVisits = 10; ///< visits that follow sooner show no popup
    static constexpr bool ShowNow = true;

    HomePopupQueue& queue = homePopupQueue();
    std::string settingsOfTheServer = Prefs::PopupQueueData;

    Queue() { Prefs::PopupQueueData.remove(); }

    void add(std::initializer_list<HomePopupType> types, bool showNow = false) {
        for (auto type : types) queue.AddPopupinQueue(loggedPopup(type, popups), showNow);
    }
    /// Closes the open popup, and each one that opens after it.
    void closeAll() {
        while (findScreen<PopupUi>()) {
            wait(0.3);
            app().back();
            wait(0.2);
        }
    }
    /// Opens the home screen, and closes each popup that opens there.
    void visitHome() {
        openHome();
        closeAll();
    }
};

// By default, the first visit to the home screen shows three popups, and each later one two. Types without a
// configured priority come first. Here, these are `GoldModeLivePopup` and `LevelUpNotify`.
TEST_F(Queue, MostUrgentPopupsComeFirstAndEachVisitHasALimit) {
    add({RewardTimeLinePopup, DailySpinPopup, WelcomeBack, DailySpinPopup, GoldModeLivePopup, SevenDayReward,
         LevelUpNotify, LeagueClaimPopup, LimitedSalePopup});
    openHome();
    EXPECT_THAT(popups, ElementsAre(GoldModeLivePopup)) << "only one popup is open at a time";
    closeAll();
    EXPECT_THAT(popups, ElementsAre(GoldModeLivePopup, LevelUpNotify, WelcomeBack))
        << "the first visit shows three popups";

    openHome();
    EXPECT_EQ(popups.size(), 3u) << "this visit follows too soon";

    popups.clear();
    wait(TimeBetweenVisits);
    visitHome();
    EXPECT_THAT(popups, ElementsAre(SevenDayReward, DailySpinPopup)) << "later visits show two";
    wait(TimeBetweenVisits);
    visitHome();
    EXPECT_THAT(popups, ElementsAre(SevenDayReward, DailySpinPopup, RewardTimeLinePopup, LeagueClaimPopup));
}

// `whatsNew` must open on the first visit. So the limit of three popups applies only after it.
TEST_F(Queue, FirstVisitHasNoLimitUntilTheNewsWereShown) {
    add({SevenDayReward, whatsNew, WelcomeBack, GameOver, FacebookWelcomePopup, AppBlock});
    visitHome();
    EXPECT_THAT(popups, ElementsAre(AppBlock, FacebookWelcomePopup, GameOver, WelcomeBack, whatsNew));
}

// The server's settings give `whatsNew` the highest priority of these popups. Otherwise, the limit wouldn't
// apply to the others.
TEST_F(Queue, SettingsOfTheServerAllowOnePopupOnTheFirstVisit) {
    Prefs::PopupQueueData = settingsOfTheServer;
    add({WelcomeBack, SevenDayReward, DailySpinPopup, RewardTimeLinePopup, whatsNew});
    visitHome();
    EXPECT_THAT(popups, ElementsAre(whatsNew));
}

TEST_F(Queue, UnreadableSettingsKeepTheOrderOfArrival) {
    Prefs::PopupQueueData = "{\"popups\":7";
    add({RewardTimeLinePopup, WelcomeBack, DailySpinPopup, FacebookWelcomePopup});
    visitHome();
    EXPECT_THAT(popups, ElementsAre(RewardTimeLinePopup, WelcomeBack, DailySpinPopup))
        << "the default limit of three still applies";
}

// The queue treats all types of popups alike, so this test is also valid for types that are added later.
TEST_F(Queue, ClosingAPopupInAnyWayOpensOnlyTheNextOne) {
    const std::pair<const char*, std::function<void(PopupUi&)>> waysToClose[] = {
        {"its button", [](auto& popup) { popup.YesBtn.press(); }},
        {"the back key", [](auto&) { app().back(); }},
        {"the queue", [](auto&) { homePopupQueue().ClosePoupFromStack(); }},
        {"closed three times", [](auto& popup) { popup.ClosePopup(), popup.ClosePopup(), app().back(); }},
        {"destroyed", [](auto& popup) { popup.destroy(); }},
        {"hidden", [](auto& popup) { popup.hide(); }},
    };
    Prefs::PopupQueueData = R"({"homePopupCount":9999})"; // no limit
    openHome();
    constexpr int TypeCount = int(KestroTournamentJoinPopup) + 1;
    for (auto& [way, close] : waysToClose)
        for (int number = 0; number < TypeCount; ++number) {
            SCOPED_TRACE(std::string(way) + ", popup type " + std::to_string(number));
            auto type = HomePopupType(number), next = HomePopupType((number + 1) % TypeCount),
                 last = HomePopupType((number + 2) % TypeCount);
            popups.clear();
            add({type, next, last}, ShowNow);
            wait(0.3);
            Ref<PopupUi> first = &openScreen<PopupUi>();
            close(*first);
            wait(0.5);
            ASSERT_THAT(popups, ElementsAre(type, next));

            queue.ClearQueue();
            if (first) first->destroy();
            closeAll();
        }
}

TEST_F(Queue, OverlayOpensAtOnceAndOthersWaitForOpenPopups) {
    add({WelcomeBack, SevenDayReward, LeagueClaimPopup});
    openHome();
    auto& welcome = openScreen<PopupUi>();
    auto* overlay = queue.ShowOverlayPopup(loggedPopup(PiggyBankPopup, popups));
    welcome.ClosePopup();
    wait(1);
    EXPECT_THAT(popups, ElementsAre(WelcomeBack, PiggyBankPopup)) << "the overlay is still open";

    EXPECT_TRUE(queue.CheckAndShowLeaguePopup());
    EXPECT_FALSE(queue.CheckAndShowLeaguePopup()) << "it is no longer in the queue";
    overlay->ClosePopup();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(WelcomeBack, PiggyBankPopup, LeagueClaimPopup, SevenDayReward))
        << "the league's popup has opened at once, and the last one waited for all others";
}

TEST_F(Queue, NoPopupOpensOverAnotherPageOfHome) {
    auto& home = openHome();
    auto* overlay = queue.ShowOverlayPopup(loggedPopup(PiggyBankPopup, popups));
    add({SevenDayReward});
    home.ShowPage(TabNumber::Reward);
    overlay->ClosePopup();
    wait(5);
    add({DailySpinPopup}, ShowNow);
    EXPECT_THAT(popups, ElementsAre(PiggyBankPopup)) << "the others wait until the player is at home";

    home.ShowPage(TabNumber::Home);
    wait(1);
    EXPECT_THAT(popups, ElementsAre(PiggyBankPopup, SevenDayReward));
}

TEST_F(Queue, PopupWithoutContentIsSkipped) {
    auto openNothing = [](Object&) { return nullptr; };
    queue.AddPopupinQueue({SalePopup, openNothing}, !ShowNow);
    add({WelcomeBack, SevenDayReward, DailySpinPopup});
    visitHome();
    EXPECT_THAT(popups, ElementsAre(WelcomeBack, SevenDayReward, DailySpinPopup))
        << "the skipped popup doesn't count towards the limit of three";
}

TEST_F(Queue, PopupsWaitForHomeAndEndWithTheSignOut) {
    openHome();
    sceneManager().LoadSceneMain("Elsewhere");
    add({WelcomeBack}, ShowNow);
    wait(1);
    add({SevenDayReward}, ShowNow);
    wait(10);
    EXPECT_THAT(popups, IsEmpty());

    openHome();
    EXPECT_THAT(popups, ElementsAre(WelcomeBack));
    accountSession().signOutUser();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(WelcomeBack)) << "the other popup was for the previous player";
}

} // namespace
