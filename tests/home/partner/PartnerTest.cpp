#include "home/HomeWorld.h"

#include "rooms/bets/BetRoomUI.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Toasts.h"
#include "shell/home/Partner.h"
#include "time/Dates.h"

using testing::ElementsAre;

namespace {

struct FakePartner : Object, Partner, Toasts {
    explicit FakePartner(std::vector<int>& popups) : popups(popups) {
        provide<Partner>(*this);
        standIn<Toasts>(*this);
    }
    Config config() const override { return {isOn, true, "icon"}; }
    void SendEvent(const std::string& id) override { heard.push_back(id); }
    void GetAccessToken(const KestroSeason&, Reply<std::string> done) override {
        if (token) done(*token);
    }
    void GetSeasonData(Reply<bool> done) override {
        JoiningCallback(hasSeason);
        done(hasSeason);
    }
    void KestroJoin() override { heard.push_back("again"); }
    bool IsJoining() const override { return false; }
    std::string LastTimeDataFetch() const override { return fetched; }
    void FetchAndSaveActiveTournamentList() override { heard.push_back("list"); }
    HomePopupData KestroWinLossPopupData() override {
        return loggedPopup(HomePopupType::KestroWinLossPopup, popups);
    }
    HomePopupData KestroTournamentJoinPopupData() override {
        return loggedPopup(HomePopupType::KestroTournamentJoinPopup, popups);
    }
    void ShowToast(const std::string& term, Text::Parameters, double) override { heard.push_back(term); }

    std::vector<int>& popups;
    bool isOn = true, hasSeason = true;
    std::optional<std::string> token;
    std::string fetched;
    std::vector<std::string> heard;
};

struct PartnerEntry : HomeWorld {
    FakePartner& partner = app().make<FakePartner>(popups);

    static HomeEntry& icon() {
        return dynamic_cast<HomeEntry&>(
            *home().tabViewScroll.page(TabNumber::Home)->node("icons")->node("KestroIcon"));
    }
};

TEST_F(PartnerEntry, AJoinEndsOnceAndSaysHowItWent) {
    const struct {
        std::optional<std::string> token;
        bool hasSeason;
        std::vector<std::string> heard;
    } cases[] = {{{}, true, {"Try_After_sometime"}},
                 {"", true, {"Try_After_sometime"}},
                 {"t", false, {"Try_After_sometime"}},
                 {{}, true, {"partner_joined", "joined"}}}; // with the token of the try before
    visit();
    EXPECT_TRUE(icon().glint);
    for (auto& c : cases) {
        partner.token = c.token;
        partner.hasSeason = c.hasSeason;
        partner.heard.clear();
        find<PartnerJoin>()->KestroJoin({&home(), [this] { partner.heard.push_back("joined"); }});
        wait(21);
        EXPECT_EQ(partner.heard, c.heard);
        EXPECT_FALSE(icon().loading.shown());
    }
}

TEST_F(PartnerEntry, TheIconLeadsToTheLobbyOnlyWhoHasJoined) {
    addScene(SceneManager::KestroJoinScene);
    partner.isOn = false;
    EXPECT_FALSE((visit(), icon().shown()));
    partner.isOn = true;
    Prefs::KestroWalletAddress = "w";
    visit();
    press(icon());
    Prefs::KestroAccessToken = "t";
    press(icon());
    EXPECT_EQ(scene(), SceneManager::KestroJoinScene);
    EXPECT_THAT(partner.heard, ElementsAre("icon", "icon"));
}

TEST_F(PartnerEntry, TheIconIsBesideTheBetRoomsToo) {
    addScene(SceneManager::KestroJoinScene);
    Prefs::KestroWalletAddress = "w";
    Prefs::KestroAccessToken = "t";
    app().scenes().load(SceneManager::cityBetSceneName);
    wait(1);
    press(shown<BetRoomUI>()._kestroIcon);
    EXPECT_EQ(scene(), SceneManager::KestroJoinScene);
}

TEST_F(PartnerEntry, TheResultIsDueFromTheTournamentsEndInUtc) {
    app().device().utcOffset = app().device().utcOffsetNow = 19800;
    Prefs::KestroCurrentTournamentId = "7";
    Prefs::KestroTournamentEndTime = "01/01/2026 00:00:30";
    visit();
    EXPECT_TRUE(popups.empty());
    wait(30);
    visit();
    Prefs::KestroResultPopupShown = true;
    visit();
    EXPECT_THAT(popups, ElementsAre(24));
}

TEST_F(PartnerEntry, ATournamentIsOfferedOnceInARunAndOldDataAreRenewed) {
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
