#include "competition/boards/LeaderBoardManager.h"
#include "competition/leagues/LeagueClaimPopup.h"
#include "competition/leagues/LeagueRankUpPopup.h"
#include "competition/screen/LeagueAndLeaderCanvas.h"
#include "platform/Texts.h"
#include "shared/GameTerms.h"
#include "shared/Ranks.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/time/Countdown.h"
#include "shell/SceneManager.h"
#include "shell/home/HomeScreen.h"
#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "time/Spans.h"

namespace {

/// Returns whether the player has no league group this week, and isn't waiting for one.
bool isMissing(const LeagueCard& card) {
    return card.state == LeagueCard::State::Waiting && !leagues().isJoining();
}

/// Opens the page of the league race. If there is no race, shows a popup with the reason and, if known, the
/// time until the next race.
void openLeague() {
    using enum LeagueCard::State;
    auto card = leagues().card();
    auto& popups = *find<PopupManager>();
    if (isMissing(card)) {
        leagues().begin();
        popups.ShowMailUsPopup();
    } else if (card.state != Off && card.state != Results && card.state != Maintenance) {
        sceneManager().GoToLeagueAndLeaderBoardScene();
    } else if (!card.until) {
        popups.ShowOneBtnPopupWithDialog("league", leagueMessage(card.state), "ok");
    } else {
        auto left = timeLeftText(card.until - serverNow(), TimeForms::League);
        popups.ShowOneBtnPopups3("league", leagueMessage(card.state), "gold_starting_in", "ok", {},
                                 {{"X", left}});
    }
}

/// The league's icon on the home screen. It shows the player's tier, their rank and the time left, or why
/// there is no race.
struct HomeLeague : Object {
    explicit HomeLeague(HomeScreen& home) : icon(home.addIcon("leagueBtn", "icons/cup.png", "league")) {
        icon.onClick = [] { openLeague(); };
        leagues().onChange.connect(this, [this] { refresh(); });
        refresh();
    }

private:
    void frame() override {
        if (second.hasMoved()) refresh();
    }
    void refresh() {
        auto card = leagues().card();
        auto [tier, rank, passed] = leagues().standing();
        icon.picture = tier ? leaguePicture(tier) : "icons/cup.png";
        icon.tag.term(leagueTerm(tier));
        icon.tag.show(tier);
        std::string why = isMissing(card) ? "league_no_data" : leagueNote(card.state);
        if (tier)
            icon.note =
                (rank > 0 ? "#" + std::to_string(rank) + "  " : "") + leftText(card.until - serverNow());
        else
            icon.note.term(why);
        icon.note.show(tier || !why.empty());
        icon.interactable =
            card.state != LeagueCard::State::Trouble; // the problem ends without the player's help
    }
    static std::string leftText(int64_t left) {
        auto days = left / Span::Day;
        if (days < 1) return timeLeftText(left, TimeForms::LeagueCard);
        return ::app().the<Texts>().translate(daysTerm(days), {{"X", std::to_string(days)}}).value_or("");
    }

    HomeEntry& icon;
    SecondHand second;
};

void addBoards(HomeScreen& home) {
    auto& icon = home.addIcon("leaderboardBtn", "signs/ranking.png", "league_boards");
    icon.show(Prefs::IsLeaderBoardActive);
    icon.onClick = [] {
        leagues().LeagueType = LeagueEnum::LEADERBOARD;
        sceneManager().GoToLeagueAndLeaderBoardScene();
    };
}

/// Queues popups about the league when the player opens the home screen: last week's result, and a better
/// rank.
struct LeagueNews : Object {
    LeagueNews() {
        leagues().onResult.connect(this, [this] { tellResult(); });
        leagues().rank_Event.connect(this, [this] { tellClimb(); });
        tellResult();
        leagues().begin();
    }

private:
    /// Queues the popup with last week's result. It opens once in each visit to the home screen, until the
    /// player has collected the gems.
    void tellResult() {
        auto& last = leagues().result();
        if (!last || std::exchange(toldWeek, last->week) == last->week) return;
        auto show = [](Object& scene) -> PopupAnimation* {
            auto& result = leagues().result();
            return result ? &scene.make<LeagueClaimPopup>(*result) : nullptr;
        };
        homePopupQueue().AddPopupinQueue({HomePopupType::LeagueClaimPopup, show}, true);
    }
    void tellClimb() {
        auto* place = leagues().place();
        if (!leagues().climbedFrom() || !place) return;
        auto take = [tier = place->tier,
                     rank = leagues().standing().rank](std::optional<LeaderboardResponse> group) {
            if (!group) return;
            auto show = [=, all = rankedIn(*group, tier)](Object& scene) -> PopupAnimation* {
                int from = leagues().climbedFrom();
                // Skips an outdated popup: the player's rank may have changed while the popup waited in the
                // queue.
                if (!from || leagues().standing().rank != rank) return nullptr;
                leagues().seeClimb();
                return &scene.make<LeagueRankUpPopup>(tier, from, all);
            };
            homePopupQueue().AddPopupinQueue({HomePopupType::LeagueRankUpPopup, show}, true);
        };
        leagues().GetLeagueLeaderboard(false, {this, take});
    }
    int toldWeek = 0;
};

} // namespace

void installLeagues(App& app) {
    auto& leagues = app.make<LeagueManager>();
    auto& boards = app.make<LeaderBoardManager>();
    app.scenes().add(SceneManager::LeagueAndLeaderBoardSceneName,
                     [](Object& scene) { scene.make<LeagueAndLeaderCanvas>(); });
    steps<Forgetting>().add(Forgetting::Leagues, [&] {
        leagues.forget();
        boards.forget();
    });
    afterSignIn().add(AfterSignIn::LeaderBoards, [&](auto&) {
        boards.forget();
        boards.Update_FOF_Ids_OnServer();
    });
    afterSignIn().add(AfterSignIn::League, [&](auto&) { leagues.followAccount(); });
    homeBuild().add(HomeBuild::Leaderboard, [](HomeScreen& home) {
        home.visit().make<HomeLeague>(home);
        addBoards(home);
    });
    homeStart().add(HomeStart::League, [&](HomeScreen& home) {
        home.visit().make<LeagueNews>();
        auto* live = home.way(HomeWay::Live);
        if (std::exchange(leagues.isMatchWanted, false) && live) live->onClick();
        boards.Update_FOF_Ids_OnServer();
    });
}
