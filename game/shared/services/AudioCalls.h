#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"

/// The interface for voice calls between two players. It has an implementation only if the game has a
/// microphone, a loudspeaker and a `carrom-server`.
class AudioCalls {
public:
    virtual ~AudioCalls() = default;
    /// Returns whether the device has a microphone that the game may use.
    virtual bool hasMicrophone() const = 0;
    virtual void askForMicrophone(Reply<bool> granted) = 0;

    /// Joins the call that the ticket is for, and leaves the previous call. `onNews` reports the progress.
    virtual void join(const std::string& ticket) = 0;
    /// Leaves the call. `onNews` isn't called for this.
    virtual void leave() = 0;

    enum class News { Waiting, Accepted, Ended, Failed };
    Signal<News> onNews;

    /// Mutes the player's own microphone.
    virtual void mute(bool on) = 0;
    /// Sets the volume of the partner's voice, from 0 to 1.
    virtual void setVolume(float partner) = 0;
    /// Selects the loudspeaker or, if false, the earpiece. Has no effect on a desktop.
    virtual void setLoudspeaker(bool on) = 0;
    virtual bool hasHeadset() const = 0;
};
