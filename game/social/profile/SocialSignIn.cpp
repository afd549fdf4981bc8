#include "social/profile/SocialSignIn.h"

#include "backend/hub/SocialGems.h"
#include "backend/hub/UserRecords.h"
#include "backend/login/SignInFlow.h"
#include "shared/session/PlayerIdentity.h"
#include "shell/SceneManager.h"

namespace {

/// The network gives name and picture. Where a player comes from he has said himself.
void keepCountry(const std::string& country) {
    if (country != "OT" && PlayerIdentity::PlayerCountry() == "OT")
        updateUserInfo(PlayerIdentity::MyName(), PlayerIdentity::PlayerAvatarId(), country, {});
}

} // namespace

void signInFromProfile(Object& scene) {
    SignInFlow::withSocialNetwork(&scene, [country = PlayerIdentity::PlayerCountry()](auto outcome) {
        using enum SignInFlow::Outcome;
        if (outcome == SignedIn) {
            keepCountry(country);
            socialGems().canShowWelcomePoupup = true;
        }
        if (outcome == SignedIn || outcome == Failed) sceneManager().GoToMainMenu();
    });
}
