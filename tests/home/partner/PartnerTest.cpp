#include "home/HomeWorld.h"

#include "rooms/bets/BetRoomUI.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shell/home/Partner.h"
#include "time/Dates.h"
#include "time/Spans.h"

using testing::ElementsAre;

namespace {

/// Fake of the partner company, which runs tournaments. It records the calls as text.
struct FakePartner : Object, Partner {
    explicit FakePartner(std::vector<HomePopupType>& popups) : popups(popups) {
        replaceService<Partner>(*this);
    }
    Config config() const override { return {isOn, /*KestroJoinPopup=*/true, "icon pressed"}; }
    void SendEvent(const std::string& id) override { calls.push_back("event: " + id); }
    void KestroJoin() override { calls.push_back("sign in again"); }
    bool IsJoining() const override { return false; }
    std::string LastTimeDataFetch() const override { return lastFetch; }
    void FetchAndSaveActiveTournamentList() override { calls.push_back("load tournaments"); }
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

    std::vector<HomePopupType>& popups;
    bool isOn = true;
    std::string lastFetch;
    std::vector<std::string> calls;
};

/// Fixture with a player who has accepted the partner company's terms.
struct PartnerEntry : HomeWorld {
    /// The numbers with which the server's settings identify these popups.
    static constexpr HomePopupType JoinPopup{22}, ResultPopup{24}, TournamentPopup{25};
    static constexpr const char* Lobby = SceneManager::KestroJoinScene;

    FakePartner& partner = app().make<FakePartner>(popups);

    PartnerEntry() { Prefs::HasAcceptedKestroTerms = true; }
    /// Gives the player a wallet and an access token of the partner company.
    static void joinPartner() {
        Prefs::KestroWalletAddress = "wallet";
        Prefs::KestroAccessToken = "token";
    }
    static HomeEntry& icon() { return homeIcon("KestroIcon"); }
};

// A partner company runs tournaments. Their icon on the home screen opens a lobby, or offers to join.
TEST_F(PartnerEntry, IconOpensTheLobbyOnlyForJoinedPlayers) {
    addScene(Lobby);
    partner.isOn = false;
    openHome();
    EXPECT_FALSE(icon().shown());

    partner.isOn = true;
    Prefs::KestroWalletAddress = "wallet"; // isn't enough without a token
    openHome();
    press(icon());
    EXPECT_THAT(popups, ElementsAre(JoinPopup));

    openHome();
    joinPartner();
    press(icon());
    EXPECT_EQ(scene(), Lobby);
    EXPECT_THAT(partner.calls, ElementsAre("event: icon pressed", "event: icon pressed"));
}

TEST_F(PartnerEntry, BetRoomsAlsoHaveTheIcon) {
    addScene(Lobby);
    joinPartner();
    app().scenes().load(SceneManager::cityBetSceneName);
    wait(1);
    press(openScreen<BetRoomUI>()._kestroIcon);
    EXPECT_EQ(scene(), Lobby);
}

TEST_F(PartnerEntry, ResultIsShownAfterTheEndInUtc) {
    constexpr int India = 19'800; // seconds ahead of UTC
    app().device().utcOffset = app().device().utcOffsetNow = India;
    Prefs::KestroCurrentTournamentId = "7";
    Prefs::KestroTournamentEndTime = "01/01/2026 00:00:30"; // 30 seconds after the start of the test
    openHome();
    EXPECT_TRUE(popups.empty());
    wait(30);
    for (int visits = 0; visits < 2; ++visits) openHome();
    EXPECT_THAT(popups, ElementsAre(ResultPopup, ResultPopup))
        << "the result is shown until the player has seen it";

    Prefs::KestroResultPopupShown = true;
    openHome();
    press(icon());
    EXPECT_THAT(popups, ElementsAre(ResultPopup, ResultPopup, JoinPopup))
        << "the player hasn't joined yet, so the icon offers this";
}

// The partner's data is old after 30 minutes. Then the next visit to the home screen renews it.
TEST_F(PartnerEntry, TournamentIsOfferedOnceAndOldDataReloaded) {
    Prefs::KestroWalletAddress = "wallet";
    Prefs::KestroWalletBalance = 5; // players without money can't join a tournament
    partner.lastFetch = Dates::getCurrentDateTimeWhole();
    openHome();
    Prefs::KestroActiveTournamentList = "[1]"; // now, there is a tournament
    for (int visits = 0; visits < 2; ++visits) {
        utc += 20 * Span::Minute;
        wait(10);
        openHome();
    }
    EXPECT_THAT(popups, ElementsAre(TournamentPopup));
    EXPECT_THAT(partner.calls, ElementsAre("load tournaments", "sign in again"));
}

} // namespace
