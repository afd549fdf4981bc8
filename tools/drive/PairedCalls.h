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
    using Exchange = std::multimap<std::string, PairedCalls*>;

    explicit PairedCalls(std::shared_ptr<Exchange> exchange) : exchange(std::move(exchange)) {
        provide<AudioCalls>(*this);
    }

    /// `letsUseMicrophone` is the player's answer when the system asks for permission to use the microphone.
    /// `isAllowed` is true if the app has this permission.
    bool letsUseMicrophone = true, isAllowed = true;
    bool isMuted = false, isHeadsetOn = false, isLoud = false;
    float volume = 1;
    bool isTalking() const { return partner() != nullptr; }

    bool hasMicrophone() const override { return isAllowed; }
    void askForMicrophone(Reply<bool> granted) override { granted(isAllowed = letsUseMicrophone); }
    void join(const std::string&) override {
        leave();
        auto seat = localStorage().getPlayerKey();
        call = localStorage().getLastGameId();
        if (chosenMatch().IsGame2VS2()) call += seat == "i" || seat == "k" ? "A" : "B";
        exchange->emplace(call, this);
        if (auto* other = partner()) other->tell(News::Accepted);
        tell(partner() ? News::Accepted : News::Waiting);
    }
    void leave() override {
        if (auto* other = partner()) other->tell(News::Ended);
        std::erase_if(*exchange, [this](auto& one) { return one.second == this; });
    }
    void mute(bool on) override { isMuted = on; }
    void setVolume(float loud) override { volume = loud; }
    void setLoudspeaker(bool on) override { isLoud = on; }
    bool hasHeadset() const override { return isHeadsetOn; }

private:
    void destroyed() override { leave(); }
    PairedCalls* partner() const {
        PairedCalls* other = nullptr;
        bool isIn = false;
        for (auto [one, end] = exchange->equal_range(call); one != end; ++one)
            if (one->second == this)
                isIn = true;
            else
                other = one->second;
        return isIn ? other : nullptr;
    }
    void tell(News news) {
        app().post([self = Ref<PairedCalls>(this), news] {
            if (self) self->onNews(news);
        });
    }

    const std::shared_ptr<Exchange> exchange;
    std::string call;
};
