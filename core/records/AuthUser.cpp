#include "records/AuthUser.h"

void AuthUser::signInAgain(const AuthUser& newSignIn) {
    if (provider == newSignIn.provider)
        allProvider = newSignIn.allProvider;
    else
        *this = newSignIn;
}
