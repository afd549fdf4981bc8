#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "shared/services/Backend.h"

#include <optional>

/// `OwnPresence` publishes what friends see of the player: away, online, or in a match.
class OwnPresence : public Object, public Presence {
public:
    static constexpr int Away = 0; ///< the other states are the `PRESENCE_` constants of `ConstantsMp`

    OwnPresence();

    void MarkePresence();
    void Current_Presence(int state) override;
    /// Shows the player as away, and stops publishing.
    void CancelPresence();

private:
    void started() override;
    void frame() override;
    void startListening();
    void stopListening();
    std::optional<int> presence; ///< as this device has set it
    Subscription presenceListener;
    int lastScene = 0; ///< number of the last scene that `frame` has checked
};

inline OwnPresence& ownPresence() { return *find<OwnPresence>(); }
