#include "FakePhone.h"
#include "competition/CompetitionWorld.h"

#include "competition/leagues/LeagueClaimPopup.h"
#include "competition/leagues/LeagueInfoPages.h"
#include "competition/leagues/LeagueRankUpPopup.h"
#include "competition/leagues/LockedLeagueUI.h"
#include "records/MultiplayerStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/LeaguePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"

namespace {

using State = LeagueCard::State;

/// Each week, the best players of a group get gems, and move up to the next league. The leagues are tiers 1
/// (bronze) to 6 (crystal). All players begin in tier 1. Opening the home screen joins the week's race.
struct LeagueManagerTest : CompetitionWorld {
    /// States of all leagues, as the server's operators store them.
    enum { On = 1, Hidden, Off };
    /// The reward for the first rank in the lowest league.
    static constexpr int GemsForFirstRank = 40;

    int64_t gems() { return onlineStats().totalGems; }
    /// Joins this week's race, and wins more coins than all others. Then the next week begins.
    void winLeagueWeek() {
        openHome(2); // joins the race
        winCoins(EnoughForFirstRank);
        startNextLeagueWeek();
    }
    /// Opens the home screen, on which the popup with last week's result appears.
    LeagueClaimPopup& openResult() {
        markDailyPopupsSeen();
        wait(10); // minimum time between the popups of two visits to home
        openHome(2);
        return openScreen<LeagueClaimPopup>();
    }
    void setLeagueState(int state, int64_t until = 0) {
        const int clearId = 7; // a new number, so the app deletes its stored league data
        setServerValue("configuration/league_status", {{"s", state}, {"t", until}, {"id", clearId}});
        wait(2);
    }
    /// Sets how many online matches the player has ever played.
    void setPlayedMatches(int matches) {
        setServerValue("default/Y/" + hub().getCurrentUserId() + "/m/p", matches);
    }
    /// Stores an online match on the device that the player has left, but that still runs.
    static void storeRunningMatch(const PlayerStatus& match) {
        localStorage().setPsNodeData(recordText(match));
    }
};

// In each league, groups of players compete for a week: the race. The best get gems, and move up a league.
TEST_F(LeagueManagerTest, WeekIsJoinedAtHomeAndItsRewardPaidOnce) {
    EXPECT_FALSE(leagues().currentRace()) << "the player hasn't opened home yet";
    game.connector().isOffline = true;
    openHome(2);
    game.connector().isOffline = false;
    wait(65); // the app tries again after a minute
    ASSERT_TRUE(leagues().currentRace());
    EXPECT_EQ(leagues().currentRace()->tier, 1) << "the lowest league";

    winCoins(EnoughForFirstRank);
    auto& league = openCompetition().league;
    auto* row = ownRow(league.list);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->rank, 1);
    EXPECT_EQ(row->zone, RankZone::Up);
    EXPECT_EQ(row->gems.text(), std::to_string(GemsForFirstRank));
    EXPECT_EQ(league.LastRankText.text(), "Rank: -") << "last week's";
    press(league.lastWeekBtn);
    EXPECT_FALSE(league.isLastWeek) << "there is no last week yet";

    // The week ends while its page is open. The next week begins when the results are ready.
    setTime(Monday + Span::Minute);
    EXPECT_EQ(leagues().card().state, State::Results);
    EXPECT_TRUE(league.ErrorMsgs.shown());
    EXPECT_TRUE(league.list.empty());
    startNextLeagueWeek();
    EXPECT_EQ(leagues().card().state, State::Race) << "the next week is joined automatically";
    EXPECT_EQ(league.tier, 2) << "the first rank moves up";

    markDailyPopupsSeen();
    openHome(2);
    auto gemsBefore = gems();
    auto& popup = openScreen<LeagueClaimPopup>();
    EXPECT_EQ(popup.outcome, LeagueClaimPopup::Outcome::Up);
    EXPECT_EQ(popup.gemsText.text(), "+" + std::to_string(GemsForFirstRank));
    press(popup.claimBtn, 4);
    EXPECT_TRUE(popup.RateUsBtn.shown()) << "offers to rate the game";
    EXPECT_EQ(gems() - gemsBefore, GemsForFirstRank);
    press(popup.closeBtn);

