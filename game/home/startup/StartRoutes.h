#pragma once

#include "backend/hub/SignInState.h"
#include "records/PlayerStatus.h"

/// What a start decides, from what it has found out.
namespace StartRoutes {

enum class Way {
    LoginScene,
    Home,       ///< at once
    Finish,     ///< home too, once the launch is reported to the makers' statistics
    StatusRead, ///< the server is asked whether the player is in a match
};

/// When the hub has followed `route`, or has had its time for that.
Way afterSignIn(SignInState::Route route, bool isAnswered, bool isLoggedIn);

enum class Match {
    None,
    Stale, ///< a record that names none, and has to go
    Running,
    Ended, ///< while the player was away
};
Match matchOf(const std::optional<PlayerStatus>& status);

/// `isCalled`: a message or a link has brought the player here.
Way withoutMatch(bool isCalled, bool isTutorialDue, bool isGuest);

} // namespace StartRoutes
