#include "home/startup/StartRoutes.h"

namespace StartRoutes {

NextStep afterSignIn(SignInState::NextStep route, bool isAnswered, bool isLoggedIn) {
    using enum SignInState::NextStep;
    // An unfinished sign-in doesn't need the login scene, because `AccountSession` continues it in the
    // background.
    if (route == SocialSignIn) return NextStep::Finish;
    if (route == CompleteGuest) return NextStep::ReadMatchStatus;
    if (route == Login || !isLoggedIn) return NextStep::LoginScene;
    return route == CheckApple && !isAnswered ? NextStep::Home : NextStep::ReadMatchStatus;
}

Match matchStateOf(const std::optional<PlayerStatus>& status) {
    if (!status) return Match::None;
    if (!status->hasMatch()) return Match::Stale;
    return status->matchState == 0 ? Match::Running : status->matchState == 4 ? Match::Ended : Match::None;
}

NextStep withoutMatch(bool isOpenedByLink, bool isTutorialDue, bool isGuest) {
    if (isOpenedByLink) return NextStep::Home;
    return isTutorialDue || !isGuest ? NextStep::Finish : NextStep::LoginScene;
}

} // namespace StartRoutes
