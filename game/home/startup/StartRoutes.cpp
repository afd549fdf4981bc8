#include "home/startup/StartRoutes.h"

namespace StartRoutes {

NextStep stepAfterSignIn(SignInState::NextStep route, bool isAnswered, bool isLoggedIn) {
    using enum SignInState::NextStep;
    // `SocialSignIn` and `CompleteGuest` are unfinished sign-ins. They don't need the login scene, because
    // `AccountSession` continues them in the background.
    if (route == SocialSignIn) return NextStep::Finish; // reports the launch and opens the home screen
    if (route == CompleteGuest) return NextStep::ReadMatchStatus;
    if (route == Login || !isLoggedIn) return NextStep::LoginScene;
    // If Apple hasn't answered in time, the home screen opens without a request for the match status.
    bool hasAppleTimedOut = route == CheckApple && !isAnswered;
    return hasAppleTimedOut ? NextStep::Home : NextStep::ReadMatchStatus;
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
