#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "shared/services/Backend.h"

#include <optional>

/// What the server tells friends of the player: away, there, or in a match.
class OwnPresence : public Object, public Presence {
public:
    OwnPresence();

    void MarkePresence();
    void Current_Presence(int state) override;
    /// Shows the player as away.
    void CancelPresence();
    /// Another of his devices has said something else, or the server that he is away.
    Event<> onOverruled;

private:
    void started() override;
    void frame() override;
    void follow();
    void leave();
    std::optional<int> presence, heard; ///< as this device says it, and as friends see it
    Listening shown;
    int scene = 0; ///< the number of the last one that was looked at
};

/// That of the running game.
inline OwnPresence& ownPresence() { return *find<OwnPresence>(); }
