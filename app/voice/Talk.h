#pragma once

#include "app/AudioOutput.h"
#include "app/voice/EchoCanceller.h"
#include "platform/Connection.h"
#include "shared/services/AudioCalls.h"
#include "wire/JitterBuffer.h"

#include <QAudioDevice>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QTimer>

#include <optional>

class QAudioSource;
class QIODevice;
struct OpusDecoder;
struct OpusEncoder;

/// A voice call with another player. Runs on the thread that plays the sound.
class Talk : public QObject, AudioOutput::VoiceMixer {
public:
    using News = AudioCalls::CallStatus;

    Talk(AudioOutput& output, std::unique_ptr<Connection> connection, const std::string& ticket,
         std::function<void(News)> onNews);
    ~Talk() override;

    void mute(bool on) { isMuted = on; }
    void setVolume(float partner) { volume = partner; }
    /// Processes all frames that have arrived from the server. Returns false if the voice call is over.
    bool processFrames();
    /// Ends the call for both players. If the connection only closes, the other player waits for this device
    /// to reconnect.
    void hangUp();
    /// Call this when the system's default microphone may have changed.
    void changeMicrophone();

private:
    static constexpr int Rate = EchoCanceller::Rate;
    static constexpr size_t Frame = Rate / 1000 * JitterBuffer::FrameMs;

    void startVoice();
    /// Calls `onNews`, unless the last notification was the same.
    void reportOnce(News news);
    void openMicrophone();
    void readMicrophone();
    void sendSilence();
    void sendSound(std::span<const int16_t> sound);
    void decode(const std::string* frame, std::span<int16_t> samples);
    void mixVoice(std::span<int16_t> samples, int rate, double latency) override;
    double now() const { return double(clock.nsecsElapsed()) / 1e6; }

    AudioOutput& output;
    std::unique_ptr<Connection> connection;
    const std::string ticket;
    const std::function<void(News)> onNews;
    std::optional<News> lastNews;
    QElapsedTimer clock;
    double lastFrameAt = 0;

    // --- Sending the microphone's sound to the other player

    EchoCanceller canceller;
    std::unique_ptr<OpusEncoder, void (*)(OpusEncoder*)> encoder;
    QAudioDevice device;
    std::unique_ptr<QAudioSource> microphone;
    QIODevice* microphoneStream = nullptr; ///< owned by `microphone`
    int microphoneRate = 0;
    std::vector<int16_t> recorded, unsent;
    uint32_t frameNumber = 0;
    bool isMuted = false;
    QTimer silenceTimer;
    QDeadlineTimer soundDeadline, nextTry;

    // --- Playing the other player's voice

    std::unique_ptr<OpusDecoder, void (*)(OpusDecoder*)> decoder;
    std::optional<JitterBuffer> buffer; ///< exists while the other player is in the call
    std::vector<int16_t> voice;
    double position = 0; ///< position in `voice`
    float volume = 1, gain = 1;
};
