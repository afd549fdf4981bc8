#include "backend/login/LoginPopup.h"

#include "backend/hub/SocialGems.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

/// Offers gems for signing in with the social network. `hiddenPanel` is hidden while the popup is open.
LoginPopup::LoginPopup(Reply<Answer> done, Node* hiddenPanel)
    : PopupAnimation("LoginPopup"), done(std::move(done)), hiddenPanel(hiddenPanel) {
    if (hiddenPanel) hiddenPanel->hide();
    // 1 means a pair of friends that was searching for opponents. The pair can't continue this search, so the
    // main button leads to the home screen.
    if (chosenMatch().PrivateRoomType == 1) btnTxt.term("HOME");
    Get_Gem.term("GET_FB_BONUS", {{"X", Formatter::AbbreviateNumber(Prefs::FB_Login_Gem)}});
    auto* network = find<SocialNetwork>();
    FbButton.interactable = network && network->isAvailable();
    FbButton.onClick = [this] {
        if (auto* network = find<SocialNetwork>())
            network->loginWithFacebook({this, [this](bool isSignedIn) {
                                            if (isSignedIn) closeWith(Answer::SignedIn);
                                        }});
    };
    mainBtn.onClick = [this] { closeWith(Answer::MainButton); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

bool LoginPopup::canOfferLogin() {
    auto* network = find<SocialNetwork>();
    return network && network->isAvailable() && !network->isUserFbLoggedIn();
}

void LoginPopup::goHomeForGems() {
    socialGems().canShowWelcomePoupup = true;
    userPrefs().TabNumber = TabNumber::Home;
    sceneManager().GoToMainMenu();
}

void LoginPopup::closeWith(Answer newAnswer) {
    answer = newAnswer;
    HideAnim();
}

void LoginPopup::destroyed() {
    PopupAnimation::destroyed();
    if (hiddenPanel) hiddenPanel->show();
    done(answer);
}
