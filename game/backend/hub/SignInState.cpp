#include "backend/hub/SignInState.h"

SignInState::NextStep SignInState::nextStep() const {
    if (hasSocialSession && (!isLoggedIn() || isGuest())) return NextStep::SocialSignIn;
    if (hasAppleId && hasProvider(AuthUser::Apple)) return NextStep::CheckApple;
    if (hasProvider(AuthUser::SocialNetwork))
        return hasSocialSession ? NextStep::ResumeSocial : NextStep::DropSocial;
    if (isLoggedIn()) return NextStep::Resume;
    return user && user->providers.empty() ? NextStep::CompleteGuest : NextStep::Login;
}
