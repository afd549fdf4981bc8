#include "home/startup/StartRoutes.h"

namespace StartRoutes {

Way afterSignIn(SignInState::Route route, bool isAnswered, bool isLoggedIn) {
    using enum SignInState::Route;
    // An unfinished sign-in doesn't need the login scene, because `AccountSession` continues it in the
    // background.
    if (route == SocialSignIn) return Way::Finish;
    if (route == CompleteGuest) return Way::StatusRead;
    if (route == Login || !isLoggedIn) return Way::LoginScene;
    return route == CheckApple && !isAnswered ? Way::Home : Way::StatusRead;
}

Match matchOf(const std::optional<PlayerStatus>& status) {
    if (!status) return Match::None;
    if (!status->hasMatch()) return Match::Stale;
    return status->matchState == 0 ? Match::Running : status->matchState == 4 ? Match::Ended : Match::None;
}

Way withoutMatch(bool isCalled, bool isTutorialDue, bool isGuest) {
    if (isCalled) return Way::Home;
    return isTutorialDue || !isGuest ? Way::Finish : Way::LoginScene;
}

} // namespace StartRoutes
