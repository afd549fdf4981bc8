#include "home/HomeWorld.h"

#include "rooms/bets/BetRoomUI.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shell/home/Partner.h"
#include "time/Dates.h"

using testing::ElementsAre;

namespace {

struct FakePartner : Object, Partner {
    explicit FakePartner(std::vector<int>& popups) : popups(popups) { standIn<Partner>(*this); }
    Config config() const override { return {isOn, true, "icon"}; }
    void SendEvent(const std::string& id) override { heard.push_back(id); }
    void KestroJoin() override { heard.push_back("again"); }
    bool IsJoining() const override { return false; }
    std::string LastTimeDataFetch() const override { return fetched; }
    void FetchAndSaveActiveTournamentList() override { heard.push_back("list"); }
    void SubmitScore(bool) override {}
    HomePopupData KestroJoinPopupData() override {
        return loggedPopup(HomePopupType::KestroJoinPopup, popups);
    }
    HomePopupData KestroWinLossPopupData() override {
        return loggedPopup(HomePopupType::KestroWinLossPopup, popups);
    }
    HomePopupData KestroTournamentJoinPopupData() override {
        return loggedPopup(HomePopupType::KestroTournamentJoinPopup, popups);
    }

    std::vector<int>& popups;
    bool isOn = true;
    std::string fetched;
    std::vector<std::string> heard;
};

struct PartnerEntry : HomeWorld {
    FakePartner& partner = app().make<FakePartner>(popups);

    PartnerEntry() { Prefs::HasAcceptedKestroTerms = true; }
    static HomeEntry& icon() {
        return dynamic_cast<HomeEntry&>(
            *home().tabViewScroll.page(TabNumber::Home)->node("icons")->node("KestroIcon"));
    }
};

TEST_F(PartnerEntry, IconOpensTheLobbyOnlyForJoinedPlayers) {
    addScene(SceneManager::KestroJoinScene);
    partner.isOn = false;
    EXPECT_FALSE((visit(), icon().shown()));
    partner.isOn = true;
    Prefs::KestroWalletAddress = "w";
    visit();
    press(icon());
    EXPECT_THAT(popups, ElementsAre(22));
    visit();
    Prefs::KestroAccessToken = "t";
    press(icon());
    EXPECT_EQ(scene(), SceneManager::KestroJoinScene);
    EXPECT_THAT(partner.heard, ElementsAre("icon", "icon"));
}

TEST_F(PartnerEntry, BetRoomsAlsoHaveTheIcon) {
    addScene(SceneManager::KestroJoinScene);
    Prefs::KestroWalletAddress = "w";
    Prefs::KestroAccessToken = "t";
    app().scenes().load(SceneManager::cityBetSceneName);
    wait(1);
    press(openScreen<BetRoomUI>()._kestroIcon);
    EXPECT_EQ(scene(), SceneManager::KestroJoinScene);
}

TEST_F(PartnerEntry, ResultIsShownAfterTheEndInUtc) {
    app().device().utcOffset = app().device().utcOffsetNow = 19800;
    Prefs::KestroCurrentTournamentId = "7";
    Prefs::KestroTournamentEndTime = "01/01/2026 00:00:30";
    visit();
    EXPECT_TRUE(popups.empty());
    wait(30);
    for (int visits = 0; visits < 2; ++visits) visit();
    EXPECT_THAT(popups, ElementsAre(24, 24)) << "the result is shown until the player has seen it";
    Prefs::KestroResultPopupShown = true;
    visit();
    press(icon());
    EXPECT_THAT(popups, ElementsAre(24, 24, 22));
}

TEST_F(PartnerEntry, TournamentIsOfferedOnceAndOldDataReloaded) {
    Prefs::KestroWalletAddress = "w";
    Prefs::KestroWalletBalance = 5;
    partner.fetched = Dates::getCurrentDateTimeWhole();
    visit();
    Prefs::KestroActiveTournamentList = "[1]";
    for (int visits = 0; visits < 2; ++visits) {
        utc += 20 * 60'000;
        wait(10);
        visit();
    }
    EXPECT_THAT(popups, ElementsAre(25));
    EXPECT_THAT(partner.heard, ElementsAre("list", "again"));
}

} // namespace
