#include "home/HomeWorld.h"

#include "backend/hub/AccountSession.h"
#include "shared/prefs/HomePrefs.h"

using enum HomePopupType;
using testing::ElementsAre;

namespace {

struct Queue : HomeWorld {
    HomePopupQueue& queue = homePopupQueue();

    /// The server's popup settings. Most tests use the default settings instead.
    std::string ofTheServer = Prefs::PopupQueueData;
    Queue() { Prefs::PopupQueueData.remove(); }

    void add(std::initializer_list<int> types, bool showAtOnce = false) {
        for (int type : types) queue.AddPopupinQueue(loggedPopup(HomePopupType(type), popups), showAtOnce);
    }
    void closeAll() {
        while (findScreen<PopupUi>()) {
            wait(0.3);
            app().back();
            wait(0.2);
        }
    }
};

TEST_F(Queue, MostUrgentPopupsComeFirstAndEachVisitHasALimit) {
    add({7, 6, 3, 6, 18, 5, 15, 8, 9});
    visit();
    EXPECT_THAT(popups, ElementsAre(18)) << "one at a time; a kind that the table lacks is urgent";
    closeAll();
    EXPECT_THAT(popups, ElementsAre(18, 15, 3));
    visit();
    EXPECT_EQ(popups.size(), 3u) << "too soon after the last one";
    wait(10);
    visit();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(18, 15, 3, 5, 6));
    wait(10);
    visit();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(18, 15, 3, 5, 6, 7, 8));
}

TEST_F(Queue, FirstLimitIsHigherUntilTheNewsWereShown) {
    add({5, 4, 3, 2, 1, 0});
    visit();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(0, 1, 2, 3, 4));
}

TEST_F(Queue, ServersOrderAllowsOnePopupBeforeTheFirstMatch) {
    Prefs::PopupQueueData = ofTheServer;
    add({3, 5, 6, 7, 4});
    visit();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(4)) << "the news, which would lift the limit for the others";
}

TEST_F(Queue, UnreadableSettingsKeepTheOrderOfArrival) {
    Prefs::PopupQueueData = "{\"popups\":7";
    add({7, 3, 6, 1});
    visit();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(7, 3, 6));
}

// The queue treats all kinds of popups alike, so this test is also valid for kinds that are added later.
TEST_F(Queue, ClosingAPopupInAnyWayOpensOnlyTheNextOne) {
    const std::pair<const char*, std::function<void(PopupUi&)>> ways[] = {
        {"its button", [](auto& popup) { popup.YesBtn.press(); }},
        {"the back key", [](auto&) { app().back(); }},
        {"the queue", [](auto&) { homePopupQueue().ClosePoupFromStack(); }},
        {"twice", [](auto& popup) { popup.ClosePopup(), popup.ClosePopup(), app().back(); }},
        {"without a word", [](auto& popup) { popup.destroy(); }},
        {"by hiding", [](auto& popup) { popup.hide(); }},
    };
    Prefs::PopupQueueData = R"({"homePopupCount":9999})";
    visit();
    constexpr int Kinds = int(KestroTournamentJoinPopup) + 1;
    for (auto& [way, close] : ways)
        for (int kind = 0; kind < Kinds; ++kind) {
            SCOPED_TRACE(std::string(way) + " " + std::to_string(kind));
            popups.clear();
            add({kind, (kind + 1) % Kinds, (kind + 2) % Kinds}, true);
            wait(0.3);
            Ref<PopupUi> first = &openScreen<PopupUi>();
            close(*first);
            wait(0.5);
            ASSERT_THAT(popups, ElementsAre(kind, (kind + 1) % Kinds));
            queue.ClearQueue();
            if (first) first->destroy();
            closeAll();
        }
}

TEST_F(Queue, OverlayOpensAtOnceAndOthersWaitForOpenPopups) {
    add({3, 5, 8});
    auto& first = (visit(), openScreen<PopupUi>());
    auto* overlay = queue.ShowOverlayPopup(loggedPopup(PiggyBankPopup, popups));
    first.ClosePopup(); // the popup below the overlay
    wait(1);
    EXPECT_THAT(popups, ElementsAre(3, 12));
    EXPECT_TRUE(queue.CheckAndShowLeaguePopup());
    EXPECT_FALSE(queue.CheckAndShowLeaguePopup());
    overlay->ClosePopup();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(3, 12, 8, 5));
}

TEST_F(Queue, NoPopupOpensOverAnotherPageOfHome) {
    auto& home = visit();
    auto* own = queue.ShowOverlayPopup(loggedPopup(PiggyBankPopup, popups));
    add({5});
    home.ShowPage(TabNumber::Reward);
    own->ClosePopup();
    wait(5);
    add({6}, true);
    EXPECT_THAT(popups, ElementsAre(12));
    home.ShowPage(TabNumber::Home);
    wait(1);
    EXPECT_THAT(popups, ElementsAre(12, 5)) << "the popup opens on home's own page";
}

TEST_F(Queue, PopupWithoutContentIsSkipped) {
    queue.AddPopupinQueue({SalePopup, [](Object&) { return nullptr; }}, false);
    add({3, 5, 6});
    visit();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(3, 5, 6));
}

TEST_F(Queue, PopupsWaitForHomeAndEndWithTheSignOut) {
    visit();
    sceneManager().LoadSceneMain("Elsewhere");
    add({3}, true);
    wait(1);
    add({5}, true);
    wait(10);
    EXPECT_TRUE(popups.empty());
    visit();
    EXPECT_THAT(popups, ElementsAre(3));
    accountSession().signOutUser();
    closeAll();
    EXPECT_THAT(popups, ElementsAre(3));
}

} // namespace