    // The player can still look at the ranking of last week.
    auto& nextLeague = openCompetition().league;
    EXPECT_EQ(nextLeague.LastRankText.text(), "Rank: 1");
    press(nextLeague.lastWeekBtn, 1);
    EXPECT_EQ(nextLeague.tier, 1) << "the tier of last week";
    EXPECT_EQ(nextLeague.list.topWinnerDatas[0].uid(), hub().getCurrentUserId());
    EXPECT_EQ(nextLeague.list.edge, RankList::Edge::None) << "the player's row is on the podium";
    for (auto& other : nextLeague.list.rows) EXPECT_GT(other.rank, 3);
    openHome(12);
    EXPECT_FALSE(findScreen<LeagueClaimPopup>()) << "the gems are already collected";
}

TEST_F(LeagueManagerTest, ListIsClearedWhenTheWeekIsSwitched) {
    winLeagueWeek();
    setTime(utc + Span::Day); // the automatic players have won coins in the new week
    auto& league = openCompetition().league;
    ASSERT_FALSE(league.list.empty());
    league.lastWeekBtn.press();
    EXPECT_TRUE(league.list.empty()) << "until the server has answered";
    EXPECT_TRUE(league.loading.shown());
    wait(1);
    EXPECT_FALSE(league.list.empty());
}

// A group needs ten players who have won coins. Otherwise, nobody gets gems or moves up.
TEST_F(LeagueManagerTest, SmallGroupShowsNoRewards) {
    const struct {
        int playersWithCoins, gemsForFirstRank;
        RankZone zone;
    } cases[] = {{9, 0, RankZone::Stays}, {10, GemsForFirstRank, RankZone::Up}};
    for (auto& c : cases) {
        LeaderboardResponse group;
        for (int rank = 1; rank <= c.playersWithCoins; ++rank)
            group.list.push_back({.coins = "1", .rank = rank});
        const int lowestTier = 1;
        auto first = rankingOf(group, lowestTier)[0];
        EXPECT_EQ(first.gems, c.gemsForFirstRank) << c.playersWithCoins;
        EXPECT_EQ(first.zone, c.zone) << c.playersWithCoins;
    }
}

// --- The popup with last week's result

TEST_F(LeagueManagerTest, UncollectedGemsStayAvailable) {
    winLeagueWeek();
    openResult().closeBtn.press(); // without collecting the gems
    wait(1);
    EXPECT_TRUE(leagues().result()) << "the popup can open again";
    EXPECT_TRUE(LeaguePrefs::LastLeagueRewarded.get().empty()) << "no week is marked as paid";
}

// If the server doesn't answer in time, a first toast says that the gems will follow, and a second one that
// they have arrived.
TEST_F(LeagueManagerTest, LateGemsAreAnnouncedTwice) {
    winLeagueWeek();
    auto& popup = openResult();
    auto gemsBefore = gems();
    press(popup.claimBtn, 0);
    waitWithoutServer(11); // the popup waits for ten seconds
    EXPECT_FALSE(findScreen<LeagueClaimPopup>());
    EXPECT_EQ(toastKey(), "Reward_follows");
    for (int frames = 0; frames < 600 && toastKey() != "Reward_has_come"; ++frames) frame();
    EXPECT_EQ(toastKey(), "Reward_has_come");
    EXPECT_EQ(gems() - gemsBefore, GemsForFirstRank);
    openHome(12);
    EXPECT_FALSE(findScreen<LeagueClaimPopup>()) << "the gems are already collected";
}

// The player hasn't played in the last week. The popup says so, unless they have never played at all.
TEST_F(LeagueManagerTest, ResultPopupAppearsOnlyForPlayersWithMatches) {
    for (int playedMatches : {0, 1}) {
        openHome(2);
        setPlayedMatches(playedMatches);
        startNextLeagueWeek();
        markDailyPopupsSeen();
        openHome(2);
        ASSERT_EQ(bool(findScreen<LeagueClaimPopup>()), playedMatches > 0);
    }
    auto& popup = openScreen<LeagueClaimPopup>();
    EXPECT_EQ(popup.rankText.term(), "notPlayedLastWeek");
    EXPECT_EQ(popup.congrats.term(), "league_last_week") << "no congratulations without a match";
    press(popup.claimBtn);
    openHome(2);
    EXPECT_FALSE(findScreen<LeagueClaimPopup>()) << "the popup appears only once";
}

