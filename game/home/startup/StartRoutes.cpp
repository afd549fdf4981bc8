#include "home/startup/StartRoutes.h"

namespace StartRoutes {

NextStep stepAfterSignIn(SignInState::NextStep route, bool isAnswered, bool isLoggedIn) {
    using enum SignInState::NextStep;
    // An unfinished sign-in doesn't need the login scene, because `AccountSession` continues it in the
    // background.
    if (route == SocialSignIn) return NextStep::Finish; // opens the home screen
    if (route == CompleteGuest) return NextStep::ReadMatchStatus;
    if (route == Login || !isLoggedIn) return NextStep::LoginScene;
    // After a time-out, the home screen opens without waiting for the server again.
    bool hasTimedOut = route == CheckApple && !isAnswered;
    return hasTimedOut ? NextStep::Home : NextStep::ReadMatchStatus;
}

Match matchStateOf(const std::optional<PlayerStatus>& status) {
    if (!status) return Match::None;
    if (!status->hasMatch()) return Match::Stale; // the record names no match, and must be deleted
    switch (status->matchState) {
    case 0:
        return Match::Running;
    case 4:
        return Match::Ended;
    default:
        return Match::None;
    }
}

NextStep stepWithoutMatch(bool isOpenedByLink, bool isTutorialDue, bool isGuest) {
    if (isOpenedByLink) return NextStep::Home;
    bool mustOfferLogin = isGuest && !isTutorialDue;
    return mustOfferLogin ? NextStep::LoginScene : NextStep::Finish;
}

} // namespace StartRoutes
