#pragma once

#include <string_view>

/// Where clips are played. Each source plays one clip of its own and any number of short ones laid over it.
enum class AudioSource {
    // The app's, from start to end.
    Effects,
    Popups,
    Music,
    Layers,
    Loops,
    // The match's.
    Match,
    MatchSlides,
    MatchHits,
    MatchResult,
};
constexpr int AudioSources = 9;

/// The loudspeakers. This role is absent on a machine without sound, and in most tests.
///
/// Clips are named after their files. A clip with several takes plays another one each time. An unknown clip
/// is silence. No call waits for the machine.
class Audio {
public:
    struct How {
        bool loop = false;
        float volume = 1;
        float pitch = 1; ///< 2 plays twice as fast and an octave higher
    };

    virtual ~Audio() = default;

    /// Starts a clip as the source's own, in place of the one before.
    virtual void start(AudioSource source, std::string_view clip, How how) = 0;
    /// Plays a clip once, over whatever the source is playing.
    virtual void playOnce(AudioSource source, std::string_view clip, float volume) = 0;

    /// Ends all that the source is playing.
    virtual void stop(AudioSource source) = 0;
    /// Holds all that the source is playing, until it is resumed, stopped or given another clip.
    virtual void pause(AudioSource source) = 0;
    /// Goes on after a pause. A source whose own clip has ended or was stopped plays it again from its start.
    virtual void resume(AudioSource source) = 0;
    /// Changes the pitch of the source's own clip while it plays.
    virtual void setPitch(AudioSource source, float pitch) = 0;

    /// Whether anything on the source can be heard. What is paused can't.
    virtual bool isPlaying(AudioSource source) const = 0;
};
