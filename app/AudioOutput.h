#pragma once

#include "platform/Mixer.h"
#include "platform/Object.h"

#include <QAudioDevice>
#include <QThread>
#include <QThreadPool>

#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

/// Plays the game's sounds on this device. A clip's file is read in the background when the clip is first
/// played. Without a sound device, everything works the same, but silently.
class AudioOutput : public Object, public Audio {
public:
    /// Clips are the WAV files in `folder`, such as "button.wav". The files "hit.1.wav" and "hit.2.wav" are
    /// two variants of the clip "hit", which are played in turn.
    explicit AudioOutput(const std::string& folder);
    ~AudioOutput() override;

    void start(AudioSource source, std::string_view clip, PlayOptions how) override;
    void playOnce(AudioSource source, std::string_view clip, float volume) override;
    void stop(AudioSource source) override { mixer.stop(source); }
    void pause(AudioSource source) override { mixer.pause(source); }
    void resume(AudioSource source) override { mixer.resume(source); }
    void setPitch(AudioSource source, float pitch) override { mixer.setPitch(source, pitch); }
    bool isPlaying(AudioSource source) const override { return mixer.isPlaying(source); }

    /// Returns whether `device` still exists. Call this before opening a device. Otherwise, Qt may wait
    /// forever for a device that doesn't exist any more.
    static bool isAvailable(const QAudioDevice& device);

    // --- For the other player's voice in a call, which is mixed with the sounds

    /// Returns an object on the thread that plays the sound, so that callers can run functions on that
    /// thread.
    QObject& threadObject() const;
    class VoiceMixer {
    public:
        virtual ~VoiceMixer() = default;
        /// Adds a call's voice to the game's sounds in `samples`. Left and right samples alternate. They will
        /// be heard in `latency` milliseconds. Called on the thread that plays the sound.
        virtual void mixVoice(std::span<int16_t> samples, int rate, double latency) = 0;
    };
    /// Sets the object that adds a call's voice to the game's sounds. Null removes the current object.
    void setVoiceMixer(VoiceMixer* voiceMixer);

private:
    class Loudspeaker;
    struct Variant {
        std::string file;
        Recording recording = {};
        Mixer::RecordingSlot ready = nullptr;
    };
    struct Clip {
        std::vector<std::unique_ptr<Variant>> variants;
        size_t current = 0;
        bool isRequested = false;
    };

    void paused(bool on) override;
    const Mixer::RecordingSlot* nextVariant(std::string_view clip);

    std::map<std::string, Clip, std::less<>> clips;
    Mixer mixer;
    QThreadPool readers; ///< destroyed before `clips`, because its tasks use them
    QThread thread;
    Loudspeaker* loudspeaker; ///< lives on `thread`
};
