#include "home/settings/AccountPlate.h"

#include "backend/hub/FirebaseHelper.h"
#include "shared/session/PlayerIdentity.h"

AccountPlate::AccountPlate(Node& screen) : PlayerPortrait(screen) {
    onRefresh = [this] {
        // Shows the full name, because this screen has enough space.
        if (auto name = PlayerIdentity::MyName(); !name.empty()) userName = name;
        AccountText.term(hub().isUserFbLoggedIn()      ? "faecbook_account"
                         : hub().isUserAppleLoggedIn() ? "apple_account"
                                                       : "guest_account");
    };
    refresh();
}
