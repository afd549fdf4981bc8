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
    /// A recording, or null while its file is being loaded. A `RecordingSlot` must outlive the mixer.
    using RecordingSlot = std::atomic<const Recording*>;

    // --- For the `App`'s thread: the same functions as in `Audio`

    void start(AudioSource source, const RecordingSlot& recording, Audio::PlayOptions options) {
        enqueue({Start, source, &recording, options});
    }
    void playOnce(AudioSource source, const RecordingSlot& recording, float volume) {
        enqueue({PlayOnce, source, &recording, {.volume = volume}});
    }
    void stop(AudioSource source) { enqueue({Stop, source}); }
    void pause(AudioSource source) { enqueue({Pause, source}); }
    void resume(AudioSource source) { enqueue({Resume, source}); }
    void setPitch(AudioSource source, float pitch) { enqueue({Pitch, source, nullptr, {.pitch = pitch}}); }
    bool isPlaying(AudioSource source) const;

    // --- For the audio thread

    /// Writes the next frames, each with a left and a right sample. `rate` is the number of frames per
    /// second.
    void mix(int16_t* to, size_t frames, int rate);

private:
    enum CommandType : uint8_t { Start, PlayOnce, Stop, Pause, Resume, Pitch };
    struct Command {
        CommandType type;
        AudioSource source;
        const RecordingSlot* recording = nullptr;
        Audio::PlayOptions options = {};
    };

    /// One clip that is being played.
    struct Voice {
        enum State : uint8_t { Free, Playing, Paused, Ending } state = Free;
        AudioSource source = {};
        bool isMainClip = false; ///< true for the source's main clip, false for other clips
        const RecordingSlot* recording = nullptr;
        Audio::PlayOptions options;
        double position = 0;      ///< position in the recording, in frames
        float currentVolume = 0;  ///< current volume, which moves gradually towards the wanted volume
        double waitedSeconds = 0; ///< seconds spent waiting for the recording to load
    };

    void enqueue(const Command& command);
    void execute(const Command& command);
    void play(const Command& command);
    void mixVoice(Voice& voice, size_t frames, int rate);

    std::mutex queueMutex; ///< locked only while orders are passed to the audio thread
    std::vector<Command> queue;
    struct LatestCommand {
        uint64_t number = 0;
        bool willPlay = false;
    };
    uint64_t commandCount = 0;
    std::array<LatestCommand, AudioSources>
        latestCommands; ///< the latest order for each source, except changes of pitch

    std::atomic<uint64_t> executedCount = 0;
    std::atomic<uint32_t> playingSources = 0; ///< one bit for each source that is playing

    std::vector<Command> received;
    std::array<Command, AudioSources>
        mainClips{}; ///< main clip of each source, which `resume` can play again
    std::array<Voice, 48> voices;
    std::vector<float> mixed;
};
