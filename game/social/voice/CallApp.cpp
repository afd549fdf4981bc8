#include "social/voice/CallApp.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"

#include <stdexcept>

namespace {

struct TicketReply {
    bool s = false;
    std::string t;

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::s}, {"t", &Me::t}};
};

} // namespace

CallApp::CallApp(Object& panel) : Object(panel) {
    if (auto* audio = find<AudioCalls>()) audio->onNews.connect(this, [this](auto news) { take(news); });
}

void CallApp::Join(const std::string& match, const std::string& team, bool muted) {
    if (match.size() + team.size() > MAX_CODE_LENGTH)
        throw std::length_error("Address can't be longer than " + std::to_string(MAX_CODE_LENGTH));
    if (mCallActive) return;
    mCallActive = true;
    isMuted = muted;
    auto admit = [this, call = ++joined](const Snapshot& answer) {
        if (!mCallActive || call != joined) return;
        auto reply = answer.as<TicketReply>();
        auto* audio = reply && reply->s ? find<AudioCalls>() : nullptr;
        if (!audio) return take(AudioCalls::News::Failed);
        audio->mute(isMuted); // before joining, so that nobody hears a muted player
        audio->setVolume(1);
        audio->join(reply->t);
    };
    cloud().call("callTicket", {{"gid", match}, {"call", team}}, {this, admit});
}

void CallApp::ResetCall() {
    if (!std::exchange(mCallActive, false)) return;
    stop("followHeadset");
    if (auto* audio = find<AudioCalls>()) audio->leave();
}

void CallApp::take(AudioCalls::News news) {
    if (!mCallActive) return;
    if (news == AudioCalls::News::Accepted) run("followHeadset", followHeadset());
    if (news == AudioCalls::News::Ended || news == AudioCalls::News::Failed) ResetCall();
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
    for (std::optional<bool> had;;) {
        if (auto* audio = find<AudioCalls>(); audio && had != audio->hasHeadset()) {
            had = audio->hasHeadset();
            audio->setLoudspeaker(!*had);
        }
        co_await seconds(1);
    }
}
