#include "home/screen/MainMenuUI.h"

#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/SignInState.h"
#include "backend/login/SignInFlow.h"
#include "home/screen/HomeAB.h"
#include "home/screen/MatchStatus.h"
#include "shared/Constants.h"
#include "shared/Ranks.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "shell/waiting/Ask.h"

namespace {

SignInFlow::Callback welcomeAfterSignIn(MainMenuUI& home) {
    return [&home](SignInFlow::Outcome outcome) {
        if (outcome != SignInFlow::Outcome::SignedIn) return;
        home.topBar.UpdateProfileInfo();
        home.popups.showWelcomePopup();
    };
}

} // namespace

MainMenuUI::MainMenuUI() : Screen("MainMenuUI", Layer::Scene), playButtons(addPage<PlayButtons>(*this)) {
    provide<HomeScreen>(*this);
    homePopupQueue().RefreshQueueForNextTime(*this); // begins to count the popups of this visit
    if (adBreaks().SessionStartTime == 0) adBreaks().SessionStartTime = app().utc();
    Prefs::IsPrivateModeJoined = false; // may still be true if the app was closed in a private room

    constexpr int CoinPanel = 0, GemPanel = 1;
    topBar.CoinShopBtn.onClick = [this] { ShopBtn_OnClick(CoinPanel); };
    topBar.GemShopBtn.onClick = [this] { ShopBtn_OnClick(GemPanel); };
    auto updateShopButtons = [this] {
        for (auto* shopBtn : {&topBar.CoinShopBtn, &topBar.GemShopBtn})
            shopBtn->show(hasPage(TabNumber::Shop));
    };
    tabViewScroll.onPagesChanged.connect(this, updateShopButtons);
    updateShopButtons();

    homeBuild().run(*this); // adds the pages and icons of all features
    tabViewScroll.SetPage(userPrefs().TabNumber);
    // Disables everything except the button for the first match.
    if (tutorials().isNewPlayer() && Prefs::TutorialAB == "A") ApplyPatchcesForMainMenu();
}

/// Disables everything except the button for the new player's first match: the levels. In test group "B",
/// this is the button for the computer opponent, which has swapped its position with the levels.
void MainMenuUI::ApplyPatchcesForMainMenu() {
    auto* firstMatchEntry = modeEntry(HomeAB::positionOf(HomeMode::Levels));
    if (!firstMatchEntry) return;
    locked = true;
    topBar.interactable = false;
    tabViewScroll.lockAtHome();
    playButtons.enableOnly(*firstMatchEntry);
}

void MainMenuUI::started() {
    if (auto* sound = find<Sound>()) {
        sound->PlayHomeMusic();
        sound->PauseBgMusic(false);
    }
    homeStart().run(*this);
    find<MatchStatus>()->check();
}

/// Handles the device's back key. It closes a popup, returns to the home page, or offers to close the app.
bool MainMenuUI::back() {
    int page = tabViewScroll.CurrentPageNumber();
    bool hasClosedSomething = tabViewScroll.page(page)->back() || homePopupQueue().ClosePoupFromStack();
    if (hasClosedSomething) return true;
    // On the home page and the reward page, the back key offers to close the app.
    bool leadsHome = page != TabNumber::Reward && page != TabNumber::Home;
    if (leadsHome) {
        ShowPage(TabNumber::Home);
    } else {
        // If the player decides to stay in the app, the exit scene returns to `Prev_Scene`.
        sceneManager().Prev_Scene = SceneManager::GetCurrentSceneName();
        sceneManager().GoToExitScene();
    }
    return true;
}

// --- Functions for other features

HomeEntry& MainMenuUI::addMode(HomeMode mode, const char* name, std::string picture, std::string term) {
    return playButtons.addMode(mode, name, std::move(picture), std::move(term));
}

HomeEntry& MainMenuUI::addIcon(const char* name, std::string picture, std::string term) {
    return playButtons.icons.make<HomeEntry>(playButtons.icons, name, std::move(picture), std::move(term));
}

void MainMenuUI::ShowPage(int page) {
    if (page != tabViewScroll.CurrentPageNumber()) tabViewScroll.LerpToPage(page);
}

void MainMenuUI::ShopBtn_OnClick(int action) {
    if (!checkLogin()) return;
    Prefs::ShopType = action;
    tabViewScroll.LerpToPage(TabNumber::Shop);
}

void MainMenuUI::ShowGameTypePopup(const ChosenMatch& match, Reply<ChosenMatch> callback,
                                   std::optional<ChosenMatch> interrupted) {
    playButtons.ShowGameTypePopup(match, std::move(callback), std::move(interrupted));
}

bool MainMenuUI::checkAppVersion() {
    if (HomePopups::ShouldShowAppBlockDialog() != HomePopups::Update::Hard) return true;
    constexpr bool IsRequired = true;
    if (auto* manager = find<PopupManager>()) manager->ShowAppBlockDialog(IsRequired);
    return false;
}

// --- Signing in

bool MainMenuUI::checkLogin() {
    auto state = hub().signInState();
    if (state.isLoggedIn()) return true;
    if (state.hasSocialSession) {
        SignInFlow::withSocialSession(this, welcomeAfterSignIn(*this));
    } else if (state.user && !state.user->providers.empty()) {
        // Opens the login scene, because the player already has an account with a social or Apple login.
        // Playing as a guest would replace that account.
        sceneManager().GoToLoginScene();
    } else {
        // The function in `ask` runs after the sign-in, or when the time limit is reached.
        accountSession().playAsGuest(
            ask<>(this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, [this] {
                topBar.UpdateProfileInfo();
                showToast(hub().isUserLoggedIn() ? "You_are_loggedIn_Now_Play_multiplayer_GameUI_Level!"
                                                 : "check_your_internet_and_try_again");
            }));
    }
    return false;
}

void MainMenuUI::loginWithSocialNetwork() {
    if (hub().isUserFbLoggedIn()) // the network then only asks for a missing permission
        return SignInFlow::withSocialNetwork(this, [this](auto) { topBar.UpdateProfileInfo(); });
    SignInFlow::withSocialNetwork(this, welcomeAfterSignIn(*this));
}
