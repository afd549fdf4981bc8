#pragma once

#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"

/// Takes the player from the home screen back to their running match. Looks for such a match when the home
/// screen opens, and when the app reconnects.
class MatchStatus : public Object {
public:
    explicit MatchStatus(Object& home);

private:
    void handleStatus(const Snapshot& value);

    Subscription connection;
};
