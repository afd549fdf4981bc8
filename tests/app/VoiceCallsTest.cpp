#include "app/voice/VoiceCalls.h"

#include "NullSinks.h"
#include "WaitFor.h"
#include "app/AudioOutput.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "load/Contest.h"
#include "load/ServerProcess.h"
#include "platform/App.h"

#include <QAudioSink>
#include <QAudioSource>
#include <QElapsedTimer>
#include <QMediaDevices>

#include <cmath>
#include <gmock/gmock.h>

namespace {

QAudioFormat monoFormat() {
    QAudioFormat format;
    format.setSampleRate(48000);
    format.setChannelCount(1);
    format.setSampleFormat(QAudioFormat::Int16);
    return format;
}

/// Waits until a device with this id exists, and returns it.
QAudioDevice findDevice(const char* id, QList<QAudioDevice> (*all)()) {
    QAudioDevice found;
    waitFor([&] {
        for (auto& device : all())
            if (device.id() == id) found = device;
        return !found.isNull();
    });
    return found;
}

/// Records when syllables begin on an audio input.
struct SyllableRecorder {
    explicit SyllableRecorder(const char* device)
        : source(findDevice(device, &QMediaDevices::audioInputs), monoFormat()) {
        source.setBufferSize(monoFormat().bytesForDuration(40'000));
        input = source.start();
        clock.start();
    }
    void work() {
        constexpr int Audible = 1000;
        constexpr double SamplesPerMs = 48, LongestGap = 200; ///< longer silence separates two syllables
        auto bytes = input->readAll();
        auto* samples = reinterpret_cast<const int16_t*>(bytes.constData());
        for (qsizetype count = bytes.size() / 2, i = 0; i < count; ++i) {
            if (std::abs(samples[i]) < Audible) continue;
            double now =
                double(clock.msecsSinceReference() + clock.elapsed()) - double(count - i) / SamplesPerMs;
            if (now - std::exchange(lastSound, now) > LongestGap) startTimes.push_back(now);
        }
    }

    QAudioSource source;
    QIODevice* input;
    QElapsedTimer clock;
    double lastSound = -1000;
    std::vector<double> startTimes; ///< in milliseconds
};

/// Plays two syllables a second into the simulated microphone.
struct SimulatedVoice {
    SimulatedVoice() {
        sink.setBufferSize(monoFormat().bytesForDuration(40'000));
        output = sink.start();
    }
    void work() {
        std::vector<int16_t> sound(size_t(sink.bytesFree() / 2));
        for (auto& sample : sound) {
            double second = double(sampleCount++) / 48000;
            bool isLoud = std::fmod(second, 0.5) < 0.12;
            sample = int16_t(isLoud ? 8000 * std::sin(2200 * second) * std::sin(40 * second) : 0);
        }
        output->write(reinterpret_cast<const char*>(sound.data()), qint64(sound.size() * 2));
    }

    QAudioSink sink{findDevice("mouth", &QMediaDevices::audioOutputs), monoFormat()};
    QIODevice* output;
    int64_t sampleCount = 0;
};

/// A player's game, reduced to its voice calls.
struct CallingGame {
    using Status = AudioCalls::CallStatus;

    explicit CallingGame(const QUrl& server) : app(std::make_unique<App>(App::Options{})) {
        App::Enter in(*app);
        auto& connector = app->make<WebSocketConnector>(sockets, server);
        app->make<VoiceCalls>(app->make<AudioOutput>("no sounds"), connector);
        waitFor([&] { return work(), app->find<AudioCalls>(); });
        calls().onStateChange = [this](Status status) { statuses.push_back(status); };
    }
    AudioCalls& calls() { return *app->find<AudioCalls>(); }
    void join(const std::string& ticket) {
        statuses.clear();
        calls().join(ticket);
    }
    void work() { app->tick(0.001, 0); }

    Sockets sockets;
    std::unique_ptr<App> app;
    std::vector<Status> statuses; ///< all changes of the call's status since `join`
};

void printDelays(const std::vector<double>& spokenTimes, const std::vector<double>& heardTimes) {
    std::vector<double> delays;
    for (auto heard : heardTimes)
        if (auto next = std::ranges::upper_bound(spokenTimes, heard); next != spokenTimes.begin())
            delays.push_back(heard - *std::prev(next));
    std::ranges::sort(delays);
    std::printf("from mouth to ear: half within %.0f ms, 90 %% within %.0f ms\n", delays[delays.size() / 2],
                delays[delays.size() * 9 / 10]);
}

// The voice of one player must be heard in the other player's game. Audio devices, server and connections are
// real. Both games run on the same computer, so they share its microphone and its loudspeaker.
TEST(VoiceCalls, CarryAWholeCall) {
    if (!NullSinks::areInstalled()) GTEST_SKIP() << "there is no pulseaudio";
    if (!NullSinks::areActive()) return NullSinks().runTest(); // runs this test again with simulated devices
    using Status = AudioCalls::CallStatus;
    using testing::ElementsAre;

    QTemporaryDir folder;
    ServerProcess server({.arguments = {"--data", folder.path()}});
    CallingGame first(server.url()), second(server.url());
    SimulatedVoice voice;
    SyllableRecorder microphone("microphone"), loudspeaker("ear"); // "ear" records what the loudspeaker plays
    auto& heardSyllables = loudspeaker.startTimes;
    // Voice calls are possible only during a match, so two simulated players play one.
    Crowd crowd(server.url().port(), /*isEcho=*/false);
    Contest contest(crowd);
    crowd.join(2);
    contest.joinMatches();
    auto ticketOf = [&](size_t player) { return contest.callTickets(1)[player].text; };
    bool isServerRunning = true;
    auto runUntil = [&](auto isDone) {
        waitFor([&] {
            if (isServerRunning) contest.playFor(0.001);
            for (auto* game : {&first, &second})
                if (game->app) game->work();
            voice.work(), microphone.work(), loudspeaker.work();
            return isDone();
        });
    };

    first.join("no ticket");
    runUntil([&] { return !first.statuses.empty(); });
    EXPECT_THAT(first.statuses, ElementsAre(Status::Failed));

    first.join(ticketOf(0));
    runUntil([&] { return !first.statuses.empty(); });
    EXPECT_THAT(first.statuses, ElementsAre(Status::Waiting));
    EXPECT_THAT(heardSyllables, ElementsAre()) << "the other player hasn't joined yet";
    second.join(ticketOf(1));
    runUntil([&] { return first.statuses.size() == 2; });
    EXPECT_THAT(first.statuses, ElementsAre(Status::Waiting, Status::Accepted));
    first.join(ticketOf(0)); // joins again, as after a failed attempt
    // The environment variable `SYLLABLES` sets how many syllables are sent, such as 60. The test then prints
    // their delays.
    size_t wanted = size_t(std::max(4, qEnvironmentVariableIntValue("SYLLABLES")));
    runUntil([&] { return heardSyllables.size() >= wanted; });
    EXPECT_THAT(first.statuses, ElementsAre(Status::Accepted)) << "the other player is still connected";
    EXPECT_EQ(second.statuses.back(), Status::Accepted);
    if (wanted > 4) printDelays(microphone.startTimes, heardSyllables);

    // Muted players send silence. Earlier sound may still arrive for a while, so try it several times:
    // nothing may be heard while the microphone records three more syllables.
    for (auto* game : {&first, &second}) game->calls().mute(true);
    for (int tries = 0; tries < 10 && (!tries || !heardSyllables.empty()); ++tries) {
        heardSyllables.clear();
        size_t end = microphone.startTimes.size() + 3;
        runUntil([&] { return microphone.startTimes.size() >= end; });
    }
    EXPECT_THAT(heardSyllables, ElementsAre());
    first.calls().mute(false);
    runUntil([&] { return !heardSyllables.empty(); });

    // If the game of one player is closed, the other player must be notified.
    first.app.reset();
    runUntil([&] { return second.statuses.back() == Status::Ended; });

    // The player must also be notified if the server ends.
    second.join(ticketOf(1));
    isServerRunning = false;
    server.kill();
    runUntil([&] { return !second.statuses.empty() && second.statuses.back() != Status::Waiting; });
}

} // namespace
