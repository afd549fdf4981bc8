#pragma once

#include "platform/Reply.h"
#include "shared/session/UserPrefs.h"

/// The store's way to bring a new version while the game runs. A desktop has none.
class InAppUpdate {
public:
    virtual ~InAppUpdate() = default;

    /// What it finds it writes into `IS_ANDROID_UPDATE_AVAILABLE` and `UPDATE_VERSION` of the session.
    virtual void checkForUpdate() = 0;

    /// Fetches the update that was found, and installs it if `asker` is still there by then: that ends the
    /// game, which a player who has gone on to a match would not want.
    void update(Object* asker) {
        userPrefs().IS_ANDROID_UPDATE_AVAILABLE = false;
        userPrefs().UPDATE_VERSION = -1;
        startUpdate({asker, [this](bool isDownloaded) {
                         if (isDownloaded && find<InAppUpdate>() == this) completeUpdate();
                     }});
    }

protected:
    /// Answers whether it has been downloaded.
    virtual void startUpdate(Reply<bool> done) = 0;
    virtual void completeUpdate() = 0;
};
