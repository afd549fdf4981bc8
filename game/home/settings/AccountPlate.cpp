#include "home/settings/AccountPlate.h"

#include "backend/hub/FirebaseHelper.h"

AccountPlate::AccountPlate(Node& screen) : PlayerPortrait(screen) {
    onRefresh = [this] {
        AccountText.term(hub().isUserFbLoggedIn()      ? "faecbook_account"
                         : hub().isUserAppleLoggedIn() ? "apple_account"
                                                       : "guest_account");
    };
    refresh();
}
