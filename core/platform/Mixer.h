#pragma once

#include "platform/Audio.h"
#include "platform/Wav.h"

#include <array>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <vector>

/// Mixes all that the sources play into one stream.
///
/// Two threads share it. The game's gives orders and asks; the machine's fetches samples. Neither waits for
/// the other, and no volume jumps, since an ear hears that as a click.
class Mixer {
public:
    /// A recording, or none while it is still being read. What is ordered meanwhile starts when it is there;
    /// a single play that would come too late to fit what it belongs to is left out. It outlives the mixer.
    using Take = std::atomic<const Recording*>;

    // --- The game's thread; as in Audio

    void start(AudioSource source, const Take& take, Audio::How how) { order({Start, source, &take, how}); }
    void playOnce(AudioSource source, const Take& take, float volume) {
        order({PlayOnce, source, &take, {.volume = volume}});
    }
    void stop(AudioSource source) { order({Stop, source}); }
    void pause(AudioSource source) { order({Pause, source}); }
    void resume(AudioSource source) { order({Resume, source}); }
    void setPitch(AudioSource source, float pitch) { order({Pitch, source, nullptr, {.pitch = pitch}}); }
    bool isPlaying(AudioSource source) const;

    // --- The machine's thread

    /// Writes the next frames, each a left and a right sample. `rate` is how many make a second.
    void mix(int16_t* to, size_t frames, int rate);

private:
    enum What : uint8_t { Start, PlayOnce, Stop, Pause, Resume, Pitch };
    struct Order {
        What what;
        AudioSource source;
        const Take* take = nullptr;
        Audio::How how = {};
    };

    /// One clip being played.
    struct Voice {
        enum State : uint8_t { Free, Playing, Paused, Ending } state = Free;
        AudioSource source = {};
        bool own = false; ///< the source's own clip, not one laid over it
        const Take* take = nullptr;
        Audio::How how;
        double at = 0;     ///< frame of the recording
        float loud = 0;    ///< moves towards the volume that the state asks for
        double waited = 0; ///< seconds for the recording
    };

    void order(const Order& what);
    void obey(const Order& order);
    void play(const Order& order);
    void add(Voice& voice, size_t frames, int rate);

    std::mutex door; ///< held only to hand the orders over
    std::vector<Order> ordered;
    struct Last {
        uint64_t number = 0;
        bool sounds = false;
    };
    uint64_t orders = 0;
    std::array<Last, AudioSources> last; ///< the latest order of each source that changes what is heard

    std::atomic<uint64_t> obeyed = 0;
    std::atomic<uint32_t> sounding = 0; ///< a bit for each source

    std::vector<Order> taken;
    std::array<Order, AudioSources> own{}; ///< what each source would play again
    std::array<Voice, 48> voices;
    std::vector<float> sum;
};
