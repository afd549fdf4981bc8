#include "social/voice/CallApp.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"

#include <stdexcept>

namespace {

struct TicketReply {
    bool isSuccess = false;
    std::string ticket;

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::isSuccess}, {"t", &Me::ticket}};
};

} // namespace

CallApp::CallApp(Object& panel) : Object(panel) {
    if (auto* audio = find<AudioCalls>())
        audio->onStateChange.connect(this, [this](auto status) { handleStatus(status); });
}

void CallApp::Join(const std::string& match, const std::string& team, bool muted) {
    // The id of the match and the letter of the team are the address of the call.
    if (match.size() + team.size() > MAX_CODE_LENGTH)
        throw std::length_error("Address can't be longer than " + std::to_string(MAX_CODE_LENGTH));
    if (mCallActive) return;
    mCallActive = true;
    isMuted = muted;
    auto onReply = [this, callNumber = ++callCount](const Snapshot& answer) {
        // The player may have ended this call, or begun another one, before the reply arrived.
        bool isCurrent = mCallActive && callNumber == callCount;
        if (!isCurrent) return;
        auto reply = answer.as<TicketReply>();
        auto* audio = find<AudioCalls>();
        if (!reply || !reply->isSuccess || !audio) return handleStatus(AudioCalls::CallStatus::Failed);
        audio->mute(isMuted); // before joining, so that nobody hears a muted player
        audio->setVolume(1);
        audio->join(reply->ticket);
    };
    // The server returns a ticket that allows this device to join the call of the match, or of the player's
    // team.
    cloud().call("callTicket", {{"gid", match}, {"call", team}}, {this, onReply});
}

void CallApp::ResetCall() {
    if (!mCallActive) return;
    mCallActive = false;
    stop("followHeadset");
    if (auto* audio = find<AudioCalls>()) audio->leave();
}

void CallApp::handleStatus(AudioCalls::CallStatus status) {
    if (!mCallActive) return;
    using enum AudioCalls::CallStatus;
    if (status == Accepted) run("followHeadset", followHeadset());
    if (status == Ended || status == Failed) ResetCall();
    onStatus(status);
}

void CallApp::SetMute(bool on) {
    if (!mCallActive) return;
    isMuted = on;
    if (auto* audio = find<AudioCalls>()) audio->mute(on);
}

void CallApp::SetRemoteVolume(float volume) {
    if (!mCallActive) return;
    if (auto* audio = find<AudioCalls>()) audio->setVolume(volume);
}

/// Uses the loudspeaker unless a headset is connected, because the phone usually lies on a table.
Routine CallApp::followHeadset() {
    for (std::optional<bool> hadHeadset;;) { // until the call ends and stops this routine
        if (auto* audio = find<AudioCalls>(); audio && hadHeadset != audio->hasHeadset()) {
            hadHeadset = audio->hasHeadset();
            audio->setLoudspeaker(!*hadHeadset);
        }
        co_await seconds(1);
    }
}
