#pragma once

#include "platform/Object.h"
#include "shared/services/AudioCalls.h"

/// The audio of a voice call in a match. It requests permission to join the call from the server, joins, and
/// reports the call's progress. There is only one call at a time.
class CallApp : public Object {
public:
    static constexpr size_t MAX_CODE_LENGTH = 256;

    explicit CallApp(Object& panel);

    /// Joins the call of a match or of one of its teams. Does nothing during a call.
    void Join(const std::string& match, const std::string& team, bool isMuted);
    /// Ends the call without triggering `onStatus`.
    void ResetCall();
    bool isActive() const { return mCallActive; }
    Signal<AudioCalls::CallStatus> onStatus;

    /// Whether the player's own microphone is muted. True if there is no call.
    bool IsMute() const { return !mCallActive || isMuted; }
    void SetMute(bool on);
    /// Sets the volume of the other player's voice, from 0 to 1.
    void SetRemoteVolume(float volume);

private:
    void destroyed() override { ResetCall(); }
    void handleStatus(AudioCalls::CallStatus news);
    Routine followHeadset();

    bool mCallActive = false, isMuted = true;
    int callCount = 0; ///< number of calls so far; a late ticket for an earlier call is ignored
};
