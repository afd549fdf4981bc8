#pragma once

#include "backend/cloud/Session.h"
#include "platform/Record.h"
#include "shared/prefs/Pref.h"
#include "shared/time/Countdown.h"

/// Keeps the game's copy of a part of the player's data up to date, such as their chests.
///
/// Requests the data when it may have changed: after each new connection, when a new day begins, when the
/// device's clock or time zone was changed, and when the player's balance or items have changed, perhaps
/// on another device. The request waits until the player has left an online match. So a restarted server, to
/// which all players connect again, continues the matches first.
class FreshState : public Object {
public:
    /// `request` loads the data. It is only called while the game is connected and a player is signed in.
    FreshState(Object& parent, std::function<void()> request);

    /// Sets when the server's last answer expires, as a time of the server's clock. 0 if the answer doesn't
    /// expire.
    void setExpiry(int64_t end) { expiresAt = end; }

    /// Stores `data` on the device whenever `onChanged` is raised, and restores it when the game starts. So
    /// the game shows the last known data until the server answers.
    template <class Data> void keepOnDevice(Data& data, const Pref<std::string>& stored, Event<>& onChanged) {
        restore = [this, &data, &stored, &onChanged] {
            if (auto last = readRecordText<Data>(stored.get())) data = std::move(*last);
            onChanged.connect(this, [&data, &stored] { stored = recordText(data); });
            onChanged();
        };
    }

private:
    void started() override;
    void frame() override;

    std::function<void()> request, restore;
    SecondHand secondHand;
    int64_t expiresAt = 0;
    bool isOutdated = false; ///< the data must be requested again
    Subscription connectionListener;
};
