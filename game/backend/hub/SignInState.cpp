#include "backend/hub/SignInState.h"

SignInState::Route SignInState::route() const {
    if (hasSocialSession && (!isLoggedIn() || isGuest())) return Route::SocialSignIn;
    if (hasAppleId && isWith(AuthUser::Apple)) return Route::CheckApple;
    if (isWith(AuthUser::SocialNetwork)) return hasSocialSession ? Route::ResumeSocial : Route::DropSocial;
    if (isLoggedIn()) return Route::Resume;
    return user && user->providers.empty() ? Route::CompleteGuest : Route::Login;
}
