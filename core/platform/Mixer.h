#pragma once

#include "platform/Audio.h"
#include "platform/Wav.h"

#include <array>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <vector>

/// Mixes all clips that the sound sources play into one stream.
///
/// Two threads use the mixer. The `App`'s thread orders clips to start or stop, and asks what is playing. The
/// audio thread fetches samples. Neither thread waits for the other's work. The volume never jumps, because
/// players would hear a click.
class Mixer {
public:
    /// A recording, or null while its file is being loaded. A `Take` must outlive the mixer.
    using Take = std::atomic<const Recording*>;

    // --- For the `App`'s thread: the same functions as in `Audio`

    void start(AudioSource source, const Take& take, Audio::How how) { order({Start, source, &take, how}); }
    void playOnce(AudioSource source, const Take& take, float volume) {
        order({PlayOnce, source, &take, {.volume = volume}});
    }
    void stop(AudioSource source) { order({Stop, source}); }
    void pause(AudioSource source) { order({Pause, source}); }
    void resume(AudioSource source) { order({Resume, source}); }
    void setPitch(AudioSource source, float pitch) { order({Pitch, source, nullptr, {.pitch = pitch}}); }
    bool isPlaying(AudioSource source) const;

    // --- For the audio thread

    /// Writes the next frames, each with a left and a right sample. `rate` is the number of frames per
    /// second.
    void mix(int16_t* to, size_t frames, int rate);

private:
    enum What : uint8_t { Start, PlayOnce, Stop, Pause, Resume, Pitch };
    struct Order {
        What what;
        AudioSource source;
        const Take* take = nullptr;
        Audio::How how = {};
    };

    /// One clip that is being played.
    struct Voice {
        enum State : uint8_t { Free, Playing, Paused, Ending } state = Free;
        AudioSource source = {};
        bool own = false; ///< true for the source's main clip, false for other clips
        const Take* take = nullptr;
        Audio::How how;
        double at = 0;     ///< position in the recording, in frames
        float loud = 0;    ///< current volume, which moves gradually towards the wanted volume
        double waited = 0; ///< seconds spent waiting for the recording to load
    };

    void order(const Order& what);
    void obey(const Order& order);
    void play(const Order& order);
    void add(Voice& voice, size_t frames, int rate);

    std::mutex door; ///< locked only while orders are passed to the audio thread
    std::vector<Order> ordered;
    struct Last {
        uint64_t number = 0;
        bool sounds = false;
    };
    uint64_t orders = 0;
    std::array<Last, AudioSources> last; ///< the latest order for each source, except changes of pitch

    std::atomic<uint64_t> obeyed = 0;
    std::atomic<uint32_t> sounding = 0; ///< one bit for each source that is playing

    std::vector<Order> taken;
    std::array<Order, AudioSources> own{}; ///< main clip of each source, which `resume` can play again
    std::array<Voice, 48> voices;
    std::vector<float> sum;
};