// Nobody can move up from the highest league, so its best players get badges.
TEST_F(LeagueManagerTest, WinnerOfTheHighestLeagueGetsABadge) {
    const int highestTier = 6, badgesBefore = 4;
    auto leagueRecord = "default/Y/" + hub().getCurrentUserId() + "/Z";
    auto tier = leagueRecord + "/t", badges = leagueRecord + "/k";
    openHome(2);
    setServerValue(tier, highestTier);
    setServerValue(badges, badgesBefore);
    startNextLeagueWeek();
    winLeagueWeek(); // in the highest league
    auto& popup = openResult();
    EXPECT_EQ(popup.tierBefore, highestTier);
    EXPECT_EQ(popup.progressBadge.text(), "Crystal badges: 5") << "4, and the new one";
    press(popup.claimBtn, 4);
    EXPECT_EQ(serverValue(badges), badgesBefore + 1);
    EXPECT_EQ(PlayerStats().league->badges, badgesBefore + 1);
}

// --- The home screen

TEST_F(LeagueManagerTest, HomeIconShowsRankOrWhyThereIsNone) {
    openHome(2);
    setTime(Monday - 2 * Span::Day - 5 * Span::Hour); // the league week ends on Monday
    openHome(2);
    EXPECT_EQ(leagueIcon().tag.term(), "bronze") << "the lowest league";
    EXPECT_EQ(leagueIcon().note.text(), "2 days") << "the time until the week ends";
    winCoins(EnoughForFirstRank);
    openHome(2);
    EXPECT_EQ(leagueIcon().note.text(), "#1  2 days");
    setTime(Monday - 7 * Span::Minute);
    openHome(1);
    EXPECT_EQ(leagueIcon().note.text(), "#1  6m") << "a few seconds less than seven minutes";
    setTime(Monday + Span::Minute);
    openHome(1);
    EXPECT_EQ(leagueIcon().note.term(), "league_results") << "the server prepares them for ten minutes";
    EXPECT_FALSE(leagueIcon().tag.shown());
}

TEST_F(LeagueManagerTest, RankAppearsOnHomeAsSoonAsThereIsAConnection) {
    openHome(2);
    winCoins(EnoughForFirstRank);
    goOffline();
    openHome(2);
    EXPECT_EQ(leagues().standing().rank, 0) << "the rank couldn't be loaded yet";
    goOnline();
    EXPECT_EQ(leagues().standing().rank, 1);
}

TEST_F(LeagueManagerTest, HomeShowsThePlayersOvertakenSinceTheLastVisit) {
    setTime(Monday + 3 * Span::Day); // gives the automatic players time to win coins
    markDailyPopupsSeen();
    openHome(2);
    winCoins(1);
    openHome(2);
    int firstRank = leagues().standing().rank;
    ASSERT_GT(firstRank, 5);
    EXPECT_FALSE(findScreen<LeagueRankUpPopup>()) << "the first rank can't be an improvement";

    winCoins(EnoughForFirstRank);
    wait(10);
    openHome(1);
    auto& popup = openScreen<LeagueRankUpPopup>();
    EXPECT_GT(popup.rank, 1) << "the animation begins at rank " << firstRank;
    EXPECT_EQ(popup.passed.size(), 3u) << "it shows at most three of the overtaken players";
    wait(2);
    EXPECT_EQ(popup.rank, 1);
    wait(4);
    EXPECT_FALSE(findScreen<LeagueRankUpPopup>()) << "it closes by itself";
    EXPECT_GT(leagues().standing().overtaken, 0);

    game.connector().isOffline = true;
    wait(15);
    leagues().Fetch_Rank();
    wait(1);
    EXPECT_EQ(leagues().standing().overtaken, 0) << "without a new rank, nobody is reported again";
    game.connector().isOffline = false;
    openHome(2);
    EXPECT_FALSE(findScreen<LeagueRankUpPopup>()) << "the popup appears only once";
}

TEST_F(LeagueManagerTest, HomeIconExplainsWhyLeaguesAreUnavailable) {
    openHome(2);
    // Presses the icon, and returns the text key of the message that opens. Empty if none opens.
    auto messageOfIcon = [this] {
        bool isPressed = leagueIcon().press();
        wait(1);
        auto textKey = messageKey();
        if (isPressed) press(openScreen<PopupUi>().closeBtn);
        return textKey;
    };
    setLeagueState(Hidden);
    EXPECT_EQ(messageOfIcon(), "") << "the icon can't be pressed, because the player can do nothing about it";
    EXPECT_EQ(leagueIcon().note.term(), "league_break");
    setLeagueState(Off);
    EXPECT_EQ(messageOfIcon(), "leagueUnderMaintenance");
    EXPECT_EQ(leagueIcon().note.term(), "league_break");

    setLeagueState(On);
    game.connector().isOffline = true;
    leagues().clearData(); // the app forgets the player's league
    wait(17);
    EXPECT_EQ(messageOfIcon(), "league_fetch_failed_message");
    EXPECT_EQ(leagueIcon().note.term(), "league_no_data");
}

