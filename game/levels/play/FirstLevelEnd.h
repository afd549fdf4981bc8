#pragma once

#include "shared/session/ChosenMatch.h"

/// Replaces the result screen when a new player has won the first level. It shows a message and starts the
/// player's first online match. If online matches are unavailable, it opens the home screen.
class FirstLevelEnd : public Object {
private:
    void started() override;
    void chooseBet();
    void ContinueBtn_OnClick();
    void startLiveMatch();
    void doLogin();
    void afterLogin(bool isSignedIn);

    /// The player's first online match. It starts when they close the popup. The fee is 0 until the bet is
    /// chosen.
    ChosenMatch match;
};
