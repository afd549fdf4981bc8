#include "app/voice/Talk.h"

#include "wire/CallProtocol.h"
#include "wire/Protocol.h"

#include <QAudioSource>
#include <QMediaDevices>

#include <opus.h>

using namespace std::chrono_literals;

namespace {

constexpr int BitsPerSecond = 24000, Complexity = 5;
constexpr int MicrophoneBuffer = 10'000; ///< microseconds
constexpr auto LongestSilence = 300ms, RetryDelay = 1000ms;
constexpr float FadeSeconds = 0.01f;

OpusEncoder* newEncoder() {
    auto* encoder = opus_encoder_create(EchoCanceller::Rate, 1, OPUS_APPLICATION_VOIP, nullptr);
    opus_encoder_ctl(encoder, OPUS_SET_BITRATE(BitsPerSecond));
    opus_encoder_ctl(encoder, OPUS_SET_COMPLEXITY(Complexity));
    return encoder;
}

} // namespace

Talk::Talk(AudioOutput& output, std::unique_ptr<Connection> toServer, const std::string& ticket,
           std::function<void(News)> onNews)
    : output(output), connection(std::move(toServer)), ticket(ticket), onNews(std::move(onNews)),
      encoder(newEncoder(), opus_encoder_destroy),
      decoder(opus_decoder_create(Rate, 1, nullptr), opus_decoder_destroy) {
    clock.start();
    // While the microphone provides no sound, this timer sends silence. Otherwise, the other device would
    // consider the connection lost.
    silenceTimer.setTimerType(Qt::PreciseTimer);
    silenceTimer.setInterval(CallProtocol::VoiceMs);
    connect(&silenceTimer, &QTimer::timeout, this, &Talk::sendSilence);
    output.setVoiceMixer(this); // calls `mixVoice` whenever the loudspeaker needs sound
}

Talk::~Talk() { output.setVoiceMixer(nullptr); }

void Talk::hangUp() { connection->send({char(CallProtocol::Bye)}); }

bool Talk::processFrames() {
    while (auto frame = connection->receive()) {
        lastFrameAt = now();
        switch (frame->empty() ? 0 : frame->front()) {
        case CallProtocol::Voice:
            if (buffer && frame->size() > CallProtocol::VoiceHead) {
                uint32_t number = 0; // the frame's number is sent with the lowest byte first
                for (size_t i = CallProtocol::VoiceHead - 1; i > 0; --i)
                    number = number << 8 | uint8_t((*frame)[i]);
                buffer->addFrame(number, frame->substr(CallProtocol::VoiceHead), now());
            }
            break;
        case CallProtocol::Ticket: // the server asks for the ticket of this call
            connection->send(char(CallProtocol::Ticket) + ticket);
            break;
        case CallProtocol::Waiting: // the other player isn't connected
            buffer.reset();
            silenceTimer.stop();
            reportOnce(News::Waiting);
            break;
        case CallProtocol::Accepted: // both players are connected
            startVoice();
            break;
        case CallProtocol::Ended:
            onNews(News::Ended);
            return false;
        }
    }
    // The other player's device sends frames even while its microphone is muted. If none have arrived for a
    // while, the connection is lost.
    bool isLost = buffer && now() - lastFrameAt > Protocol::SilenceSeconds * 1000;
    if (connection->isOpen() && !isLost) return true;
    bool hasJoined = lastNews.has_value();
    onNews(hasJoined ? News::Ended : News::Failed);
    return false;
}

void Talk::startVoice() {
    buffer.emplace([this](auto* frame, auto to) { decode(frame, to); });
    opus_decoder_ctl(decoder.get(), OPUS_RESET_STATE);
    silenceTimer.start();
    reportOnce(News::Accepted);
}

void Talk::reportOnce(News news) {
    bool isRepeated = lastNews == news;
    lastNews = news;
    if (!isRepeated) onNews(news);
}

// --- From the microphone to the other player

void Talk::changeMicrophone() {
    if (microphone && QMediaDevices::defaultAudioInput() != device) openMicrophone();
}

void Talk::openMicrophone() {
    microphone.reset();
    recorded.clear();
    device = QMediaDevices::defaultAudioInput();
    if (!AudioOutput::isAvailable(device)) return;
    QAudioFormat format;
    microphoneRate = device.preferredFormat().sampleRate();
    format.setSampleRate(microphoneRate);
    format.setChannelCount(1);
    format.setSampleFormat(QAudioFormat::Int16);
    microphone = std::make_unique<QAudioSource>(device, format);
    microphone->setBufferSize(format.bytesForDuration(MicrophoneBuffer));
    microphoneStream = microphone->start(); // null if the microphone can't be used
    if (microphoneStream) connect(microphoneStream, &QIODevice::readyRead, this, &Talk::readMicrophone);
}