// --- The league's page

TEST_F(LeagueManagerTest, PlayButtonOpensTheCitiesOrResumesAMatch) {
    openHome(2);
    auto sceneAfterPlay = [this] {
        auto& screen = openCompetition();
        EXPECT_FALSE(screen.playBtn.press()) << "the league's page has no play button";
        press(screen.leaderButton);
        press(screen.playBtn, 0.2);
        return scene();
    };
    EXPECT_EQ(sceneAfterPlay(), SceneManager::cityBetSceneName);

    const int bet = 9;
    storeRunningMatch(
        {.seatCount = 4, .matchId = "m7", .ownSeat = "k", .gameType = int(GameTypeEnum::GOLD), .betId = bet});
    EXPECT_EQ(sceneAfterPlay(), SceneManager::onlineMatchSceneName2) << "the scene for four players";
    EXPECT_TRUE(chosenMatch().IsGold()) << "the settings are those of the running match";
    EXPECT_EQ(chosenMatch().Selected_BetID, bet);
}

TEST_F(LeagueManagerTest, DisabledLeaguesAreAnnouncedAsComingSoon) {
    LeaguePrefs::LeagueIsOn = false;
    openHome(2);
    EXPECT_EQ(leagueIcon().note.term(), "Coming_Soon!");
    press(leagueIcon());
    EXPECT_EQ(messageKey(), "Coming_Soon!");
    press(openScreen<PopupUi>().YesBtn);

    // The league's page explains the leagues on four pages. Two of them list the gems for each rank.
    press(openCompetition().league.ErrorBtn);
    press(openScreen<LockedLeagueUI>().KnowMoreBtn);
    auto& info = openScreen<LeagueInfoPages>();
    EXPECT_FALSE(info.BackArrow.shown());
    for (int page = 1; page < 4; ++page) press(info.ForwardArrow);
    EXPECT_FALSE(info.ForwardArrow.shown());
    EXPECT_EQ(info.pages[1].tiers[0].Rank1Gem.text(), "600") << "the first rank in the highest league";
    EXPECT_EQ(info.pages[3].tiers[1].Rank6Gem.text(), "10") << "the sixth rank in the lowest league";
}

TEST_F(LeagueManagerTest, PlayerCanMailSupportWhenLeaguesAreHidden) {
    auto& phone = app().make<FakePhone>();
    auto& league = openCompetition().league;
    setLeagueState(Hidden);
    EXPECT_EQ(league.ErrorMsgsText.term(), "mail_us") << "the label of the button";
    press(league.ErrorBtn);
    press(openScreen<PopupUi>().YesBtn);
    EXPECT_THAT(phone.openedLinks, testing::ElementsAre(testing::HasSubstr("League%20-%20Issue")))
        << "the subject of the mail";

    setLeagueState(On);
    EXPECT_FALSE(league.ErrorMsgs.shown());
}

TEST_F(LeagueManagerTest, ListLoadsOnRetryAfterALostConnection) {
    openHome(2);
    game.connector().isOffline = true;
    auto& league = openCompetition().league;
    wait(15);
    EXPECT_TRUE(league.list.empty());
    press(league.ErrorBtn, 0.5);
    EXPECT_TRUE(findScreen<Toast>()) << "a toast says that there is no connection";
    game.connector().isOffline = false;
    wait(15);
    EXPECT_EQ(league.ErrorMsgsText.term(), "Retry_level") << "the label of the button";
    press(league.ErrorBtn, 2);
    EXPECT_FALSE(league.list.empty());
}

TEST_F(LeagueManagerTest, LeagueDataIsClearedForTheNextAccount) {
    openHome(2);
    ASSERT_TRUE(leagues().currentRace()) << "the guest's";
    logIn(Asha);
    wait(3);
    ASSERT_TRUE(leagues().currentRace());
    EXPECT_EQ(leagues().currentRace()->uid, hub().getCurrentUserId());

    setLeagueState(Off, utc + Span::Hour);
    EXPECT_EQ(leagues().card().state, State::Maintenance);
    EXPECT_EQ(LeaguePrefs::LeagueCurrentData.get(), "")
        << "a new status tells the app to delete its league data";
}

} // namespace
