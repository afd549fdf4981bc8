#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"

/// The interface for voice calls between two players. It has no implementation if the device can't make voice
/// calls, for example without a microphone.
class AudioCalls {
public:
    virtual ~AudioCalls() = default;
    /// Returns whether the device has a microphone and the player allows the app to use it.
    virtual bool hasMicrophone() const = 0;
    virtual void askForMicrophone(Reply<bool> granted) = 0;

    /// Joins a voice call. `ticket` is the server's permission for this call. `onStateChange` reports when
    /// the call is accepted, ends or fails.
    virtual void join(const std::string& ticket) = 0;
    /// Leaves the call. `onStateChange` isn't called for this.
    virtual void leave() = 0;

    enum class CallStatus { Waiting, Accepted, Ended, Failed };
    Signal<CallStatus> onStateChange;

    /// Mutes the player's own microphone, or switches it on again if `on` is false.
    virtual void mute(bool on) = 0;
    /// Sets the volume of the other player's voice, from 0 to 1.
    virtual void setVolume(float partner) = 0;
    /// Plays the call on the loudspeaker or, if `on` is false, on the phone's earpiece. Has no effect on a
    /// desktop.
    virtual void setLoudspeaker(bool on) = 0;
    virtual bool hasHeadset() const = 0;
};
