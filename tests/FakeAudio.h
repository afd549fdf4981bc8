#pragma once

#include "platform/App.h"
#include "platform/Audio.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

/// A fake audio output that records each call as text, such as "start button" for the clip "button".
class FakeAudio : public Object, public Audio {
public:
    FakeAudio() { provide<Audio>(*this); }

    std::vector<std::string> calls;
    std::vector<AudioSource> sources; ///< the source of each clip that was played
    std::vector<AudioSource> playingSources;

    /// Returns the played clips that have no sound file.
    std::vector<std::string> missing() const {
        std::vector<std::string> none;
        for (auto& clip : clips)
            for (const char* take : {".wav", ".1.wav"}) {
                if (std::filesystem::exists("assets/sounds/" + clip + take)) break;
                if (take[1] == '1') none.push_back(clip);
            }
        return none;
    }

    void start(AudioSource source, std::string_view clip, PlayOptions options) override {
        sources.push_back(source);
        clips.emplace_back(clip);
        record("start", clip, options.volume);
        if (options.pitch != 1) calls.back() += " pitch " + shortest(options.pitch);
        if (options.loop) calls.back() += " looped";
    }
    void playOnce(AudioSource source, std::string_view clip, float volume) override {
        sources.push_back(source);
        clips.emplace_back(clip);
        record("over", clip, volume);
    }
    void stop(AudioSource source) override { record("stop", name(source)); }
    void pause(AudioSource source) override { record("pause", name(source)); }
    void resume(AudioSource source) override { record("resume", name(source)); }
    void setPitch(AudioSource source, float pitch) override { record("pitch of", name(source), pitch); }
    bool isPlaying(AudioSource source) const override {
        return std::find(playingSources.begin(), playingSources.end(), source) != playingSources.end();
    }

private:
    std::vector<std::string> clips;

    static std::string_view name(AudioSource source) {
        static constexpr std::string_view names[AudioSources] = {
            "effects", "popups", "music", "layers", "loops", "match", "slides", "hits", "result"};
        return names[size_t(source)];
    }
    static std::string shortest(float number) {
        char text[16];
        std::snprintf(text, sizeof text, "%g", double(number));
        return text;
    }
    void record(std::string_view action, std::string_view sound, float volume = 1) {
        calls.push_back(std::string(action) + " " + std::string(sound));
        if (volume != 1) calls.back() += " " + shortest(volume);
    }
};
