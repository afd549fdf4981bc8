#include "records/AuthUser.h"

void AuthUser::signInAgain(const AuthUser& now) {
    if (provider == now.provider)
        allProvider = now.allProvider;
    else
        *this = now;
}
