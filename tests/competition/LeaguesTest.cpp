#include "competition/CompetitionWorld.h"

#include "competition/leagues/LeagueClaimPopup.h"
#include "competition/leagues/LeagueInfoPages.h"
#include "competition/leagues/LeagueRankUpPopup.h"
#include "competition/leagues/LockedLeagueUI.h"
#include "home/PhoneWorld.h"
#include "records/MultiplayerStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/LeaguePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/toasts/ToastManager.h"

namespace {

using State = LeagueCard::State;

struct LeagueManagerTest : CompetitionWorld {
    int64_t gems() { return onlineStats().totalGems; }
};

TEST_F(LeagueManagerTest, WeekIsJoinedAtHomeAndItsRewardPaidOnce) {
    EXPECT_FALSE(leagues().currentRace()) << "the player hasn't opened home yet";
    game.connector().isOffline = true;
    visit(2);
    game.connector().isOffline = false;
    wait(65);
    ASSERT_TRUE(leagues().currentRace());
    EXPECT_EQ(leagues().currentRace()->tier, 1);
    race(100'000'000);
    auto& screen = look();
    auto* mine = own(screen.league.list);
    ASSERT_TRUE(mine);
    EXPECT_EQ(mine->rank, 1);
    EXPECT_EQ(mine->zone, RankZone::Up);
    EXPECT_EQ(mine->gems.text(), "40");
    EXPECT_EQ(screen.league.LastRankText.text(), "Rank: -");
    press(screen.league.lastWeekBtn);
    EXPECT_FALSE(screen.league.isLastWeek) << "there is no last week yet";

    goTo(Monday + Span::Minute);
    EXPECT_EQ(leagues().card().state, State::Results);
    EXPECT_TRUE(screen.league.ErrorMsgs.shown());
    EXPECT_TRUE(screen.league.list.empty());
    goTo(Monday + 11 * Span::Minute);
    EXPECT_EQ(leagues().card().state, State::Race) << "the next week is joined automatically";
    EXPECT_EQ(screen.league.tier, 2);

    markDailyPopupsSeen();
    visit(2);
    auto before = gems();
    auto& popup = openScreen<LeagueClaimPopup>();
    EXPECT_EQ(popup.outcome, LeagueClaimPopup::Outcome::Up);
    EXPECT_EQ(popup.gemsText.text(), "+40");
    press(popup.claimBtn, 4);
    EXPECT_TRUE(popup.RateUsBtn.shown()) << "offers to rate the game";
    EXPECT_EQ(gems() - before, 40);
    press(popup.closeBtn);
    EXPECT_EQ(look().league.LastRankText.text(), "Rank: 1");
    look().league.lastWeekBtn.press();
    wait(1);
    auto& league = openScreen<LeagueAndLeaderCanvas>().league;
    EXPECT_EQ(league.tier, 1) << "the tier of last week";
    EXPECT_EQ(league.list.topWinnerDatas[0].uid(), hub().getCurrentUserId());
    EXPECT_EQ(league.list.edge, RankList::Edge::None) << "the player's row is on the podium";
    for (auto& row : league.list.rows) EXPECT_GT(row.rank, 3);
    visit(12);
    EXPECT_FALSE(findScreen<LeagueClaimPopup>());
}

TEST_F(LeagueManagerTest, ListIsClearedWhenTheWeekIsSwitched) {
    visit(2);
    race(100'000'000);
    goTo(Monday + Span::Day);
    auto& league = look().league;
    ASSERT_FALSE(league.list.empty());
    league.lastWeekBtn.press();
    EXPECT_TRUE(league.list.empty()) << "until the server has answered";
    EXPECT_TRUE(league.loading.shown());
    wait(1);
    EXPECT_FALSE(league.list.empty());
}

TEST_F(LeagueManagerTest, SmallGroupShowsNoRewards) {
    for (auto [ranked, gems, zone] : {std::tuple{9, 0, RankZone::Stays}, {10, 40, RankZone::Up}}) {
        LeaderboardResponse group;
        for (int rank = 1; rank <= ranked; ++rank) group.list.push_back({.coins = "1", .rank = rank});
        auto first = rankingOf(group, 1)[0];
        EXPECT_EQ(first.gems, gems) << ranked;
        EXPECT_EQ(first.zone, zone) << ranked;
    }
}

TEST_F(LeagueManagerTest, UncollectedGemsStayAvailable) {
    visit(2);
    race(100'000'000);
    goTo(Monday + 11 * Span::Minute);
    markDailyPopupsSeen();
    wait(10); // minimum time between the popups of two visits to home
    visit(2);
    openScreen<LeagueClaimPopup>().closeBtn.press();
    wait(1);
    EXPECT_TRUE(leagues().result());
    EXPECT_TRUE(LeaguePrefs::LastLeagueRewarded.get().empty());
}

TEST_F(LeagueManagerTest, LateGemsAreAnnouncedTwice) {
    visit(2);
    race(100'000'000);
    goTo(Monday + 11 * Span::Minute);
    markDailyPopupsSeen();
    wait(10);
    visit(2);
    auto before = gems();
    press(openScreen<LeagueClaimPopup>().claimBtn, 0);
    waitWithoutServer(11);
    EXPECT_FALSE(findScreen<LeagueClaimPopup>());
    auto isTold = [](const char* term) {
        return findScreen<Toast>() && openScreen<Toast>().text.term() == term;
    };
    EXPECT_TRUE(isTold("Reward_follows"));
    for (int frames = 0; frames < 600 && !isTold("Reward_has_come"); ++frames) frame();
    EXPECT_TRUE(isTold("Reward_has_come"));
    EXPECT_EQ(gems() - before, 40);
    visit(12);
    EXPECT_FALSE(findScreen<LeagueClaimPopup>());
}

TEST_F(LeagueManagerTest, ResultPopupAppearsOnlyForPlayersWithMatches) {
    for (int played : {0, 1}) {
        visit(2);
        setServerValue("default/Y/" + hub().getCurrentUserId() + "/m/p", played);
        goTo(Monday + played * 7 * Span::Day + 11 * Span::Minute);
        markDailyPopupsSeen();
        visit(2);
        ASSERT_EQ(bool(findScreen<LeagueClaimPopup>()), played > 0);
    }
    auto& popup = openScreen<LeagueClaimPopup>();
    EXPECT_EQ(popup.rankText.term(), "notPlayedLastWeek");
    EXPECT_EQ(popup.congrats.term(), "league_last_week") << "no congratulations without a match";
    press(popup.claimBtn);
    visit(2);
    EXPECT_FALSE(findScreen<LeagueClaimPopup>()) << "the popup appears only once";
}

TEST_F(LeagueManagerTest, HomeIconShowsRankOrWhyThereIsNone) {
    visit(2);
    goTo(Monday - 2 * Span::Day - 5 * Span::Hour);
    visit(2);
    EXPECT_EQ(icon().tag.term(), "bronze");
    EXPECT_EQ(icon().note.text(), "2 days");
    race(100'000'000);
    visit(2);
    EXPECT_EQ(icon().note.text(), "#1  2 days");
    goTo(Monday - 7 * Span::Minute);
    visit(1);
    EXPECT_EQ(icon().note.text(), "#1  6m");
    goTo(Monday + Span::Minute);
    visit(1);
    EXPECT_EQ(icon().note.term(), "league_results");
    EXPECT_FALSE(icon().tag.shown());
}

TEST_F(LeagueManagerTest, HomeShowsThePlayersOvertakenSinceTheLastVisit) {
    goTo(Monday + 3 * Span::Day); // gives the automatic players time to win coins
    markDailyPopupsSeen();
    visit(2);
    race(1);
    visit(2);
    int last = leagues().standing().rank;
    ASSERT_GT(last, 5);
    EXPECT_FALSE(findScreen<LeagueRankUpPopup>()) << "the first rank can't be an improvement";
    race(100'000'000);
    wait(10);
    visit(1);
    auto& popup = openScreen<LeagueRankUpPopup>();
    EXPECT_GT(popup.rank, 1) << "the animation begins at rank " << last;
    EXPECT_EQ(popup.passed.size(), 3u);
    wait(2);
    EXPECT_EQ(popup.rank, 1);
    wait(4);
    EXPECT_FALSE(findScreen<LeagueRankUpPopup>());
    EXPECT_GT(leagues().standing().overtaken, 0);
    game.connector().isOffline = true;
    wait(15);
    leagues().Fetch_Rank();
    wait(1);
    EXPECT_EQ(leagues().standing().overtaken, 0) << "a repeated result reports no overtaken players";
    game.connector().isOffline = false;
    visit(2);
    EXPECT_FALSE(findScreen<LeagueRankUpPopup>()) << "the popup appears only once";
}

TEST_F(LeagueManagerTest, PlayButtonOpensTheCitiesOrResumesAMatch) {
    visit(2);
    auto play = [this] {
        auto& page = look();
        EXPECT_FALSE(page.playBtn.press()) << "the league's page has no play button";
        press(page.leaderButton);
        press(page.playBtn, 0.2);
        return scene();
    };
    EXPECT_EQ(play(), SceneManager::cityBetSceneName);
    localStorage().setPsNodeData(R"({"id":"m7","c":4,"w":"k","t":7,"b":9,"gst":0})");
    EXPECT_EQ(play(), SceneManager::onlineMatchSceneName2);
    EXPECT_TRUE(chosenMatch().IsGold());
    EXPECT_EQ(chosenMatch().Selected_BetID, 9);
}

TEST_F(LeagueManagerTest, WinnerOfTheHighestLeagueGetsABadge) {
    auto place = "default/Y/" + hub().getCurrentUserId() + "/Z/";
    visit(2);
    // The player is in league 6, which is the highest, and has 4 badges.
    setServerValue(place + "t", 6);
    setServerValue(place + "k", 4);
    goTo(Monday + 11 * Span::Minute);
    visit(2);
    race(900'000'000'000);
    goTo(Monday + 7 * Span::Day + 11 * Span::Minute);
    markDailyPopupsSeen();
    wait(10);
    visit(2);
    auto& popup = openScreen<LeagueClaimPopup>();
    EXPECT_EQ(popup.tierBefore, 6);
    EXPECT_EQ(popup.progressBadge.text(), "Crystal badges: 5");
    press(popup.claimBtn, 4);
    EXPECT_EQ(serverValue(place + "k"), 5);
    EXPECT_EQ(PlayerStats().league->badges, 5);
}

TEST_F(LeagueManagerTest, DisabledLeaguesAreAnnouncedAsComingSoon) {
    LeaguePrefs::LeagueIsOn = false;
    visit(2);
    EXPECT_EQ(icon().note.term(), "Coming_Soon!");
    press(icon());
    EXPECT_EQ(message(), "Coming_Soon!");
    press(openScreen<PopupUi>().YesBtn);
    press(look().league.ErrorBtn);
    press(openScreen<LockedLeagueUI>().KnowMoreBtn);
    auto& pages = openScreen<LeagueInfoPages>();
    EXPECT_FALSE(pages.BackArrow.shown());
    for (int page = 1; page < 4; ++page) press(pages.ForwardArrow);
    EXPECT_FALSE(pages.ForwardArrow.shown());
    EXPECT_EQ(pages.pages[1].tiers[0].Rank1Gem.text(), "600");
    EXPECT_EQ(pages.pages[3].tiers[1].Rank6Gem.text(), "10");
}

TEST_F(LeagueManagerTest, HomeIconExplainsWhyLeaguesAreUnavailable) {
    visit(2);
    auto see = [this] {
        wait(2);
        bool isPressed = icon().press();
        wait(1);
        auto said = message();
        if (isPressed) press(openScreen<PopupUi>().closeBtn);
        return icon().note.term() + " " + said;
    };
    for (auto [state, seen] : {std::pair{LeagueState::HIDDEN, "league_break "},
                               {LeagueState::OFF, "league_break leagueUnderMaintenance"}}) {
        setServerValue("configuration/league_status", {{"s", int(state)}, {"id", 7}});
        EXPECT_EQ(see(), seen);
    }
    setServerValue("configuration/league_status", {{"s", int(LeagueState::ON)}, {"id", 7}});
    wait(2);
    game.connector().isOffline = true;
    leagues().clearData();
    wait(15);
    EXPECT_EQ(see(), "league_no_data league_fetch_failed_message");
}

TEST_F(LeagueManagerTest, PlayerCanMailSupportWhenLeaguesAreHidden) {
    auto& phone = app().make<PhoneWorld::Phone>();
    auto& league = look().league;
    setServerValue("configuration/league_status", {{"s", int(LeagueState::HIDDEN)}, {"id", 7}});
    wait(2);
    EXPECT_EQ(league.ErrorMsgsText.term(), "mail_us");
    press(league.ErrorBtn);
    press(openScreen<PopupUi>().YesBtn);
    EXPECT_THAT(phone.opened, testing::ElementsAre(testing::HasSubstr("League%20-%20Issue")));

    setServerValue("configuration/league_status", {{"s", int(LeagueState::ON)}, {"id", 7}});
    wait(2);
    EXPECT_FALSE(league.ErrorMsgs.shown());
}

TEST_F(LeagueManagerTest, ListLoadsOnRetryAfterALostConnection) {
    visit(2);
    game.connector().isOffline = true;
    auto& league = look().league;
    wait(15);
    EXPECT_TRUE(league.list.empty());
    press(league.ErrorBtn, 0.5);
    EXPECT_TRUE(findScreen<Toast>()) << "a toast says that there is no connection";
    game.connector().isOffline = false;
    wait(15);
    EXPECT_EQ(league.ErrorMsgsText.term(), "Retry_level");
    press(league.ErrorBtn, 2);
    EXPECT_FALSE(league.list.empty());
}

TEST_F(LeagueManagerTest, LeagueDataIsClearedForTheNextAccount) {
    visit(2);
    auto guest = leagues().currentRace()->uid;
    logIn(Asha);
    wait(3);
    ASSERT_TRUE(leagues().currentRace());
    EXPECT_EQ(leagues().currentRace()->uid, hub().getCurrentUserId());
    setServerValue("configuration/league_status", {{"s", 3}, {"id", 7}, {"t", utc + Span::Hour}});
    wait(2);
    EXPECT_EQ(leagues().card().state, State::Maintenance);
    EXPECT_EQ(LeaguePrefs::LeagueCurrentData.get(), "") << "the server has ended the week";
}

} // namespace
