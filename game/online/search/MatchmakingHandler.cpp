#include "online/search/MatchmakingHandler.h"

#include "match/MatchScene.h"
#include "online/hud/GameMultiplayerUI.h"
#include "online/hud/MatchExit.h"
#include "online/roles.h"
#include "online/search/ScreenSleep.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"

namespace {

// Seconds of the phases of `Drop`: before, during and after the fall of the board.
constexpr double ReadySeconds = 0.1, FallSeconds = 0.5, SettleSeconds = 0.25;

/// Sets whether the phone's screen may turn off. It must stay on in a match, because a player who waits for
/// their turn touches nothing.
void letScreenSleep(bool on) {
    if (auto* screen = find<ScreenSleep>()) screen->allow(on);
}

} // namespace

/// Returns to a running match, opens the lobby of a private room, or searches for opponents.
void MatchmakingHandler::started() {
    letScreenSleep(false);
    auto savedMatch = localStorage().runningMatch();
    if (savedMatch) { // the player returns to a running match
        localStorage().setMatch(*savedMatch);
        isSearched = !savedMatch->isPrivateMatch;
        return openVersusScreen().rejoin(*savedMatch);
    }
    if (auto* lobby = find<RoomLobby>(); lobby && chosenMatch().PrivateRoom) return lobby->open(*this);
    isSearched = true;
    openVersusScreen().StartMatchmaking();
}

void MatchmakingHandler::searchAgain() {
    int secondsAway = screen->secondsAway;
    // If the local player hasn't joined, the match may have been cancelled because of them.
    if (link->hasJoined) showToast(RealTimeMultiplayer::missingPlayerTerm());
    link->UserLeftGame();
    link->destroy();
    matchExit->destroy();
    matchMaking->destroy(); // before `screen`, which it uses
    screen->destroy();
    if (searchPartner)
        startTeamUpMatchMaking(*searchPartner);
    else
        openVersusScreen().continueSearch(secondsAway);
}

MatchMaking& MatchmakingHandler::openVersusScreen() {
    userPrefs().IsGameRunning = true;
    screen = &parent()->make<PreGameUI>();
    matchMaking = &make<MatchMaking>(*screen);
    matchMaking->OnMatchmakingComplete = [this] { OnMatchmakingComplete(); };
    return *matchMaking;
}

void MatchmakingHandler::StartPrivateRoom(const PlayerStatus& match) {
    localStorage().setMatch(match);
    openVersusScreen().startFriendMatch(match);
}

void MatchmakingHandler::startTeamUpMatchMaking(const UserInPs& partner) {
    isSearched = true;
    searchPartner = partner;
    openVersusScreen().startTeamUpMatchMaking(*searchPartner);
}

void MatchmakingHandler::destroyed() {
    letScreenSleep(true);
    userPrefs().IsGameRunning = false;
}

/// Joins the match that was found.
void MatchmakingHandler::OnMatchmakingComplete() {
    link = &parent()->make<RealTimeMultiplayer>(); // joins by itself
    link->onOpponnetJoined = [this] { OnOpponnetJoined(); };
    // Called if the server cancels the match because a player hasn't joined in time.
    if (isSearched) link->searchAgain = [this] { searchAgain(); };
    matchExit = &parent()->make<MatchExit>();
    // Before that, a popup asks the local player whether to leave or to wait longer.
    matchExit->onWait.connect(this, [this] {
        if (screen) screen->WaitingForOpponent();
    });
    screen->BackBtn.onClick = [matchExit = matchExit] { matchExit->clickOnLeave(); };
    screen->enableBackButton();
}

/// Creates the board and its HUD when all players have joined, and then lets the board fall onto the table.
void MatchmakingHandler::OnOpponnetJoined() {
    if (!screen || isRunning("Drop")) return; // the board already exists
    screen->modal = true;                     // the player must not touch the board behind this screen yet
    auto& match = parent()->make<MatchScene>().match;
    parent()->make<GameMultiplayerUI>(match);
    link->setBoard(match);
    run("Drop", Drop());
}

/// Plays the tune of the match's city first, and then the usual music.
void MatchmakingHandler::playMusic() {
    constexpr double TuneSeconds = 8.5;
    constexpr float TuneVolume = 0.4f;
    auto* sound = find<Sound>();
    if (!sound) return;
    int city = screen->city;
    bool isInCity = city >= 0;
    if (!isInCity) return sound->PlayGameMusic();
    sound->PlayBetCityMusic(city, TuneVolume);
    later("PlayGameMusic", TuneSeconds, [] {
        if (auto* sound = find<Sound>()) sound->PlayGameMusic();
    });
}

Routine MatchmakingHandler::Drop() {
    // Waits until the board and the HUD have been drawn once. The first drawing is slow, and would disturb
    // the animation.
    co_await seconds(ReadySeconds);
    screen->beat = PreGameUI::Drop; // the board falls onto the table
    playMusic();
    playClip(Clip::Swoosh);
    co_await seconds(FallSeconds);
    playClip(Clip::Thump);
    co_await seconds(SettleSeconds);
    screen->destroy();
    OnMatchmakingDone();
}
