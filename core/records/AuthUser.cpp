#include "records/AuthUser.h"

void AuthUser::signInAgain(const AuthUser& newSignIn) {
    if (provider == newSignIn.provider) {
        allProvider = newSignIn.allProvider; // the player keeps their name and avatar
    } else {
        auto ownName = name;
        *this = newSignIn;
        if (name.empty()) name = ownName;
    }
}
