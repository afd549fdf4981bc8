#pragma once

#include "platform/Object.h"
#include "shared/services/AudioCalls.h"

#include <QObject>

#include <atomic>
#include <memory>

class AudioOutput;
class WebSocketLines;

/// Carries calls over the game's server, once the machine has a microphone. Without a call it costs nothing.
class VoiceCalls : public Object, public AudioCalls {
public:
    VoiceCalls(AudioOutput& output, const WebSocketLines& lines);
    ~VoiceCalls() override;

    bool hasMicrophone() const override { return hasDevices; }
    void askForMicrophone(Reply<bool> granted) override { granted(hasDevices); }
    void join(const std::string& ticket) override;
    void leave() override;
    void mute(bool on) override;
    void setVolume(float partner) override;
    // On a desktop that is chosen elsewhere.
    void setLoudspeaker(bool) override {}
    bool hasHeadset() const override { return false; }

private:
    struct Booth;

    void paused(bool on) override;
    void destroyed() override;
    void follow(bool devices);
    void told(int call, News news);

    AudioOutput& output;
    const WebSocketLines& lines;
    bool hasDevices = false, isOffered = false;
    int call = 0; ///< counts them: of the earlier ones there is no more news
    bool isMuted = false;
    float volume = 1;
    QObject here; ///< on the game's thread
    std::unique_ptr<Booth> booth;
};
