#pragma once

#include "platform/Object.h"
#include "shared/services/AudioCalls.h"

#include <QObject>

#include <atomic>
#include <memory>

class AudioOutput;
class WebSocketConnector;

/// Provides voice calls over the game's server, if the device has a microphone. Uses no resources while there
/// is no call.
class VoiceCalls : public Object, public AudioCalls {
public:
    VoiceCalls(AudioOutput& output, const WebSocketConnector& connector);
    ~VoiceCalls() override;

    bool hasMicrophone() const override { return hasDevices; }
    void askForMicrophone(Reply<bool> granted) override { granted(hasDevices); }
    void join(const std::string& ticket) override;
    void leave() override;
    void mute(bool on) override;
    void setVolume(float partner) override;
    // On a desktop, players choose the loudspeaker in the system's settings.
    void setLoudspeaker(bool) override {}
    bool hasHeadset() const override { return false; }

private:
    struct Worker;

    void paused(bool on) override;
    void destroyed() override;
    void updateDevices(bool areAvailable);
    void forwardNews(int number, CallStatus news);

    AudioOutput& output;
    const WebSocketConnector& connector;
    bool hasDevices = false, isProvided = false;
    int callNumber = 0; ///< number of the current call; notifications from earlier calls are ignored
    bool isMuted = false;
    float volume = 1;
    QObject receiver; ///< lives on the game's thread, and receives notifications there
    std::unique_ptr<Worker> worker;
};
