#include "app/voice/VoiceCalls.h"

#include "app/voice/Talk.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "platform/App.h"
#include "wire/CallProtocol.h"

#include <QMediaDevices>
#include <QTimer>

/// The part of `VoiceCalls` that lives on the loudspeaker's thread.
struct VoiceCalls::Booth : QObject {
    Booth() : devices(this), watch(this) { connect(&watch, &QTimer::timeout, this, &Booth::look); }
    ~Booth() override { leave(); }

    void join(AudioOutput& output, const QUrl& address, const std::string& ticket, bool isMuted, float volume,
              std::function<void(News)> tell) {
        if (!sockets) {
            sockets.emplace();
            // Queue `look` instead of calling it directly, because it might destroy the connection that is
            // just sending this notification.
            sockets->onNews = [this] { QMetaObject::invokeMethod(this, &Booth::look, Qt::QueuedConnection); };
        }
        // Don't call `hangUp`, which would end the call for both players. Perhaps this device is just
        // reconnecting to the same call.
        talk.reset();
        talk = std::make_unique<Talk>(output, sockets->dial(address), ticket, std::move(tell));
        talk->mute(isMuted);
        talk->setVolume(volume);
        watch.start(std::chrono::seconds(1));
    }
    void leave() {
        if (talk) talk->hangUp();
        end();
    }
    void look() {
        if (talk && !talk->look()) end();
    }
    void end() {
        talk.reset();
        watch.stop();
    }

    QMediaDevices devices;
    QTimer watch;                   ///< detects a connection that was lost without an error
    std::optional<Sockets> sockets; ///< created for the first call
    std::unique_ptr<Talk> talk;
};

VoiceCalls::VoiceCalls(AudioOutput& output, const WebSocketConnector& connector)
    : output(output), connector(connector), booth(std::make_unique<Booth>()) {
    booth->moveToThread(output.carrier().thread());
    auto look = [this] {
        bool devices =
            !QMediaDevices::defaultAudioInput().isNull() && !QMediaDevices::defaultAudioOutput().isNull();
        QMetaObject::invokeMethod(&here, [this, devices] { follow(devices); });
        if (booth->talk) booth->talk->changeMicrophone();
    };
    QObject::connect(&booth->devices, &QMediaDevices::audioInputsChanged, booth.get(), look);
    QMetaObject::invokeMethod(booth.get(), look);
}

VoiceCalls::~VoiceCalls() = default;

// Ends the voice call while the loudspeaker's thread is still running, because that thread sends the message
// that ends the call.
void VoiceCalls::destroyed() {
    QMetaObject::invokeMethod(
        &output.carrier(), [this] { booth.reset(); }, Qt::BlockingQueuedConnection);
}

void VoiceCalls::follow(bool devices) {
    hasDevices = devices;
    if (devices && !std::exchange(isOffered, true)) provide<AudioCalls>(*this);
}

void VoiceCalls::join(const std::string& ticket) {
    auto tell = [this, call = ++call](News news) {
        QMetaObject::invokeMethod(&here, [this, call, news] { told(call, news); });
    };
    QMetaObject::invokeMethod(
        booth.get(), [=, this, address = connector.way(CallProtocol::Path), isMuted = isMuted,
                      volume = volume] { booth->join(output, address, ticket, isMuted, volume, tell); });
}

void VoiceCalls::told(int which, News news) {
    app().post([me = Ref(this), which, news] {
        if (me && which == me->call) me->onNews(news);
    });
}

void VoiceCalls::leave() {
    ++call;
    QMetaObject::invokeMethod(booth.get(), [this] { booth->leave(); });
}

void VoiceCalls::mute(bool on) {
    isMuted = on;
    QMetaObject::invokeMethod(booth.get(), [this, on] {
        if (booth->talk) booth->talk->mute(on);
    });
}

void VoiceCalls::setVolume(float partner) {
    volume = partner;
    QMetaObject::invokeMethod(booth.get(), [this, partner] {
        if (booth->talk) booth->talk->setVolume(partner);
    });
}

// Leaves the call when the game is no longer visible, so that players aren't overheard without noticing.
void VoiceCalls::paused(bool on) {
    if (on) leave();
}
