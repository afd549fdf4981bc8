#pragma once

#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"

/// Returns the player to their running online match from any scene. Shows the result of a match that ended
/// while they were away. Asks the server for such a match after each new connection, and when the home screen
/// opens.
class MatchStatus : public Object {
public:
    MatchStatus() { provide<MatchStatus>(*this); }

    void check();

private:
    void started() override;
    void frame() override;
    void handleStatus(const Snapshot& value);

    Subscription connection;
    bool mustReturn = false; ///< `LocalStorage` has the record of a match to which the player must return
};
