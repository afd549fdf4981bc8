#include "platform/Mixer.h"

#include <algorithm>
#include <cmath>

namespace {

/// How long a clip of `playOnce` waits for its recording to load. After that, the clip isn't played.
constexpr double LateSeconds = 0.15;

/// Returns how long a volume change takes. Music fades slowly, other sounds as fast as possible without an
/// audible click.
float fadeSeconds(AudioSource source) { return source == AudioSource::Music ? 0.4f : 0.006f; }

/// Returns the sample at a position between two frames of the recording. Interpolates with a curve through
/// the four nearest frames.
float between(const Recording& recording, size_t channel, double at, bool loop) {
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
int16_t limited(float sample) {
    constexpr float knee = 26000, top = 32700;
    float size = std::abs(sample);
    if (size > knee)
        sample = std::copysign(knee + (top - knee) * std::tanh((size - knee) / (top - knee)), sample);
    return int16_t(std::lrint(sample));
}

} // namespace

void Mixer::order(const Order& what) {
    ++orders;
    if (what.what != Pitch) last[size_t(what.source)] = {orders, what.what != Stop && what.what != Pause};
    std::lock_guard lock(door);
    ordered.push_back(what);
}

bool Mixer::isPlaying(AudioSource source) const {
    const Last& latest = last[size_t(source)];
    if (latest.number > obeyed.load(std::memory_order_acquire)) return latest.sounds;
    return sounding.load(std::memory_order_relaxed) >> unsigned(source) & 1;
}

void Mixer::mix(int16_t* to, size_t frames, int rate) {
    // This is the audio thread, which must not wait for the lock. If the `App`'s thread is adding an order
    // right now, the next call of `mix` takes the new orders.
    if (std::unique_lock lock(door, std::try_to_lock); lock) std::swap(ordered, taken);
    for (const Order& order : taken) obey(order);

    sum.assign(2 * frames, 0);
    uint32_t heard = 0;
    for (Voice& voice : voices) {
        if (voice.state == Voice::Free) continue;
        add(voice, frames, rate);
        if (voice.state == Voice::Playing) heard |= 1u << unsigned(voice.source);
    }
    for (size_t i = 0; i < sum.size(); i++) to[i] = limited(sum[i]);

    sounding.store(heard, std::memory_order_relaxed);
    obeyed.fetch_add(taken.size(), std::memory_order_release);
    taken.clear();
}

void Mixer::obey(const Order& order) {
    bool resumed = false;
    for (Voice& voice : voices) {
        if (voice.state == Voice::Free || voice.state == Voice::Ending || voice.source != order.source)
            continue;
        switch (order.what) {
        case Start:
            if (voice.own || voice.state == Voice::Paused) voice.state = Voice::Ending;
            break;
        case Stop:
            voice.state = Voice::Ending;
            break;
        case Pause:
            voice.state = Voice::Paused;
            break;
        case Resume:
            voice.state = Voice::Playing;
            resumed |= voice.own;
            break;
        case Pitch:
            if (voice.own) voice.how.pitch = order.how.pitch;
            break;
        case PlayOnce:
            break;
        }
    }
    Order& mine = own[size_t(order.source)];
    if (order.what == Start) mine = order;
    if (order.what == Start || order.what == PlayOnce) play(order);
    if (order.what == Resume && !resumed && mine.take) play(mine);
}

void Mixer::play(const Order& order) {
    // If all voices are in use, the new clip replaces the short clip that has played longest, because players
    // miss it least.
    auto worth = [](const Voice& voice) {
        return voice.state == Voice::Free ? 1e300 : voice.own && voice.state != Voice::Ending ? -1 : voice.at;
    };
    Voice& voice = *std::max_element(voices.begin(), voices.end(),
                                     [&](const Voice& a, const Voice& b) { return worth(a) < worth(b); });
    voice = {Voice::Playing, order.source, order.what == Start, order.take, order.how};
    // A short sound starts at full volume, because it has a sharp beginning. A loop fades in.
    voice.loud = order.how.loop ? 0 : order.how.volume;
}

void Mixer::add(Voice& voice, size_t frames, int rate) {
    const Recording* recording = voice.take->load(std::memory_order_acquire);
    if (!recording) {
        voice.waited += double(frames) / rate;
        if (voice.state == Voice::Ending || (!voice.own && voice.waited > LateSeconds))
            voice.state = Voice::Free;
        return;
    }
    double step = std::max(0.0, double(voice.how.pitch)) * recording->rate / rate,
           end = double(recording->frames());
    float aim = voice.state == Voice::Playing ? voice.how.volume : 0;
    float fade = 1 / (fadeSeconds(voice.source) * float(rate));
    size_t right = recording->channels == 2 ? 1 : 0;
    for (size_t i = 0; i < frames; i++) {
        if (voice.loud != aim) voice.loud += std::clamp(aim - voice.loud, -fade, fade);
        if (voice.loud == 0 && voice.state != Voice::Playing) break;
        if (voice.at >= end) {
            if (!voice.how.loop || end == 0) {
                voice.state = Voice::Free;
                return;
            }
            voice.at = std::fmod(voice.at, end);
        }
        float left = between(*recording, 0, voice.at, voice.how.loop);
        sum[2 * i] += voice.loud * left;
        sum[2 * i + 1] += voice.loud * (right ? between(*recording, 1, voice.at, voice.how.loop) : left);
        voice.at += step;
    }
    if (voice.state == Voice::Ending && voice.loud == 0) voice.state = Voice::Free;
}
