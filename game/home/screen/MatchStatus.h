#pragma once

#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"

/// Takes the player from home to the match that he is in: one that already ran when home opened, or when its
/// line came back. What begins later is played on another of his devices.
class MatchStatus : public Object {
public:
    explicit MatchStatus(Object& home);

private:
    void statusCame(const Snapshot& value);

    Listening line;
};
