#pragma once

#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"

/// Hears, while the player is at home, that the server has him in a match, and takes him there.
class MatchStatus : public Object {
public:
    explicit MatchStatus(Object& home);

private:
    void PSNODE();
    void pSnodeListener(const Snapshot& value);

    Listening playerStatusRef;
    std::string listenedFor; ///< the account may come, or change, during the visit
};
