#pragma once

#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"

/// Returns the player from home to a running match. This applies only to matches that were already running
/// when home opened or when the game reconnected. Matches that begin later are played on another device of
/// the player.
class MatchStatus : public Object {
public:
    explicit MatchStatus(Object& home);

private:
    void statusCame(const Snapshot& value);

    Listening line;
};
