#pragma once

#include "platform/Object.h"
#include "shared/services/AudioCalls.h"

/// The sound of a match's call: it gets the ticket, joins, and tells how that goes. There is one call at a
/// time.
class CallApp : public Object {
public:
    static constexpr size_t MAX_CODE_LENGTH = 256;

    explicit CallApp(Object& panel);

    /// The call of a match, or of one of its teams. Does nothing while there is one.
    void Join(const std::string& match, const std::string& team, bool isMuted);
    /// Ends it, and tells no news of that.
    void ResetCall();
    bool isActive() const { return mCallActive; }
    Signal<AudioCalls::News> onNews;

    /// The own microphone; silent without a call.
    bool IsMute() const { return !mCallActive || isMuted; }
    void SetMute(bool on);
    /// The partner, 0 to 1.
    void SetRemoteVolume(float volume);

private:
    void destroyed() override { ResetCall(); }
    void take(AudioCalls::News news);
    Routine followHeadset();

    bool mCallActive = false, isMuted = true;
    int joined = 0; ///< calls so far: the ticket of an older one comes too late
};
