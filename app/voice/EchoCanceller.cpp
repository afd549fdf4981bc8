#include "app/voice/EchoCanceller.h"

#include <algorithm>
#include <cmath>

#if __has_include(<webrtc/modules/audio_processing/include/audio_processing.h>)
// For version 0.3 of the WebRTC library, which is in Debian 12.
#include <webrtc/modules/audio_processing/include/audio_processing.h>

static auto makeProcessing() {
    webrtc::Config config;
    // Both options help if the delay that `set_stream_delay_ms` reports isn't exact. The first one recognises
    // echoes over a longer time, and the second one measures the delay in the sound itself.
    config.Set<webrtc::ExtendedFilter>(new webrtc::ExtendedFilter(true));
    config.Set<webrtc::DelayAgnostic>(new webrtc::DelayAgnostic(true));
    std::unique_ptr<webrtc::AudioProcessing> processing(webrtc::AudioProcessing::Create(config));
    processing->high_pass_filter()->Enable(true);
    // The compensation would need to know how the clocks of the microphone and the loudspeaker differ.
    processing->echo_cancellation()->enable_drift_compensation(false);
    processing->echo_cancellation()->Enable(true);
    processing->noise_suppression()->Enable(true);
    return processing;
}
#else
// For version 1.3 of the WebRTC library, which is in Debian 13.
#include <modules/audio_processing/include/audio_processing.h>

static auto makeProcessing() {
    webrtc::AudioProcessing::Config config;
    config.high_pass_filter.enabled = config.echo_canceller.enabled = config.noise_suppression.enabled = true;
    rtc::scoped_refptr<webrtc::AudioProcessing> processing(webrtc::AudioProcessingBuilder().Create());
    processing->ApplyConfig(config);
    return processing;
}
#endif

namespace {

/// The microphone's delay in milliseconds.
constexpr double MicrophoneDelay = 15;
constexpr float Loudest = 32768;

} // namespace

struct EchoCanceller::Library {
    decltype(makeProcessing()) processing = makeProcessing();
};

EchoCanceller::EchoCanceller() : library(std::make_unique<Library>()) {}

EchoCanceller::~EchoCanceller() = default;

void EchoCanceller::addPlayed(std::span<const int16_t> samples, int rate, double latency) {
    if (rate != playedRate) played.clear();
    playedRate = rate;
    delay = latency + MicrophoneDelay; // until this sound can be heard in the microphone's recording
    webrtc::StreamConfig stream(rate, 1);
    for (size_t at = 0; at + 1 < samples.size(); at += 2) {
        float average = float(samples[at] + samples[at + 1]) / 2; // of the left and the right sample
        played.push_back(average / Loudest);
        if (played.size() < stream.num_frames()) continue;
        float* channel = played.data();
        // Shows the library which sound `clean` has to remove. The library processes 10 ms at a time.
        library->processing->ProcessReverseStream(&channel, stream, stream, &channel);
        played.clear();
    }
}

std::span<const int16_t> EchoCanceller::clean(std::span<const int16_t> recorded) {
    // `recorded` always lasts 10 ms, so its size determines its sample rate. The library converts the sound
    // to `Rate`.
    webrtc::StreamConfig inputFormat(int(recorded.size()) * 1000 / ChunkMs, 1), outputFormat(Rate, 1);
    input.assign(std::max(inputFormat.num_frames(), outputFormat.num_frames()), 0);
    std::ranges::transform(recorded, input.begin(), [](int16_t sample) { return float(sample) / Loudest; });
    float* channel = input.data();
    // The time after which the loudspeaker's sound can be heard in the recording.
    library->processing->set_stream_delay_ms(int(delay));
    library->processing->ProcessStream(&channel, inputFormat, outputFormat, &channel);
    output.resize(outputFormat.num_frames());
    for (size_t i = 0; i < output.size(); ++i)
        output[i] = int16_t(std::lrint(std::clamp(input[i] * Loudest, -Loudest, Loudest - 1)));
    return output;
}
