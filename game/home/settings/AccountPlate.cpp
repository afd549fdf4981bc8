#include "home/settings/AccountPlate.h"

#include "backend/hub/FirebaseHelper.h"
#include "shared/session/PlayerIdentity.h"

AccountPlate::AccountPlate(Node& screen) : PlayerPortrait(screen) {
    onRefresh = [this] {
        // Shows the player's full name. Other screens use a shorter form.
        if (auto name = PlayerIdentity::MyName(); !name.empty()) userName = name;
        if (hub().isUserFbLoggedIn())
            AccountText.term("faecbook_account");
        else
            AccountText.term(hub().isUserAppleLoggedIn() ? "apple_account" : "guest_account");
    };
    refresh();
}
