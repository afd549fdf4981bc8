#pragma once

#include "platform/Reply.h"

/// An update of the game that the store has.
struct FoundUpdate {
    bool IS_ANDROID_UPDATE_AVAILABLE = false;
    int UPDATE_VERSION = -1;
};
inline FoundUpdate& foundUpdate() { return app().the<FoundUpdate>(); }

/// The store's way to bring a new version while the game runs. A desktop has none.
class InAppUpdate {
public:
    virtual ~InAppUpdate() = default;

    /// What it finds it writes into `foundUpdate()`.
    virtual void checkForUpdate() = 0;

    /// Fetches the update that was found, and installs it if `asker` is still there by then: that ends the
    /// game, which a player who has gone on to a match would not want.
    void update(Object* asker) {
        foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = false;
        foundUpdate().UPDATE_VERSION = -1;
        startUpdate({asker, [this](bool isDownloaded) {
                         if (isDownloaded && find<InAppUpdate>() == this) completeUpdate();
                     }});
    }

protected:
    /// Answers whether it has been downloaded.
    virtual void startUpdate(Reply<bool> done) = 0;
    virtual void completeUpdate() = 0;
};
