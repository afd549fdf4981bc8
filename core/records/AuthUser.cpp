#include "records/AuthUser.h"

void AuthUser::signInAgain(const AuthUser& newSignIn) {
    if (provider == newSignIn.provider) {
        allProvider = newSignIn.allProvider; // the player may have changed the rest, such as the name
    } else {
        auto ownName = name;
        *this = newSignIn;
        if (name.empty()) name = ownName;
    }
}
