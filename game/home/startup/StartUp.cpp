#include "home/startup/StartUp.h"

#include "backend/cloud/AskServer.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/LaunchRows.h"
#include "backend/hub/Linking.h"
#include "backend/hub/MatchRecord.h"
#include "backend/links/DeepLinks.h"
#include "shared/Constants.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/DailyRewards.h"
#include "shared/services/Sound.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "store/assets/AssetsManager.h"

using StartRoutes::Match;
using StartRoutes::NextStep;

namespace {

constexpr WaitOptions ServerTimeout{Constants::LOGIN_TIMEOUT_DURATION}, AdsTimeout{8};

} // namespace

// --- Signing in

/// Signs the player in again. If that isn't possible, opens the login scene.
void StartUp::started() {
    userPrefs().TabNumber = TabNumber::Home;
    hub().init();
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Start-Up Scene");
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();

    signInStep = hub().signInState().nextStep();
    if (signInStep == SignInState::NextStep::Login) {
        // Don't resume the sign-in on the first start: the login scene creates a guest account then.
        // `FirstInstall` is 1 until the player has confirmed a language there.
        if (Prefs::FirstInstall < 1) accountSession().resumeSignIn();
        return goTo(NextStep::LoginScene);
    }
    // During the sign-in, the player may be asked whether to switch to another account.
    linking().onSwitchQuestion.connect(
        this, [this](auto question) { handleAccountQuestion(question == Linking::SwitchQuestion::Asked); });
    awaitSignIn(); // sets `onSignIn`, and starts the time limit of the sign-in
    auto onFirstAttempt = [this] {
        constexpr bool IsAnswered = true;
        onSignIn(IsAnswered);
    };
    accountSession().resumeSignIn({this, onFirstAttempt});
}

void StartUp::awaitSignIn() {
    onSignIn = askServer<bool>(this, ServerTimeout, [this](bool isAnswered) {
        goTo(StartRoutes::stepAfterSignIn(signInStep, isAnswered, hub().isUserLoggedIn()));
    });
}

// While the player is asked which account to use, the sign-in has no time limit.
void StartUp::handleAccountQuestion(bool isOpen) {
    if (isOpen && onSignIn.isWanted()) { // the start-up still waits for the sign-in
        isChoosingAccount = true;
        onSignIn.owner()->destroy(); // ends the time limit
    } else if (!isOpen && isChoosingAccount) {
        isChoosingAccount = false;
        awaitSignIn();
    }
}

// --- Looking for a running match

/// Requests the state of the daily bonus and the player's match status at the same time. Continues when both
/// answers have arrived.
void StartUp::getPsNodeData() {
    if (auto* rewards = find<DailyRewards>())
        rewards->isDailyBonusAvailable(askServer<bool>(this, ServerTimeout, [this](bool isFetched) {
            isDailyBonusDataFetchSuccess = isFetched;
            if (dataSnapshotValue) HandlePsNodeResponse();
        }));
    else
        isDailyBonusDataFetchSuccess = false;
    auto onStatus = [this](Snapshot status) {
        dataSnapshotValue = std::move(status);
        if (isDailyBonusDataFetchSuccess.has_value()) HandlePsNodeResponse();
    };
    // `askServer` gives up as soon as the game is offline, `ask` only after the time limit. If the game was
    // closed during a match, the player expects to return to it, so the start waits for a slow connection.
    bool wasInMatch = !localStorage().getPsNodeData().empty();
    ::getPsNodeData(wasInMatch ? ask<Snapshot>(this, ServerTimeout, onStatus)
                               : askServer<Snapshot>(this, ServerTimeout, onStatus));
}

/// Called when the match status (`dataSnapshotValue`) and the daily bonus are loaded.
void StartUp::HandlePsNodeResponse() {
    bool isDailyBonusLoaded = *isDailyBonusDataFetchSuccess;
    accountSession().resume(isDailyBonusLoaded); // starts features that need an account
    if (adBreaks().SessionStartTime == 0) adBreaks().SessionStartTime = app().utc();

    auto status = dataSnapshotValue->as<PlayerStatus>();
    switch (StartRoutes::matchStateOf(status)) {
    case Match::Running:
        return InitAds([this, status] { rejoin(*status); });
    case Match::Ended:
        localStorage().setPsNodeData(dataSnapshotValue->json());
        return InitAds([this] { goTo(NextStep::Finish); }); // opens the home screen, which shows the result
    case Match::Stale:
        deletePsNode({}, status->matchId); // the id is empty or a placeholder
        [[fallthrough]];
    case Match::None:
        return NogameIdFound(); // opens the next scene for a player who isn't in a match
    }
}

void StartUp::rejoin(const PlayerStatus& match) {
    auto enter = [this, match] {
        ReConnectToOldGame(match);
        if (!sceneManager().isLeaving()) goTo(NextStep::Home);
    };
    assetsManager().GetAssetStoreData(askServer<>(this, ServerTimeout, enter));
}

/// Continues the start of the app if the player isn't in a match.
void StartUp::NogameIdFound() {
    InitAds([this] {
        bool isOpenedByLink = deepLinks().hasPendingLink();
        bool isTutorialDue = !isOpenedByLink && (tutorials().Tutorial() || tutorials().Tutorial2());
        goTo(StartRoutes::stepWithoutMatch(isOpenedByLink, isTutorialDue, hub().isUserGuestLoggedIn()));
    });
}

// --- Leaving the start-up scene

void StartUp::InitAds(std::function<void()> done) {
    auto* ads = find<Ads>();
    if (!ads) return done();
    ads->LoadAds(askServer<>(this, AdsTimeout, done));
}

/// Reads the match status, or leaves this scene.
void StartUp::goTo(NextStep step) {
    if (step == NextStep::ReadMatchStatus) return getPsNodeData();
    constexpr bool IsDailyBonusLoaded = false;
    accountSession().resume(IsDailyBonusLoaded); // does nothing if it has run before
    if (step == NextStep::LoginScene) return void(sceneManager().GoToLoginScene());
    if (step == NextStep::Home) return void(sceneManager().GoToMainMenu());
    // The remaining step, `Finish`, also reports the launch to the developers' log, but only once.
    if (!launchRows().IsGameLaunchBigQueryDataSend) launchRows().SendGameLaunchBigQueryData();
    sceneManager().GoToMainMenu();
}
