#include "platform/Mixer.h"

#include <algorithm>
#include <cmath>

namespace {

/// How long a clip of `playOnce` waits for its recording to load. After that, the clip isn't played.
constexpr double LateSeconds = 0.15;

/// Returns how long a volume change takes. Music fades slowly, other sounds as fast as possible without an
/// audible click.
float fadeSeconds(AudioSource source) { return source == AudioSource::Music ? 0.4f : 0.006f; }

/// Returns the sample at a position between two frames of the recording. Interpolates with a Catmull-Rom
/// spline through the four nearest frames.
float interpolate(const Recording& recording, size_t channel, double at, bool loop) {
    auto frames = ptrdiff_t(recording.frames()), whole = ptrdiff_t(at);
    auto sample = [&](ptrdiff_t frame) {
        if (frame < 0 || frame >= frames) {
            if (!loop) return 0.f;
            frame = (frame + frames) % frames;
        }
        return float(recording.samples[size_t(frame * recording.channels) + channel]);
    };
    auto part = float(at - double(whole));
    float a = sample(whole - 1), b = sample(whole), c = sample(whole + 1), d = sample(whole + 2);
    return b + 0.5f * part * (c - a + part * (2 * a - 5 * b + 4 * c - d + part * (3 * (b - c) + d - a)));
}

/// Limits the sum of many loud clips smoothly. Samples below the limit don't change.
int16_t limitSample(float sample) {
    constexpr float knee = 26000, top = 32700;
    float size = std::abs(sample);
    if (size > knee)
        sample = std::copysign(knee + (top - knee) * std::tanh((size - knee) / (top - knee)), sample);
    return int16_t(std::lrint(sample));
}

} // namespace

void Mixer::enqueue(const Command& command) {
    ++commandCount;
    bool willPlay = command.type != Stop && command.type != Pause;
    if (command.type != Pitch) latestCommands[size_t(command.source)] = {commandCount, willPlay};
    std::lock_guard lock(queueMutex);
    queue.push_back(command);
}

bool Mixer::isPlaying(AudioSource source) const {
    const LatestCommand& latest = latestCommands[size_t(source)];
    bool isWaiting = latest.number > executedCount.load(std::memory_order_acquire);
    if (isWaiting) return latest.willPlay;
    return playingSources.load(std::memory_order_relaxed) >> unsigned(source) & 1; // one bit for each source
}

void Mixer::mix(int16_t* to, size_t frames, int rate) {
    // This is the audio thread, which must not wait for the lock. If the `App`'s thread is adding a
    // command right now, the next call of `mix` takes the new commands.
    if (std::unique_lock lock(queueMutex, std::try_to_lock); lock) std::swap(queue, received);
    for (const Command& command : received) execute(command);

    mixed.assign(2 * frames, 0);
    uint32_t nowPlaying = 0;
    for (Voice& voice : voices) {
        if (voice.state == Voice::Free) continue;
        mixVoice(voice, frames, rate);
        if (voice.state == Voice::Playing) nowPlaying |= 1u << unsigned(voice.source);
    }
    for (size_t i = 0; i < mixed.size(); i++) to[i] = limitSample(mixed[i]);

    // For `isPlaying`. The count shows which commands have already had an effect on `playingSources`.
    playingSources.store(nowPlaying, std::memory_order_relaxed);
    executedCount.fetch_add(received.size(), std::memory_order_release);
    received.clear();
}

/// Applies a command of the game to the clips of one source.
void Mixer::execute(const Command& command) {
    bool isMainClipResumed = false;
    for (Voice& voice : voices) {
        if (voice.state == Voice::Free || voice.state == Voice::Ending || voice.source != command.source)
            continue;
        switch (command.type) {
        case Start: // replaces the main clip, and ends a pause without resuming the paused clips
            if (voice.isMainClip || voice.state == Voice::Paused) voice.state = Voice::Ending;
            break;
        case Stop:
            voice.state = Voice::Ending;
            break;
        case Pause:
            voice.state = Voice::Paused;
            break;
        case Resume:
            voice.state = Voice::Playing;
            isMainClipResumed |= voice.isMainClip;
            break;
        case Pitch:
            if (voice.isMainClip) voice.options.pitch = command.options.pitch;
            break;
        case PlayOnce: // doesn't change the clips that are already playing
            break;
        }
    }
    Command& mainClip = mainClips[size_t(command.source)];
    if (command.type == Start) mainClip = command;
    if (command.type == Start || command.type == PlayOnce) play(command);
    // The main clip has ended or was stopped, so play it again.
    if (command.type == Resume && !isMainClipResumed && mainClip.recording) play(mainClip);
}

void Mixer::play(const Command& command) {
    // If all voices are in use, the new clip replaces the short clip that has played longest, because players
    // miss it least.
    auto replaceability = [](const Voice& voice) {
        constexpr double First = 1e300, Last = -1; // above and below all positions
        if (voice.state == Voice::Free) return First;
        if (voice.isMainClip && voice.state != Voice::Ending) return Last;
        return voice.position;
    };
    Voice& voice = *std::max_element(voices.begin(), voices.end(), [&](const Voice& a, const Voice& b) {
        return replaceability(a) < replaceability(b);
    });
    voice = {Voice::Playing, command.source, /*isMainClip=*/command.type == Start, command.recording,
             command.options};
    // A short sound starts at full volume, because it has a sharp beginning. A loop fades in.
    voice.currentVolume = command.options.loop ? 0 : command.options.volume;
}

/// Adds the next samples of one clip to the mix.
void Mixer::mixVoice(Voice& voice, size_t frames, int rate) {
    const Recording* recording = voice.recording->load(std::memory_order_acquire);
    if (!recording) { // the file is still being loaded
        // A short clip that would start too late isn't played.
        voice.waitedSeconds += double(frames) / rate;
        if (voice.state == Voice::Ending || (!voice.isMainClip && voice.waitedSeconds > LateSeconds))
            voice.state = Voice::Free;
        return;
    }
    double step = std::max(0.0, double(voice.options.pitch)) * recording->rate / rate,
           end = double(recording->frames());
    float targetVolume = voice.state == Voice::Playing ? voice.options.volume : 0;
    float volumeStep = 1 / (fadeSeconds(voice.source) * float(rate));
    bool isStereo = recording->channels == 2;
    for (size_t i = 0; i < frames; i++) {
        if (voice.currentVolume != targetVolume)
            voice.currentVolume += std::clamp(targetVolume - voice.currentVolume, -volumeStep, volumeStep);
        if (voice.currentVolume == 0 && voice.state != Voice::Playing) break; // the fade-out is complete
        if (voice.position >= end) {
            if (!voice.options.loop || end == 0) {
                voice.state = Voice::Free;
                return;
            }
            voice.position = std::fmod(voice.position, end);
        }
        float left = interpolate(*recording, 0, voice.position, voice.options.loop);
        float right = isStereo ? interpolate(*recording, 1, voice.position, voice.options.loop) : left;
        mixed[2 * i] += voice.currentVolume * left;
        mixed[2 * i + 1] += voice.currentVolume * right;
        voice.position += step;
    }
    if (voice.state == Voice::Ending && voice.currentVolume == 0) voice.state = Voice::Free;
}
