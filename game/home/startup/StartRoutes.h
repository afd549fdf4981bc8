#pragma once

#include "backend/hub/SignInState.h"
#include "records/PlayerStatus.h"

/// The decisions of the start-up, as functions without side effects.
namespace StartRoutes {

enum class NextStep {
    LoginScene,
    Home,            ///< opens the home screen immediately
    Finish,          ///< reports the launch to analytics, then opens the home screen
    ReadMatchStatus, ///< asks the server whether the player is in a match
};

/// Returns the next step after the sign-in. `isAnswered` is false if the sign-in has reached its time limit.
NextStep stepAfterSignIn(SignInState::NextStep route, bool isAnswered, bool isLoggedIn);

enum class Match {
    None,
    Stale, ///< a record without a match, which must be deleted
    Running,
    Ended, ///< the match ended while the player was away
};
Match matchStateOf(const std::optional<PlayerStatus>& status);

/// Returns the next step for a player who isn't in a match. `isOpenedByLink` is true if a message or a link
/// has opened the game.
NextStep stepWithoutMatch(bool isOpenedByLink, bool isTutorialDue, bool isGuest);

} // namespace StartRoutes
