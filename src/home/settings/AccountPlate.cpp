/*
 * Shows the player's picture, frame, name and kind of account in the settings. It fills itself
 * once when it is made, then again on each coin or avatar event.
 */
#include "home/settings/AccountPlate.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/social/FacebookHandler.h"
#include "shared/AvatarsList.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/UserPrefs.h"

AccountPlate::AccountPlate(Node& screen) : Node(screen, "player") {
    for (auto* news : {&hub().set_Coin_Event, &facebook().onAvatar})
        news->connect(this, [this] { refresh(); });
    refresh();
}

void AccountPlate::refresh() {
    // Without the asset store or its service, the plain avatar is shown with no frame.
    auto* looks = Prefs::ActiveAssetStore ? find<Cosmetics>() : nullptr;
    portrait.source = AvatarsList::getImage(looks ? UserPrefs::getUserAvatar() : UserPrefs::PlayerAvatarId());
    frameImg.source = looks ? looks->frame(UserPrefs::getUserFrameId()) : "";
    if (auto name = UserPrefs::MyName(); name.empty())
        userName.term("YOU");
    else
        userName = name;
    // Facebook is asked first, then Apple; whoever is signed in with neither is shown as a guest.
    AccountText.term(hub().isUserFbLoggedIn()      ? "faecbook_account"
                     : hub().isUserAppleLoggedIn() ? "apple_account"
                                                   : "guest_account");
}
