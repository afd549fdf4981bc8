#pragma once

#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"

/// Takes the player from the home screen back to a running match. This applies only to matches that were
/// already running when the home screen opened or the app reconnected. Matches that begin later are played on
/// another device of the player.
class MatchStatus : public Object {
public:
    explicit MatchStatus(Object& home);

private:
    void statusCame(const Snapshot& value);

    Listening line;
};
