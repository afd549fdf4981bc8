#pragma once

#include "platform/Reply.h"

/// A newer version of the game that the app store offers.
struct FoundUpdate {
    bool IS_ANDROID_UPDATE_AVAILABLE = false;
    int UPDATE_VERSION = -1;
};
inline FoundUpdate& foundUpdate() { return app().singleton<FoundUpdate>(); }

/// The app store's interface to update the game while it runs. Desktops have none.
class InAppUpdate {
public:
    virtual ~InAppUpdate() = default;

    /// Searches for an update, and stores the result in `foundUpdate()`.
    virtual void checkForUpdate() = 0;

    /// Downloads the update. Installs it only if the player is still on the screen that owns `requester`,
    /// because the installation could interrupt a match.
    void update(Object* requester) {
        foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = false;
        foundUpdate().UPDATE_VERSION = -1;
        startUpdate({requester, [this](bool isDownloaded) {
                         if (isDownloaded && find<InAppUpdate>() == this) completeUpdate();
                     }});
    }

protected:
    /// Downloads the update. `done` receives whether the download has succeeded.
    virtual void startUpdate(Reply<bool> done) = 0;
    virtual void completeUpdate() = 0;
};
