#include "home/startup/StartUp.h"

#include "backend/cloud/AskServer.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/LaunchRows.h"
#include "backend/hub/Linking.h"
#include "backend/hub/MatchRecord.h"
#include "backend/links/DeepLinks.h"
#include "backend/push/PushMessages.h"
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
using StartRoutes::Way;

namespace {

constexpr WaitOptions ForServer{Constants::LOGIN_TIMEOUT_DURATION}, ForAds{8};

} // namespace

// --- Signing in

void StartUp::started() {
    userPrefs().TabNumber = TabNumber::Home;
    hub().init();
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Start-Up Scene");
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();

    route = hub().signInState().route();
    if (route == SignInState::Route::Login) {
        // Don't resume the sign-in on the first start: the login scene creates a guest account then.
        if (Prefs::FirstInstall < 1) accountSession().resumeSignIn();
        return go(Way::LoginScene);
    }
    linking().onQuestion.connect(
        this, [this](auto question) { followQuestion(question == Linking::Question::Asked); });
    awaitSignIn();
    accountSession().resumeSignIn({this, [this] { signIn(true); }});
}

void StartUp::awaitSignIn() {
    signIn = askServer<bool>(this, ForServer, [this](bool isAnswered) {
        go(StartRoutes::afterSignIn(route, isAnswered, hub().isUserLoggedIn()));
    });
}

// While the player is asked which account to use, the sign-in has no time limit.
void StartUp::followQuestion(bool isOpen) {
    if (isOpen && signIn.isWanted()) {
        isAsked = true;
        signIn.owner()->destroy();
    } else if (!isOpen && std::exchange(isAsked, false)) {
        awaitSignIn();
    }
}

// --- Looking for a running match

void StartUp::getPsNodeData() {
    if (auto* rewards = find<DailyRewards>())
        rewards->isDailyBonusAvailable(askServer<bool>(this, ForServer, [this](bool isFetched) {
            isDailyBonusDataFetchSuccess = isFetched;
            if (dataSnapshotValue) HandlePsNodeResponse();
        }));
    else
        isDailyBonusDataFetchSuccess = false;
    steps<StartRequest>().run();
    ::getPsNodeData(askServer<Snapshot>(this, ForServer, [this](Snapshot status) {
        dataSnapshotValue = std::move(status);
        if (isDailyBonusDataFetchSuccess.has_value()) HandlePsNodeResponse();
    }));
}

void StartUp::HandlePsNodeResponse() {
    accountSession().resume(*isDailyBonusDataFetchSuccess);
    if (adBreaks().SessionStartTime == 0) adBreaks().SessionStartTime = app().utc();

    auto status = dataSnapshotValue->as<PlayerStatus>();
    switch (StartRoutes::matchOf(status)) {
    case Match::Running:
        return InitAds([this, status] { rejoin(*status); });
    case Match::Ended:
        // Stores the match's result on the device, because the next line deletes it on the server.
        localStorage().setPsNodeData(dataSnapshotValue->json());
        return deletePsNode(askServer<>(this, ForServer, [this] { InitAds([this] { go(Way::Finish); }); }),
                            status->matchId);
    case Match::Stale:
        deletePsNode({}, status->matchId);
        [[fallthrough]];
    case Match::None:
        return NogameIdFound();
    }
}

void StartUp::rejoin(const PlayerStatus& match) {
    auto enter = [this, match] {
        ReConnectToOldGame(match);
        if (!sceneManager().isLeaving()) go(Way::Home);
    };
    assetsManager().GetAssetStoreData(askServer<>(this, ForServer, enter));
}

void StartUp::NogameIdFound() {
    InitAds([this] {
        auto& message = pushMessages().fcmData;
        bool isCalled = (message && message->opened) || deepLinks().isWaiting();
        bool isTutorialDue = !isCalled && (tutorials().Tutorial() || tutorials().Tutorial2());
        go(StartRoutes::withoutMatch(isCalled, isTutorialDue, hub().isUserGuestLoggedIn()));
    });
}

// --- Leaving the start-up scene

void StartUp::InitAds(std::function<void()> then) {
    auto* ads = find<Ads>();
    ads ? ads->LoadAds(askServer<>(this, ForAds, then)) : then();
}

void StartUp::go(Way way) {
    if (way == Way::StatusRead) return getPsNodeData();
    accountSession().resume(false);
    if (way == Way::LoginScene) return void(sceneManager().GoToLoginScene());
    if (way == Way::Home) return void(sceneManager().GoToMainMenu());
    if (!launchRows().IsGameLaunchBigQueryDataSend) launchRows().SendGameLaunchBigQueryData();
    sceneManager().GoToMainMenu();
}
