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
constexpr auto LongestSilence = 300ms, BetweenTries = 1000ms;
constexpr float FadeSeconds = 0.01f;

OpusEncoder* newEncoder() {
    auto* encoder = opus_encoder_create(EchoCanceller::Rate, 1, OPUS_APPLICATION_VOIP, nullptr);
    opus_encoder_ctl(encoder, OPUS_SET_BITRATE(BitsPerSecond));
    opus_encoder_ctl(encoder, OPUS_SET_COMPLEXITY(Complexity));
    return encoder;
}

} // namespace

Talk::Talk(AudioOutput& output, std::unique_ptr<Connection> toServer, const std::string& ticket,
           std::function<void(News)> tell)
    : output(output), connection(std::move(toServer)), ticket(ticket), tell(std::move(tell)),
      encoder(newEncoder(), opus_encoder_destroy),
      decoder(opus_decoder_create(Rate, 1, nullptr), opus_decoder_destroy) {
    clock.start();
    beats.setTimerType(Qt::PreciseTimer);
    beats.setInterval(CallProtocol::VoiceMs);
    connect(&beats, &QTimer::timeout, this, &Talk::beat);
    output.accompany(this);
}

Talk::~Talk() { output.accompany(nullptr); }

void Talk::hangUp() { connection->send({char(CallProtocol::Bye)}); }

bool Talk::look() {
    while (auto frame = connection->receive()) {
        heardOf = now();
        switch (frame->empty() ? 0 : frame->front()) {
        case CallProtocol::Voice:
            if (buffer && frame->size() > CallProtocol::VoiceHead) {
                uint32_t number = 0;
                for (size_t i = CallProtocol::VoiceHead - 1; i > 0; --i)
                    number = number << 8 | uint8_t((*frame)[i]);
                buffer->arrive(number, frame->substr(CallProtocol::VoiceHead), now());
            }
            break;
        case CallProtocol::Ticket:
            connection->send(char(CallProtocol::Ticket) + ticket);
            break;
        case CallProtocol::Waiting:
            buffer.reset();
            beats.stop();
            if (std::exchange(told, News::Waiting) != News::Waiting) tell(News::Waiting);
            break;
        case CallProtocol::Accepted:
            begin();
            break;
        case CallProtocol::Ended:
            tell(News::Ended);
            return false;
        }
    }
    // The other player's device sends frames even while its microphone is muted. If none have arrived for a
    // while, the connection is lost.
    bool isDead = buffer && now() - heardOf > Protocol::SilenceSeconds * 1000;
    if (connection->isOpen() && !isDead) return true;
    tell(told ? News::Ended : News::Failed);
    return false;
}

void Talk::begin() {
    buffer.emplace([this](auto* frame, auto to) { decode(frame, to); });
    opus_decoder_ctl(decoder.get(), OPUS_RESET_STATE);
    beats.start();
    if (std::exchange(told, News::Accepted) != News::Accepted) tell(News::Accepted);
}

// --- From the microphone to the other player

void Talk::changeMicrophone() {
    if (microphone && QMediaDevices::defaultAudioInput() != device) openMicrophone();
}

void Talk::openMicrophone() {
    microphone.reset();
    heard.clear();
    device = QMediaDevices::defaultAudioInput();
    if (!AudioOutput::isThere(device)) return;
    QAudioFormat format;
    format.setSampleRate(heardRate = device.preferredFormat().sampleRate());
    format.setChannelCount(1);
    format.setSampleFormat(QAudioFormat::Int16);
    microphone = std::make_unique<QAudioSource>(device, format);
    microphone->setBufferSize(format.bytesForDuration(MicrophoneBuffer));
    if ((from = microphone->start())) connect(from, &QIODevice::readyRead, this, &Talk::listen);
}

/// Sends silence to the other player while there is no sound from the microphone, for example because it was
/// unplugged. Also tries to open the microphone, but only after the player has unmuted it.
void Talk::beat() {
    if (!silence.hasExpired()) return;
    if (!isMuted && nextTry.hasExpired()) {
        openMicrophone();
        nextTry.setRemainingTime(BetweenTries);
    }
    say(std::vector<int16_t>(Frame));
}

void Talk::listen() {
    auto bytes = from->readAll();
    auto* samples = reinterpret_cast<const int16_t*>(bytes.constData());
    heard.insert(heard.end(), samples, samples + bytes.size() / 2);
    if (!buffer) return heard.clear(); // the other player isn't in the call
    silence.setRemainingTime(LongestSilence);
    size_t part = EchoCanceller::partOf(heardRate), done = 0;
    for (; done + part <= heard.size(); done += part) {
        auto clean = canceller.clean(std::span(heard).subspan(done, part));
        say(isMuted ? std::vector<int16_t>(clean.size()) : std::vector(clean.begin(), clean.end()));
    }
    heard.erase(heard.begin(), heard.begin() + ptrdiff_t(done));
}

void Talk::say(std::span<const int16_t> sound) {
    said.insert(said.end(), sound.begin(), sound.end());
    for (; said.size() >= Frame; said.erase(said.begin(), said.begin() + Frame)) {
        unsigned char packet[CallProtocol::LargestVoice - CallProtocol::VoiceHead];
        int size = opus_encode(encoder.get(), said.data(), int(Frame), packet, sizeof packet);
        std::string frame{char(CallProtocol::Voice)};
        for (int shift = 0; shift < 32; shift += 8) frame += char(number >> shift);
        ++number;
        if (size > 0 && connection->backlog() < CallProtocol::MostWaiting)
            connection->send(frame.append(reinterpret_cast<char*>(packet), size_t(size)));
    }
}

// --- From the other player to the loudspeaker

void Talk::decode(const std::string* frame, std::span<int16_t> to) {
    auto* bytes = frame ? reinterpret_cast<const unsigned char*>(frame->data()) : nullptr;
    int count =
        opus_decode(decoder.get(), bytes, frame ? int(frame->size()) : 0, to.data(), int(to.size()), 0);
    std::fill(to.begin() + std::max(count, 0), to.end(), int16_t(0)); // frames may be invalid
}

void Talk::join(std::span<int16_t> samples, int rate, double ahead) {
    double step = double(Rate) / rate;
    float fade = 1 / (FadeSeconds * float(rate));
    for (size_t i = 0; buffer && i + 1 < samples.size(); i += 2, at += step) {
        while (size_t(at) + 1 >= voice.size()) {
            auto passed = std::min(size_t(at), voice.size());
            voice.erase(voice.begin(), voice.begin() + ptrdiff_t(passed));
            at -= double(passed);
            voice.resize(voice.size() + Frame);
            buffer->play(now(), std::span(voice).last(Frame));
        }
        auto whole = size_t(at);
        auto part = float(at - double(whole));
        loud += std::clamp(volume - loud, -fade, fade);
        float sound = loud * (float(voice[whole]) + part * float(voice[whole + 1] - voice[whole]));
        for (auto& sample : samples.subspan(i, 2))
            sample = int16_t(std::clamp(float(sample) + sound, -32768.f, 32767.f));
    }
    canceller.play(samples, rate, ahead);
}
