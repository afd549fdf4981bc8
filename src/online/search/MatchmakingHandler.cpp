/*
 * Takes the player from the search for an opponent to the board of an online match. started()
 * searches or rejoins, and its completion makes the link, whose signals decide what follows: a
 * joined opponent builds the match and runs Drop(), a missing one brings the question whether to
 * leave. Drop() removes the waiting screen and reports that matchmaking is done.
 */
#include "online/search/MatchmakingHandler.h"

#include "backend/hub/FirebaseHelper.h"
#include "match/MatchScene.h"
#include "matchui/hud/GameUI_Local.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/waiting/Ask.h"

namespace {

// Until the board is ready to fall, until it lands, and until all is at its place.
constexpr double ReadySeconds = 0.1, FallSeconds = 0.5, SettleSeconds = 0.25;

void makeHud(Object& scene, GameManager& match) { scene.make<GameUI_Local>(match); }

} // namespace

void MatchmakingHandler::started() {
    userPrefs().IsGameRunning = true;
    auto saved = readRecordText<PlayerStatus>(localStorage().getPsNodeData());
    // A saved record means a match to return to. It is taken into the local storage before
    // rejoin() gets it.
    if (saved) localStorage().takeMatch(*saved);
    screen = &parent()->make<PreGameUI>();
    matchMaking = &make<MatchMaking>(*screen);
    matchMaking->OnMatchmakingComplete = [this] { OnMatchmakingComplete(); };
    saved ? matchMaking->rejoin(*saved) : matchMaking->StartMatchmaking();
}

void MatchmakingHandler::destroyed() { userPrefs().IsGameRunning = false; }

void MatchmakingHandler::OnMatchmakingComplete() {
    link = &parent()->make<RealTimeMultiplayer>();
    link->onOpponnetJoined = [this] { OnOpponnetJoined(); };
    link->onOpponentMissing.connect(this, [this](bool isMissing) { opponentMissing(isMissing); });
    later("Activate_LoadingBar", 0.5, [this] {
        // The player may have left this screen behind within the half second.
        if (screen) screen->loadingBar = true;
    });
}

void MatchmakingHandler::OnOpponnetJoined() {
    // Keeps a repeated signal from building a second match: during the drop the routine is
    // running, and after it the screen is gone.
    if (!screen || isRunning("Drop")) return;
    if (question) question->destroy();
    auto& match = parent()->make<MatchScene>().match;
    // The HUD is made before the link starts to play on the match, so that it is there from the
    // first event.
    makeHud(*parent(), match);
    link->playOn(match);
    run("Drop", Drop());
}

// The board lands 0.6 s after the start, and the screen goes at 0.85 s.
Routine MatchmakingHandler::Drop() {
    // What takes long to be drawn for the first time is there before anything moves.
    co_await seconds(ReadySeconds);
    screen->beat = PreGameUI::Drop;
    if (auto* sound = find<Sound>()) sound->PlayGameMusic();
    playClip(Clip::Swoosh);
    co_await seconds(FallSeconds);
    playClip(Clip::Thump);
    co_await seconds(SettleSeconds);
    screen->destroy();
    OnMatchmakingDone();
}

// --- An opponent who doesn't come

void MatchmakingHandler::opponentMissing(bool isMissing) {
    if (!isMissing && question) question->destroy();
    // However often the signal comes, no second question opens over the first.
    if (isMissing && !question) askToLeave();
}

void MatchmakingHandler::askToLeave() {
    question = &parent()->make<ExitPopup>();
    question->setText2("Opponent_hasn_t_joined_Do_you_want_to_quit_Your_coins_haven_t_been_deducted_as_yet");
    question->ShowPopup({this, [this](int answer) {
                             if (answer) return leave();
                             // Staying takes both calls: the link waits anew, and the screen shows
                             // it.
                             link->waitForOpponent();
                             screen->WaitingForOpponent();
                         }});
}

void MatchmakingHandler::leave() {
    using Leaving = RealTimeMultiplayer::Leaving;
    link->LeaveBeforeStart(ask<Leaving>(this, {.seconds = 3, .overlay = true}, [this](Leaving how) {
        // The match begins after all, so the player stays and nothing is undone. With any other
        // answer the link is told first, while the scene that holds it is still there.
        if (how == Leaving::Starts) return;
        link->UserLeftGame();
        hub().Current_Presence(1);
        userPrefs().TabNumber = TabNumber::Home;
        sceneManager().GoToMainMenu();
    }));
}
