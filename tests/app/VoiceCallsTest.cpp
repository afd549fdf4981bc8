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

QAudioDevice named(const char* name, QList<QAudioDevice> (*all)()) {
    QAudioDevice found;
    waitFor([&] {
        for (auto& device : all())
            if (device.id() == name) found = device;
        return !found.isNull();
    });
    return found;
}

/// Records when sounds begin on an audio input.
struct Ear {
    explicit Ear(const char* name) : source(named(name, &QMediaDevices::audioInputs), monoFormat()) {
        source.setBufferSize(monoFormat().bytesForDuration(40'000));
        from = source.start();
        clock.start();
    }
    void work() {
        auto bytes = from->readAll();
        auto* samples = reinterpret_cast<const int16_t*>(bytes.constData());
        for (qsizetype count = bytes.size() / 2, i = 0; i < count; ++i) {
            if (std::abs(samples[i]) < 1000) continue;
            double now = double(clock.msecsSinceReference() + clock.elapsed()) - double(count - i) / 48;
            if (now - std::exchange(last, now) > 200) heard.push_back(now);
        }
    }

    QAudioSource source;
    QIODevice* from;
    QElapsedTimer clock;
    double last = -1000;
    std::vector<double> heard; ///< start times in milliseconds
};

/// Plays two syllables a second into the simulated microphone.
struct Mouth {
    Mouth() {
        sink.setBufferSize(monoFormat().bytesForDuration(40'000));
        to = sink.start();
    }
    void work() {
        std::vector<int16_t> sound(size_t(sink.bytesFree() / 2));
        for (auto& sample : sound) {
            double second = double(spoken++) / 48000;
            bool isLoud = std::fmod(second, 0.5) < 0.12;
            sample = int16_t(isLoud ? 8000 * std::sin(2200 * second) * std::sin(40 * second) : 0);
        }
        to->write(reinterpret_cast<const char*>(sound.data()), qint64(sound.size() * 2));
    }

    QAudioSink sink{named("mouth", &QMediaDevices::audioOutputs), monoFormat()};
    QIODevice* to;
    int64_t spoken = 0;
};

/// A player's game, reduced to its voice calls.
struct Talker {
    using News = AudioCalls::CallStatus;

    explicit Talker(const QUrl& server) : app(std::make_unique<App>(App::Options{})) {
        App::Enter in(*app);
        auto& connector = app->make<WebSocketConnector>(sockets, server);
        app->make<VoiceCalls>(app->make<AudioOutput>("no sounds"), connector);
        waitFor([&] { return work(), app->find<AudioCalls>(); });
        calls().onStateChange = [this](News what) { news.push_back(what); };
    }
    AudioCalls& calls() { return *app->find<AudioCalls>(); }
    void join(const std::string& ticket) {
        news.clear();
        calls().join(ticket);
    }
    void work() { app->tick(0.001, 0); }

    Sockets sockets;
    std::unique_ptr<App> app;
    std::vector<News> news;
};

void tellWays(const std::vector<double>& said, const std::vector<double>& heard) {
    std::vector<double> ways;
    for (auto at : heard)
        if (auto after = std::ranges::upper_bound(said, at); after != said.begin())
            ways.push_back(at - *std::prev(after));
    std::ranges::sort(ways);
    std::printf("from mouth to ear: half within %.0f ms, 90 %% within %.0f ms\n", ways[ways.size() / 2],
                ways[ways.size() * 9 / 10]);
}

// The voice of one player must be heard in the other player's game. Audio devices, server and connections are
// real.
TEST(VoiceCalls, CarryAWholeCall) {
    if (!NullSinks::canBe()) GTEST_SKIP() << "there is no pulseaudio";
    if (!NullSinks::areHere()) return NullSinks().runTest();
    using News = AudioCalls::CallStatus;
    using testing::ElementsAre;

    QTemporaryDir folder;
    ServerProcess server({.arguments = {"--data", folder.path()}});
    Talker one(server.url()), other(server.url());
    Mouth mouth;
    Ear microphone("microphone"), loudspeaker("ear");
    auto& heard = loudspeaker.heard;
    // Voice calls are possible only during a match, so two simulated players play one.
    Crowd crowd(server.url().port(), false);
    Contest contest(crowd);
    crowd.join(2);
    contest.joinMatches();
    bool isServed = true;
    auto until = [&](auto done) {
        waitFor([&] {
            if (isServed) contest.playFor(0.001);
            for (auto* talker : {&one, &other})
                if (talker->app) talker->work();
            mouth.work(), microphone.work(), loudspeaker.work();
            return done();
        });
    };
    auto goOn = [&](size_t syllables) {
        until([&, end = microphone.heard.size() + syllables] { return microphone.heard.size() >= end; });
    };
    auto ticketOf = [&](size_t player) { return contest.callTickets(1)[player].text; };
    one.join("no ticket");
    until([&] { return !one.news.empty(); });
    EXPECT_THAT(one.news, ElementsAre(News::Failed));

    one.join(ticketOf(0));
    until([&] { return !one.news.empty(); });
    EXPECT_THAT(one.news, ElementsAre(News::Waiting));
    EXPECT_THAT(heard, ElementsAre()) << "the other player hasn't joined yet";
    other.join(ticketOf(1));
    until([&] { return one.news.size() == 2; });
    EXPECT_THAT(one.news, ElementsAre(News::Waiting, News::Accepted));
    one.join(ticketOf(0)); // joins again, as after a failed attempt
    // The environment variable `SYLLABLES` sets how many syllables are sent, such as 60. The test then prints
    // their delays.
    size_t wanted = size_t(std::max(4, qEnvironmentVariableIntValue("SYLLABLES")));
    until([&] { return heard.size() >= wanted; });
    EXPECT_THAT(one.news, ElementsAre(News::Accepted));
    EXPECT_EQ(other.news.back(), News::Accepted);
    if (wanted > 4) tellWays(microphone.heard, heard);

    // A muted player sends silence. Earlier sound may still arrive for a while.
    for (auto* talker : {&one, &other}) talker->calls().mute(true);
    for (int tries = 0; tries < 10 && (!tries || !heard.empty()); ++tries) {
        heard.clear();
        goOn(3);
    }
    EXPECT_THAT(heard, ElementsAre());
    one.calls().mute(false);
    until([&] { return !heard.empty(); });

    // If the app of one player is closed, the other player must be notified.
    one.app.reset();
    until([&] { return other.news.back() == News::Ended; });
    other.join(ticketOf(1));
    isServed = false;
    server.kill();
    until([&] { return !other.news.empty() && other.news.back() != News::Waiting; });
}

} // namespace
