#include "app/voice/VoiceCalls.h"

#include "app/voice/Talk.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "platform/App.h"
#include "wire/CallProtocol.h"

#include <QMediaDevices>
#include <QTimer>

/// The part of `VoiceCalls` that lives on the loudspeaker's thread.
struct VoiceCalls::Worker : QObject {
    Worker() : devices(this), checkTimer(this) {
        connect(&checkTimer, &QTimer::timeout, this, &Worker::processFrames);
    }
    ~Worker() override { leave(); }

    void join(AudioOutput& output, const QUrl& address, const std::string& ticket, bool isMuted, float volume,
              std::function<void(CallStatus)> onNews) {
        if (!sockets) {
            sockets.emplace();
            // Queue `processFrames` instead of calling it directly, because it might destroy the connection
            // that is just sending this notification.
            sockets->onActivity = [this] {
                QMetaObject::invokeMethod(this, &Worker::processFrames, Qt::QueuedConnection);
            };
        }
        // Don't call `hangUp`, which would end the call for both players. Perhaps this device is just
        // reconnecting to the same call.
        talk.reset();
        talk = std::make_unique<Talk>(output, sockets->dial(address), ticket, std::move(onNews));
        talk->mute(isMuted);
        talk->setVolume(volume);
        checkTimer.start(std::chrono::seconds(1));
    }
    void leave() {
        if (talk) talk->hangUp();
        end();
    }
    void processFrames() {
        if (talk && !talk->processFrames()) end();
    }
    void end() {
        talk.reset();
        checkTimer.stop();
    }

    QMediaDevices devices;
    QTimer checkTimer;              ///< detects a connection that was lost without an error
    std::optional<Sockets> sockets; ///< created for the first call
    std::unique_ptr<Talk> talk;
};

VoiceCalls::VoiceCalls(AudioOutput& output, const WebSocketConnector& connector)
    : output(output), connector(connector), worker(std::make_unique<Worker>()) {
    worker->moveToThread(output.threadObject().thread());
    // Runs on the worker's thread, like the call and its microphone.
    auto checkDevices = [this] {
        bool areAvailable =
            !QMediaDevices::defaultAudioInput().isNull() && !QMediaDevices::defaultAudioOutput().isNull();
        QMetaObject::invokeMethod(&receiver, [this, areAvailable] { updateDevices(areAvailable); });
        if (worker->talk) worker->talk->changeMicrophone();
    };
    QObject::connect(&worker->devices, &QMediaDevices::audioInputsChanged, worker.get(), checkDevices);
    QMetaObject::invokeMethod(worker.get(), checkDevices);
}

VoiceCalls::~VoiceCalls() = default;

// Ends the voice call while the loudspeaker's thread is still running, because that thread sends the message
// that ends the call.
void VoiceCalls::destroyed() {
    QMetaObject::invokeMethod(
        &output.threadObject(), [this] { worker.reset(); }, Qt::BlockingQueuedConnection);
}

void VoiceCalls::updateDevices(bool areAvailable) {
    hasDevices = areAvailable;
    if (!areAvailable || isProvided) return;
    isProvided = true;
    provide<AudioCalls>(*this); // from now on, the game offers voice calls
}

void VoiceCalls::join(const std::string& ticket) {
    ++callNumber; // `forwardNews` ignores notifications from calls with an older number
    auto onCallNews = [this, number = callNumber](CallStatus news) { // called on the worker's thread
        QMetaObject::invokeMethod(&receiver, [this, number, news] { forwardNews(number, news); });
    };
    // Copy all values, because `join` runs later, on the worker's thread.
    QMetaObject::invokeMethod(worker.get(), [=, this, address = connector.serverUrl(CallProtocol::Path),
                                             isMuted = isMuted, volume = volume] {
        worker->join(output, address, ticket, isMuted, volume, onCallNews);
    });
}

void VoiceCalls::forwardNews(int number, CallStatus news) {
    app().post([me = Ref(this), number, news] {
        if (me && number == me->callNumber) me->onStateChange(news);
    });
}

void VoiceCalls::leave() {
    ++callNumber; // so that `forwardNews` ignores further notifications from this call
    QMetaObject::invokeMethod(worker.get(), [this] { worker->leave(); });
}

void VoiceCalls::mute(bool on) {
    isMuted = on;
    QMetaObject::invokeMethod(worker.get(), [this, on] {
        if (worker->talk) worker->talk->mute(on);
    });
}

void VoiceCalls::setVolume(float partner) {
    volume = partner;
    QMetaObject::invokeMethod(worker.get(), [this, partner] {
        if (worker->talk) worker->talk->setVolume(partner);
    });
}

// Leaves the call when the game is no longer visible, so that players aren't overheard without noticing.
void VoiceCalls::paused(bool on) {
    if (on) leave();
}