/// Sends silence to the other player while there is no sound from the microphone, for example because it was
/// unplugged. Also tries to open the microphone, but only after the player has unmuted it.
void Talk::sendSilence() {
    if (!soundDeadline.hasExpired()) return;
    if (!isMuted && nextTry.hasExpired()) {
        openMicrophone();
        nextTry.setRemainingTime(RetryDelay);
    }
    sendSound(std::vector<int16_t>(Frame));
}

// Sends the recorded sound to the other player. The echo canceller needs it in chunks of 10 ms.
void Talk::readMicrophone() {
    auto bytes = microphoneStream->readAll();
    auto* samples = reinterpret_cast<const int16_t*>(bytes.constData());
    recorded.insert(recorded.end(), samples, samples + bytes.size() / 2);
    if (!buffer) return recorded.clear();           // the other player isn't in the call
    soundDeadline.setRemainingTime(LongestSilence); // after this time without sound, `sendSilence` takes over
    size_t chunkSize = EchoCanceller::chunkSize(microphoneRate), processed = 0;
    for (; processed + chunkSize <= recorded.size(); processed += chunkSize) {
        auto clean = canceller.clean(std::span(recorded).subspan(processed, chunkSize));
        sendSound(isMuted ? std::vector<int16_t>(clean.size()) : std::vector(clean.begin(), clean.end()));
    }
    recorded.erase(recorded.begin(), recorded.begin() + ptrdiff_t(processed));
}

// Compresses the sound with Opus, and sends it in frames of 20 ms.
void Talk::sendSound(std::span<const int16_t> sound) {
    unsent.insert(unsent.end(), sound.begin(), sound.end());
    for (; unsent.size() >= Frame; unsent.erase(unsent.begin(), unsent.begin() + Frame)) {
        unsigned char packet[CallProtocol::LargestVoice - CallProtocol::VoiceHead];
        int size = opus_encode(encoder.get(), unsent.data(), int(Frame), packet, sizeof packet);
        std::string frame{char(CallProtocol::Voice)}; // then the frame's number, lowest byte first
        for (int shift = 0; shift < 32; shift += 8) frame += char(frameNumber >> shift);
        ++frameNumber;
        // If the connection is too slow, drop the frame, because late sound is useless.
        if (size > 0 && connection->backlog() < CallProtocol::MostWaiting)
            connection->send(frame.append(reinterpret_cast<char*>(packet), size_t(size)));
    }
}

// --- From the other player to the loudspeaker

/// Decodes a frame. For a lost frame, `frame` is null, and Opus continues the last sound.
void Talk::decode(const std::string* frame, std::span<int16_t> samples) {
    auto* bytes = frame ? reinterpret_cast<const unsigned char*>(frame->data()) : nullptr;
    int count = opus_decode(decoder.get(), bytes, frame ? int(frame->size()) : 0, samples.data(),
                            int(samples.size()), 0);
    std::fill(samples.begin() + std::max(count, 0), samples.end(), int16_t(0)); // frames may be invalid
}

void Talk::mixVoice(std::span<int16_t> samples, int rate, double latency) {
    // The device may need another sample rate than the voice has. So move through the voice in fractions of a
    // sample, and interpolate between its samples.
    double step = double(Rate) / rate;
    float fade = 1 / (FadeSeconds * float(rate)); // a sudden change of the volume would be heard as a click
    for (size_t i = 0; buffer && i + 1 < samples.size(); i += 2, position += step) {
        while (size_t(position) + 1 >= voice.size()) { // the next frame of the voice is needed
            auto playedCount = std::min(size_t(position), voice.size());
            voice.erase(voice.begin(), voice.begin() + ptrdiff_t(playedCount));
            position -= double(playedCount);
            voice.resize(voice.size() + Frame);
            buffer->play(now(), std::span(voice).last(Frame));
        }
        auto index = size_t(position);
        auto fraction = float(position - double(index));
        gain += std::clamp(volume - gain, -fade, fade);
        float sound = gain * (float(voice[index]) + fraction * float(voice[index + 1] - voice[index]));
        for (auto& sample : samples.subspan(i, 2))
            sample = int16_t(std::clamp(float(sample) + sound, -32768.f, 32767.f));
    }
    canceller.addPlayed(samples, rate, latency);
}
