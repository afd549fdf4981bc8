#pragma once

#include "shared/session/ChosenMatch.h"

/// What a new player gets for the first level in place of a result: a word of praise, and the way to a first
/// live match where there are any, else home.
class FirstLevelEnd : public Object {
private:
    void started() override;
    void ContinueBtn_OnClick();
    void goToLiveMatch();
    void doLogin();
    void afterLogin(bool isSignedIn);

    /// The first live one.
    ChosenMatch match;
};
