#pragma once

#include <string_view>

/// Sound sources. Each source plays one main clip, and any number of short clips at the same time.
enum class AudioSource {
    // Sources for music and for the sounds of screens.
    Effects,
    Popups,
    Music,
    Layers,
    Loops,
    // Sources of a match.
    Match,
    MatchSlides,
    MatchHits,
    MatchResult,
};
constexpr int AudioSources = 9;

/// The interface for playing sounds. It has no implementation on a device without sound, and in most tests.
///
/// Clips are named after their files. If a clip has several recordings, a different one is played each time.
/// An unknown clip is silent. No call blocks.
class Audio {
public:
    struct PlayOptions {
        bool loop = false;
        float volume = 1;
        float pitch = 1; ///< playback speed: 2 plays twice as fast and an octave higher
    };

    virtual ~Audio() = default;

    /// Starts `clip` as the source's main clip, in place of the previous main clip.
    virtual void start(AudioSource source, std::string_view clip, PlayOptions options) = 0;
    /// Plays a clip once, in addition to the clips that the source is already playing.
    virtual void playOnce(AudioSource source, std::string_view clip, float volume) = 0;

    /// Stops all clips of the source.
    virtual void stop(AudioSource source) = 0;
    /// Pauses all clips of the source, until `resume`, `stop` or `start` is called for the source.
    virtual void pause(AudioSource source) = 0;
    /// Continues all clips of the source after a pause. Also restarts the main clip if it has ended or was
    /// stopped.
    virtual void resume(AudioSource source) = 0;
    /// Changes the pitch of the source's main clip while it plays.
    virtual void setPitch(AudioSource source, float pitch) = 0;

    /// True if any clip of the source is playing. Paused clips don't count.
    virtual bool isPlaying(AudioSource source) const = 0;
};
