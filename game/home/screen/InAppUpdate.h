#pragma once

#include "platform/Reply.h"

/// A newer version of the game that the app store offers.
struct FoundUpdate {
    bool IS_ANDROID_UPDATE_AVAILABLE = false;
    int UPDATE_VERSION = -1;
};
inline FoundUpdate& foundUpdate() { return app().the<FoundUpdate>(); }

/// The app store's interface to update the game while it runs. Desktops have none.
class InAppUpdate {
public:
    virtual ~InAppUpdate() = default;

    /// Searches for an update, and stores the result in `foundUpdate()`.
    virtual void checkForUpdate() = 0;

    /// Downloads and installs the update. Nothing is installed if `asker` is destroyed during the download,
    /// because the player may be in a match then.
    void update(Object* asker) {
        foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = false;
        foundUpdate().UPDATE_VERSION = -1;
        startUpdate({asker, [this](bool isDownloaded) {
                         if (isDownloaded && find<InAppUpdate>() == this) completeUpdate();
                     }});
    }

protected:
    /// Answers whether the update has been downloaded.
    virtual void startUpdate(Reply<bool> done) = 0;
    virtual void completeUpdate() = 0;
};
