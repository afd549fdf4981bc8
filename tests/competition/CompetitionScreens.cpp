#include "Game.h"
#include "ServerInGame.h"
#include "app/ScreenRows.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "competition/leagues/LeagueClaimPopup.h"
#include "competition/leagues/LeagueInfoPages.h"
#include "competition/leagues/LeagueManager.h"
#include "competition/leagues/LeagueRankUpPopup.h"
#include "competition/leagues/LockedLeagueUI.h"
#include "competition/screen/LeagueAndLeaderCanvas.h"
#include "platform/Json.h"

namespace {

void passTime(double seconds) {
    constexpr int64_t Begin = 1767340800000; // Friday, 2026-01-02
    for (; seconds > 0; seconds -= 0.05) app().tick(0.05, Begin + int64_t(app().time() * 1000));
}

/// Returns a ranking of 50 players, in which the player has the rank `ownRank`. If `levelStep` isn't 0, each
/// player has a level.
std::vector<RankEntry> makeGroup(int ownRank, int levelStep = 0) {
    constexpr const char* Names[] = {"Sunnymorgan12345", "Ravi", "प्रिया शर्मा",
                                     "نور حداد",         "小明", "Lena Vogt"};
    constexpr const char* Countries[] = {"IN", "DE", "", "SA", "CN"};
    std::vector<RankEntry> all;
    for (int i = 1; i <= 50; ++i)
        all.push_back({.uid = i == ownRank ? hub().getCurrentUserId() : "p" + std::to_string(i),
                       .name = Names[i % std::size(Names)],
                       .avatarId = std::to_string(1 + i * 3 % 20),
                       .country = Countries[i % std::size(Countries)],
                       .level = levelStep * i,
                       .coins = 123'456'789 / i,
                       .rank = i,
                       .gems = i == 1    ? 600
                               : i <= 5  ? 300
                               : i <= 10 ? 100
                                         : 0,
                       .zone = i <= 10  ? RankZone::Up
                               : i > 40 ? RankZone::Down
                                        : RankZone::Stays});
    return all;
}

/// Signs in to a server inside the app.
void signInHere() {
    passTime(0.1);
    installServer(app(), "server/data");
    accountSession().resumeSignIn();
    passTime(2);
}

LeagueAndLeaderCanvas& openCompetition() {
    signInHere();
    auto& screen = app().make<LeagueAndLeaderCanvas>();
    passTime(3);
    return screen;
}

/// Opens the popup with last week's result.
LeagueClaimPopup& openResult(LeagueManager::Result result) {
    auto& popup = app().make<LeagueClaimPopup>(result);
    passTime(3);
    return popup;
}

const ScreenRows competitionScreens{
    {"LeagueAndLeaderCanvas",
     [] {
         auto& league = openCompetition().league;
         league.lastWeekBtn.show();
         league.list.set(makeGroup(30));
         passTime(1.5);
     }},
    {"LeagueAndLeaderCanvas/LastWeek",
     [] {
         auto& league = openCompetition().league;
         league.isLastWeek = true;
         league.lastWeekText.term("league_this_week");
         league.lastWeekBtn.show();
         league.LastRankText.term("leagueRankFiller", {{"param1", "30"}});
         league.LastRankText.show();
         league.EndTimeText.hide();
         league.list.set(makeGroup(30), true);
         passTime(1.5);
     }},
    {"LeagueAndLeaderCanvas/Boards",
     [] {
         auto& screen = openCompetition();
         screen.leaderButton.press();
         passTime(1);
         screen.boards.tabs[0].show();
         screen.boards.message.hide();
         screen.boards.action.hide();
         screen.boards.list.set(makeGroup(3, 3));
         passTime(1.5);
     }},
    {"LeagueAndLeaderCanvas/Friends",
     [] {
         auto& screen = openCompetition();
         screen.leaderButton.press();
         passTime(1);
         auto& boards = screen.boards;
         boards.tabs[0].show();
         boards.current_LeaderBoard = 0;
         boards.message.hide();
         boards.action.hide();
         for (Node* each : std::initializer_list<Node*>{&boards.invites, &boards.invites.Invite_to_All,
                                                        &boards.invites.Invite_On_Whatsapp,
                                                        &boards.invites.Invite_On_FaceBook})
             each->show();
         boards.list.set(makeGroup(3, 3));
         passTime(1.5);
     }},
    {"LeagueAndLeaderCanvas/Results",
     [] {
         auto& league = openCompetition().league;
         league.list.set({});
         league.ErrorMsgs.term("result_being_prepared");
         league.ErrorMsgs.show();
     }},
    {"LeagueClaimPopup", [] { openResult({.tierBefore = 1, .tier = 2, .rank = 3, .gems = 20}); }},
    {"LeagueClaimPopup/Badge",
     [] { openResult({.tierBefore = 6, .tier = 6, .rank = 1, .gems = 600, .badges = 12}); }},
    {"LeagueClaimPopup/Collected",
     [] {
         auto& popup = openResult({.tierBefore = 1, .tier = 2, .rank = 3, .gems = 20});
         popup.claimBtn.hide();
         popup.shareBtn.show();
         popup.RateUsBtn.show();
     }},
    {"LeagueClaimPopup/Same", [] { openResult({.tierBefore = 6, .tier = 6, .rank = 12}); }},
    {"LeagueClaimPopup/WithoutAWin", [] { openResult({.tierBefore = 1, .tier = 1}); }},
    {"LeagueClaimPopup/Down", [] { openResult({.tierBefore = 4, .tier = 3, .rank = 48}); }},
    {"LeagueRankUpPopup",
     [] {
         signInHere();
         auto& popup = app().make<LeagueRankUpPopup>(3, 30, makeGroup(12));
         passTime(2.5);
         popup.stop("rise"); // otherwise, the popup would close by itself
     }},
    {"LeagueInfoPages",
     [] {
         app().make<LeagueInfoPages>();
         passTime(0.5);
     }},
    {"LeagueInfoPages/Tiers",
     [] {
         auto& pages = app().make<LeagueInfoPages>();
         passTime(0.5);
         pages.ForwardArrow.press();
         passTime(0.5);
     }},
    {"LockedLeagueUI",
     [] {
         app().make<LockedLeagueUI>();
         passTime(0.5);
     }},
};

} // namespace
