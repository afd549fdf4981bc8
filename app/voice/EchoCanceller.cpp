#include "app/voice/EchoCanceller.h"

#include <webrtc/modules/audio_processing/include/audio_processing.h>

#include <algorithm>
#include <cmath>

namespace {

/// How old the microphone's sound is when it gets here, in milliseconds.
constexpr double MicrophoneDelay = 15;
constexpr float Loudest = 32768;

} // namespace

struct EchoCanceller::Library {
    std::unique_ptr<webrtc::AudioProcessing> processing;
};

EchoCanceller::EchoCanceller() : library(std::make_unique<Library>()) {
    webrtc::Config config;
    config.Set<webrtc::ExtendedFilter>(new webrtc::ExtendedFilter(true));
    config.Set<webrtc::DelayAgnostic>(new webrtc::DelayAgnostic(true));
    auto& own = library->processing;
    own.reset(webrtc::AudioProcessing::Create(config));
    own->high_pass_filter()->Enable(true);
    own->echo_cancellation()->enable_drift_compensation(false);
    own->echo_cancellation()->Enable(true);
    own->noise_suppression()->Enable(true);
}

EchoCanceller::~EchoCanceller() = default;

void EchoCanceller::play(std::span<const int16_t> samples, int rate, double ahead) {
    if (std::exchange(playedRate, rate) != rate) played.clear();
    delay = ahead + MicrophoneDelay;
    webrtc::StreamConfig stream(rate, 1);
    for (size_t at = 0; at + 1 < samples.size(); at += 2) {
        played.push_back(float(samples[at] + samples[at + 1]) / 2 / Loudest);
        if (played.size() < stream.num_frames()) continue;
        float* channel = played.data();
        library->processing->ProcessReverseStream(&channel, stream, stream, &channel);
        played.clear();
    }
}

std::span<const int16_t> EchoCanceller::clean(std::span<const int16_t> heard) {
    webrtc::StreamConfig from(int(heard.size()) * 1000 / PartMs, 1), to(Rate, 1);
    in.assign(std::max(from.num_frames(), to.num_frames()), 0);
    std::ranges::transform(heard, in.begin(), [](int16_t sample) { return float(sample) / Loudest; });
    float* channel = in.data();
    library->processing->set_stream_delay_ms(int(delay));
    library->processing->ProcessStream(&channel, from, to, &channel);
    out.resize(to.num_frames());
    for (size_t i = 0; i < out.size(); ++i)
        out[i] = int16_t(std::lrint(std::clamp(in[i] * Loudest, -Loudest, Loudest - 1)));
    return out;
}
