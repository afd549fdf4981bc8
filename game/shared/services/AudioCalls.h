#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"

/// The role of whoever carries a talk between two players. Only a game with a microphone, a loudspeaker and
/// a server for many has it.
class AudioCalls {
public:
    virtual ~AudioCalls() = default;
    /// There is one, and the player lets the game use it.
    virtual bool hasMicrophone() const = 0;
    virtual void askForMicrophone(Reply<bool> granted) = 0;

    /// Joins the call that the ticket is for, and leaves the one before. News come with the game's input.
    virtual void join(const std::string& ticket) = 0;
    /// Tells no news.
    virtual void leave() = 0;

    enum class News { Waiting, Accepted, Ended, Failed };
    Signal<News> onNews;

    /// The own microphone.
    virtual void mute(bool on) = 0;
    /// The partner's voice, from 0 to 1.
    virtual void setVolume(float partner) = 0;
    /// Or else the earpiece; a desktop ignores it.
    virtual void setLoudspeaker(bool on) = 0;
    virtual bool hasHeadset() const = 0;
};
