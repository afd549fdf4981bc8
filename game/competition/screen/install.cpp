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

constexpr bool ShowIfQueueEmpty = true;

/// Returns whether the player has no league group this week, and isn't waiting for one.
bool hasNoGroup(const LeagueCard& card) {
    return card.state == LeagueCard::State::NoGroup && !leagues().isJoining();
}

/// Opens the page of the league race. If there is no race, shows a popup with the reason and, if known, the
/// time until the next race.
void openLeague() {
    using enum LeagueCard::State;
    auto card = leagues().card();
    auto& popups = *find<PopupManager>();
    if (hasNoGroup(card)) { // tries again, and lets the player report the problem
        leagues().enterRace();
        popups.ShowMailUsPopup();
    } else if (card.state != Off && card.state != Results && card.state != Maintenance) {
        // The page shows the race, or an error with a button that can help.
        sceneManager().GoToLeagueAndLeaderBoardScene();
    } else if (!card.stateEndsAt) {
        popups.ShowOneBtnPopupWithDialog("league", leagueMessage(card.state), "ok");
    } else {
        auto timeLeft = timeLeftText(card.stateEndsAt - serverNow(), TimeForms::League);
        popups.ShowOneBtnPopups3("league", leagueMessage(card.state), "gold_starting_in", "ok", {},
                                 {{"X", timeLeft}});
    }
}

/// The league's icon on the home screen. It shows the player's tier, their rank and the time left, or why
/// there is no race.
struct LeagueIcon : Object {
    explicit LeagueIcon(HomeScreen& home) : icon(home.addIcon("leagueBtn", "icons/cup.png", "league")) {
        icon.onClick = [] { openLeague(); };
        leagues().onChange.connect(this, [this] { refresh(); });
        refresh();
    }

private:
    void frame() override {
        if (secondHand.updateSecond()) refresh();
    }
    void refresh() {
        auto card = leagues().card();
        auto [tier, rank, passed] = leagues().standing();
        icon.picture = tier ? leaguePicture(tier) : "icons/cup.png";
        icon.tag.term(leagueTerm(tier));
        icon.tag.show(tier);
        std::string reason = hasNoGroup(card) ? "league_no_data" : leagueNote(card.state);
        std::string rankText = rank > 0 ? "#" + std::to_string(rank) + "  " : "";
        if (tier)
            icon.note = rankText + shortTimeLeft(card.stateEndsAt - serverNow());
        else
            icon.note.term(reason);
        icon.note.show(tier || !reason.empty());
        // If the league is unavailable, the player can't do anything about it.
        icon.interactable = card.state != LeagueCard::State::Unavailable;
    }
    static std::string shortTimeLeft(int64_t milliseconds) {
        auto days = milliseconds / Span::Day;
        if (days < 1) return timeLeftText(milliseconds, TimeForms::LeagueCard);
        return ::app()
            .singleton<Texts>()
            .translate(daysTerm(days), {{"X", std::to_string(days)}})
            .value_or("");
    }

    HomeEntry& icon;
    SecondHand secondHand;
};

void addLeaderboardIcon(HomeScreen& home) {
    auto& icon = home.addIcon("leaderboardBtn", "signs/ranking.png", "league_boards");
    icon.show(Prefs::IsLeaderBoardActive);
    icon.onClick = [] {
        leagues().LeagueType = LeagueEnum::LEADERBOARD;
        sceneManager().GoToLeagueAndLeaderBoardScene();
    };
}

/// Queues popups about the league when the player opens the home screen: last week's result, and a better
/// rank.
struct LeaguePopups : Object {
    LeaguePopups() {
        leagues().onResult.connect(this, [this] { queueResultPopup(); });
        leagues().rank_Event.connect(this, [this] { queueClimbPopup(); });
        queueResultPopup();
        leagues().enterRace();
    }

private:
    /// Queues the popup with last week's result. It opens once in each visit to the home screen, until the
    /// player has collected the gems.
    void queueResultPopup() {
        auto& last = leagues().result();
        if (!last || queuedWeek == last->week) return;
        queuedWeek = last->week;
        auto createPopup = [](Object& scene) -> PopupAnimation* {
            auto& result = leagues().result();
            return result ? &scene.make<LeagueClaimPopup>(*result) : nullptr;
        };
        homePopupQueue().AddPopupinQueue({HomePopupType::LeagueClaimPopup, createPopup}, ShowIfQueueEmpty);
    }
    /// Queues a popup if the player's rank is better than in the last such popup.
    void queueClimbPopup() {
        auto* race = leagues().currentRace();
        bool hasClimbed = leagues().rankBeforeClimb() > 0;
        if (!hasClimbed || !race) return;
        auto onReply = [tier = race->tier,
                        rank = leagues().standing().rank](std::optional<LeaderboardResponse> group) {
            if (!group) return;
            auto createPopup = [=, ranking = rankingOf(*group, tier)](Object& scene) -> PopupAnimation* {
                int oldRank = leagues().rankBeforeClimb();
                // Skips an outdated popup: the player's rank may have changed while the popup waited in the
                // queue.
                if (!oldRank || leagues().standing().rank != rank) return nullptr;
                leagues().markClimbSeen();
                return &scene.make<LeagueRankUpPopup>(tier, oldRank, ranking);
            };
            homePopupQueue().AddPopupinQueue({HomePopupType::LeagueRankUpPopup, createPopup},
                                             ShowIfQueueEmpty);
        };
        constexpr bool IsLastWeek = false;
        leagues().GetLeagueLeaderboard(IsLastWeek, {this, onReply});
    }
    int queuedWeek = 0;
};

} // namespace

/// Adds leagues and leaderboards to the app.
void installLeagues(App& app) {
    auto& leagues = app.make<LeagueManager>();
    auto& boards = app.make<LeaderBoardManager>();
    app.scenes().add(SceneManager::LeagueAndLeaderBoardSceneName,
                     [](Object& scene) { scene.make<LeagueAndLeaderCanvas>(); });
    steps<DataDeletion>().add(DataDeletion::Leagues, [&] {
        leagues.clearData();
        boards.clearData();
    });
    afterSignIn().add(AfterSignIn::LeaderBoards, [&](auto&) {
        boards.clearData();
        boards.Update_FOF_Ids_OnServer();
    });
    afterSignIn().add(AfterSignIn::League, [&](auto&) { leagues.handleAccountChange(); });
    homeBuild().add(HomeBuild::Leaderboard, [](HomeScreen& home) {
        home.lifetimeOwner().make<LeagueIcon>(home);
        addLeaderboardIcon(home);
    });
    homeStart().add(HomeStart::League, [&](HomeScreen& home) {
        home.lifetimeOwner().make<LeaguePopups>();
        auto* matchButton = home.modeEntry(HomeMode::Live);
        // The league's page may have sent the player here to start a match (`playOnline`).
        bool isMatchWanted = leagues.isMatchWanted;
        leagues.isMatchWanted = false;
        if (isMatchWanted && matchButton) matchButton->onClick();
        boards.Update_FOF_Ids_OnServer();
    });
}
