#include "home/settings/AccountPlate.h"

#include "backend/hub/FirebaseHelper.h"
#include "shared/session/PlayerIdentity.h"

AccountPlate::AccountPlate(Node& screen) : PlayerPortrait(screen) {
    onRefresh = [this] {
        // Shows the player's full name. Other screens use a shorter form.
        if (auto name = PlayerIdentity::MyName(); !name.empty()) userName = name;
        AccountText.term(hub().isUserFbLoggedIn()      ? "faecbook_account"
                         : hub().isUserAppleLoggedIn() ? "apple_account"
                                                       : "guest_account");
    };
    refresh();
}
