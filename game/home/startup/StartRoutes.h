#pragma once

#include "backend/hub/SignInState.h"
#include "records/PlayerStatus.h"

/// The decisions of the start-up, as functions without side effects.
namespace StartRoutes {

enum class Way {
    LoginScene,
    Home,       ///< opens the home screen immediately
    Finish,     ///< reports the launch to analytics, then opens the home screen
    StatusRead, ///< asks the server whether the player is in a match
};

/// Returns the next step after the sign-in. `isAnswered` is false if the sign-in has reached its time limit.
Way afterSignIn(SignInState::Route route, bool isAnswered, bool isLoggedIn);

enum class Match {
    None,
    Stale, ///< a record without a match, which must be deleted
    Running,
    Ended, ///< the match ended while the player was away
};
Match matchOf(const std::optional<PlayerStatus>& status);

/// Returns the next step for a player who isn't in a match. `isCalled` is true if a message or a link has
/// opened the game.
Way withoutMatch(bool isCalled, bool isTutorialDue, bool isGuest);

} // namespace StartRoutes
