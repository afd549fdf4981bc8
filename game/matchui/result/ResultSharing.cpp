#include "matchui/result/ResultSharing.h"

#include "matchui/result/WelcomePopup.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/services/Backend.h"
#include "shared/services/SocialNetwork.h"
#include "shell/waiting/Ask.h"

ResultSharing::ResultSharing(Node& result) : Group(result, "sharing") {
    FacebookBtn.onClick = [this] { FbLogin(); };
    FbShareBtn.onClick = [this] { FbShare(); };
    ShareBtn.onClick = [this] { GenericShare(); };
    InviteBtn.hide();
    CheckFbLogIn();
}

void ResultSharing::offerShare(std::string term, Text::Parameters parameters) {
    message = std::move(term);
    this->parameters = std::move(parameters);
    this->parameters.emplace_back("X_Link", Constants::dynamicLinkUrl);
    CheckFbLogIn();
}

void ResultSharing::invite(std::string term, Text::Parameters parameters) {
    parameters.emplace_back("X_Link", Constants::GameLinkAndroid);
    InviteBtn.onClick = [this, term = std::move(term), parameters = std::move(parameters)] {
        auto text = app().singleton<Texts>().translate(term, parameters);
        CommonUtill::ShareTextInAnroid(true, text.value_or(""), CommonUtill::HashTagText);
    };
    InviteBtn.show();
}

/// Shows the buttons that the player can use now: to sign in to the social network, or to share the result.
void ResultSharing::CheckFbLogIn() {
    auto* network = find<SocialNetwork>();
    bool isSignedIn = network && network->isUserFbLoggedIn();
    bool canSignIn = network && network->isAvailable() && !isSignedIn;
    bool canShare = !message.empty();
    FacebookBtn.show(canShare && canSignIn);
    FbShareBtn.show(canShare && isSignedIn);
    // `replacesReplay` is true if the button "Replay" already shares the result.
    ShareBtn.show(canShare && !canSignIn && !replacesReplay);
}

// --- Signing in

void ResultSharing::FbLogin() {
    if (auto* network = find<SocialNetwork>())
        network->loginWithFacebook({this, [this](bool isSignedIn) {
                                        CheckFbLogIn();
                                        if (isSignedIn) showWelcomePopup();
                                    }});
}

/// Opens a popup with the gift for the first sign-in to the social network.
void ResultSharing::showWelcomePopup() {
    auto* gift = find<SignInGift>();
    if (!gift || isWelcomed) return;
    isWelcomed = true;
    gift->canShowWelcomePoupup = true; // the home screen opens the popup if the server doesn't answer now
    auto openWelcome = [this] {
        auto* scene = parent()->parent(); // the parent of the result screen
        scene->make<WelcomePopup>();
    };
    auto onTimeout = [] {}; // the popup doesn't open here
    // Asks the server whether the player has already received the gift. The popup needs the answer.
    gift->Add_FB_Gem_Listner(
        ask<>(this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, openWelcome, onTimeout));
}

// --- Sharing

void ResultSharing::FbShare() {
    if (auto* network = find<SocialNetwork>())
        network->Invite_Friend(CommonUtill::HashTagText, Constants::dynamicLinkUrl);
}

void ResultSharing::GenericShare() {
    if (!ShareBtn.interactable) return;
    ShareBtn.interactable = false;
    auto text = app().singleton<Texts>().translate(message, parameters);
    nativeShare.ShareScreenshotInAnroid("Checkout Carrom Zelvar!", text.value_or(""),
                                        [this] { ShareBtn.interactable = true; });
}
