#include "social/profile/SocialSignIn.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/SocialGems.h"
#include "backend/hub/UserRecords.h"
#include "backend/login/SignInFlow.h"
#include "backend/social/FacebookHandler.h"
#include "platform/Characters.h"
#include "shared/services/Answers.h"
#include "shared/session/PlayerIdentity.h"
#include "shell/SceneManager.h"
#include "social/profile/ProfileEditor.h"

namespace {

/// Stores `country` in the player's profile, unless the country is unknown ("OT"). Also stores the full first
/// name if the profile has only its first 9 characters.
void saveProfile(const std::string& country) {
    auto user = PlayerIdentity::UserData().value_or(AuthUser());
    if (user.name == facebook().FbName)
        user.name = firstCharacters(facebook().firstName, ProfileEditor::MaxNameLength);
    updateUserInfo(user.name, user.avatarId, country == "OT" ? user.countryId : country, {});
}

} // namespace

void signInFromProfile(Object& scene) {
    auto onOutcome = [country = PlayerIdentity::PlayerCountry(),
                      uid = hub().getCurrentUserId()](auto outcome) {
        using enum SignInFlow::Outcome;
        if (outcome == SignedIn) {
            // Signing in may have replaced the country in the account's profile, so the previous one is
            // stored again. If the player has switched to another account, that account keeps its country,
            // unless it has none ("OT").
            bool isSameAccount = uid == hub().getCurrentUserId();
            if (isSameAccount || PlayerIdentity::PlayerCountry() == "OT") saveProfile(country);
            // The picture of the social account replaces the equipped avatar. The toast tells the player
            // where to find the avatar again.
            if (isSameAccount && PlayerIdentity::PlayerAvatarId() == "0" && unequipAvatar())
                queueToast("Avatar_is_in_collection");
            socialGems().canShowWelcomePoupup = true; // the home screen then offers gems for the sign-in
        }
        if (outcome == SignedIn || outcome == Failed) sceneManager().GoToMainMenu();
    };
    SignInFlow::withSocialNetwork(&scene, onOutcome);
}
