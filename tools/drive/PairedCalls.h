#pragma once

#include "shared/services/AudioCalls.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

#include <map>

/// Simulates voice calls between the apps of one process, without sound. `join` connects the two players of a
/// match. In a match of two teams, it connects the players of a team.
class PairedCalls : public Object, public AudioCalls {
public:
    /// The apps in each voice call, by the name of the call. Apps that can call each other share this map.
    using CallMap = std::multimap<std::string, PairedCalls*>;

    explicit PairedCalls(std::shared_ptr<CallMap> calls) : calls(std::move(calls)) {
        provide<AudioCalls>(*this);
    }

    /// `grantsMicrophone` is the player's answer when the system asks for permission to use the microphone.
    /// `isAllowed` is true if the app has this permission.
    bool grantsMicrophone = true, isAllowed = true;
    bool isMuted = false, isHeadsetOn = false, isLoudspeakerOn = false;
    float volume = 1;
    bool isTalking() const { return partner() != nullptr; }

    bool hasMicrophone() const override { return isAllowed; }
    void askForMicrophone(Reply<bool> granted) override { granted(isAllowed = grantsMicrophone); }
    void join(const std::string&) override {
        leave();
        auto seat = localStorage().getPlayerKey();
        call = localStorage().getLastGameId();
        bool isFirstTeam = seat == "i" || seat == "k"; // partners sit opposite each other
        if (chosenMatch().IsGame2VS2()) call += isFirstTeam ? "A" : "B";
        calls->emplace(call, this);
        if (auto* other = partner()) other->notify(CallStatus::Accepted);
        notify(partner() ? CallStatus::Accepted : CallStatus::Waiting);
    }
    void leave() override {
        if (auto* other = partner()) other->notify(CallStatus::Ended);
        std::erase_if(*calls, [this](auto& one) { return one.second == this; });
    }
    void mute(bool on) override { isMuted = on; }
    void setVolume(float partnerVolume) override { volume = partnerVolume; }
    void setLoudspeaker(bool on) override { isLoudspeakerOn = on; }
    bool hasHeadset() const override { return isHeadsetOn; }

private:
    void destroyed() override { leave(); }
    PairedCalls* partner() const {
        PairedCalls* other = nullptr;
        bool hasJoined = false;
        for (auto [entry, end] = calls->equal_range(call); entry != end; ++entry)
            if (entry->second == this)
                hasJoined = true;
            else
                other = entry->second;
        return hasJoined ? other : nullptr;
    }
    void notify(CallStatus news) {
        app().post([self = Ref<PairedCalls>(this), news] {
            if (self) self->onStateChange(news);
        });
    }

    const std::shared_ptr<CallMap> calls;
    std::string call;
};
