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
        audio->onStateChange.connect(this, [this](auto news) { handleNews(news); });
}

void CallApp::Join(const std::string& match, const std::string& team, bool muted) {
    if (match.size() + team.size() > MAX_CODE_LENGTH)
        throw std::length_error("Address can't be longer than " + std::to_string(MAX_CODE_LENGTH));
    if (mCallActive) return;
    mCallActive = true;
    isMuted = muted;
    auto onReply = [this, callNumber = ++callCount](const Snapshot& answer) {
        if (!mCallActive || callNumber != callCount) return;
        auto reply = answer.as<TicketReply>();
        auto* audio = reply && reply->isSuccess ? find<AudioCalls>() : nullptr;
        if (!audio) return handleNews(AudioCalls::CallStatus::Failed);
        audio->mute(isMuted); // before joining, so that nobody hears a muted player
        audio->setVolume(1);
        audio->join(reply->ticket);
    };
    cloud().call("callTicket", {{"gid", match}, {"call", team}}, {this, onReply});
}

void CallApp::ResetCall() {
    if (!std::exchange(mCallActive, false)) return;
    stop("followHeadset");
    if (auto* audio = find<AudioCalls>()) audio->leave();
}

void CallApp::handleNews(AudioCalls::CallStatus news) {
    if (!mCallActive) return;
    if (news == AudioCalls::CallStatus::Accepted) run("followHeadset", followHeadset());
    if (news == AudioCalls::CallStatus::Ended || news == AudioCalls::CallStatus::Failed) ResetCall();
    onNews(news);
}

void CallApp::SetMute(bool on) {
    if (!mCallActive) return;
    isMuted = on;
    if (auto* audio = find<AudioCalls>()) audio->mute(on);
}

void CallApp::SetRemoteVolume(float volume) {
    if (auto* audio = mCallActive ? find<AudioCalls>() : nullptr) audio->setVolume(volume);
}

/// Uses the loudspeaker unless a headset is connected, because the phone usually lies on a table.
Routine CallApp::followHeadset() {
    for (std::optional<bool> hadHeadset;;) {
        if (auto* audio = find<AudioCalls>(); audio && hadHeadset != audio->hasHeadset()) {
            hadHeadset = audio->hasHeadset();
            audio->setLoudspeaker(!*hadHeadset);
        }
        co_await seconds(1);
    }
}
