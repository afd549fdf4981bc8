// Creates all sounds of the game: make-sounds FOLDER [CLIP...]
//
// A clip is identical each time it is created. `effects` and `music` in `Clips.h` are the lists of all clips.

#include "sounds/Clips.h"
#include "sounds/WavFile.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <string>
#include <thread>
#include <vector>

namespace {

/// Creates a clip and writes its file. Returns a line of text that describes the file.
std::string createClip(const ClipRecipe& recipe, int variant, const std::filesystem::path& folder) {
    const ClipFormat& format = recipe.format;
    std::string name = recipe.name;
    if (format.variants > 1) name += "." + std::to_string(variant); // for example "hits-frame.1"
    SoundRandom random(name);
    Sound sound = recipe.create(random);

    bool isMusic = format.kind == ClipFormat::Music, isLoop = isMusic || format.kind == ClipFormat::Loop;
    bool isStereo = isMusic || format.kind == ClipFormat::Stereo;
    if (!isStereo) sound.left = sound.right = 0.5 * (sound.left + sound.right);
    if (!isLoop) {
        sound = filtered(std::move(sound), Filter::HighPass, {.hz = 35}); // lower tones are hardly audible
        trimEnd(sound);
    }

    // Give the clip the loudness from its recipe. Then compress the peaks that are too high.
    LoudnessOf measuredPart = isMusic ? LoudnessOf::WholeSound : LoudnessOf::LoudestMoment;
    double decibels = format.loudness - loudness(sound, measuredPart);
    sound = std::pow(10, decibels / 20) * std::move(sound);
    double peakBefore = peak(sound);
    limit(sound, 0.95);
    double finalLoudness = loudness(sound, measuredPart);

    double seconds = sound.seconds();
    WavFormat wav{.channels = isStereo ? 2 : 1,
                  .encoding = seconds > 0.45 ? WavFormat::Adpcm : WavFormat::Uncompressed};
    if (isMusic) {
        // Music gets a lower sample rate, because the app keeps it decompressed in memory. The lost
        // frequencies are hardly more than noise from the compression.
        wav.sampleRate = 32000;
        sound = resampledLoop(sound, size_t(std::lround(seconds * wav.sampleRate)));
    }
    size_t bytes = writeWav(folder / (name + ".wav"), sound, wav);

    char report[160];
    std::snprintf(report, sizeof report, "%-28s %6.2f s %5zu kB  peak %6.1f dB  %6.1f LUFS", name.c_str(),
                  seconds, bytes / 1000, 20 * std::log10(peakBefore), finalLoudness);
    return report;
}

struct Job {
    const ClipRecipe* recipe;
    int variant;
    std::string report = {};
};

/// Returns a job for each variant of the clips with these names, or of all clips if there are no names.
std::vector<Job> jobsFor(const std::vector<std::string>& names) {
    std::vector<Job> jobs;
    for (const auto* clips : {&music, &effects}) // long clips first, so that all threads finish together
        for (const ClipRecipe& recipe : *clips) {
            bool isWanted =
                names.empty() || std::find(names.begin(), names.end(), recipe.name) != names.end();
            if (!isWanted) continue;
            for (int variant = 1; variant <= recipe.format.variants; variant++)
                jobs.push_back({&recipe, variant});
        }
    return jobs;
}

bool isClip(const std::string& name) {
    auto hasName = [&](const ClipRecipe& recipe) { return recipe.name == name; };
    return std::any_of(music.begin(), music.end(), hasName) ||
           std::any_of(effects.begin(), effects.end(), hasName);
}

} // namespace

int main(int argc, char** argv) {
    if (argc < 2) {
        std::fputs("make-sounds FOLDER [CLIP...]\n", stderr);
        return 1;
    }
    std::filesystem::path folder = argv[1];
    std::vector<std::string> names(argv + 2, argv + argc);
    for (const std::string& name : names)
        if (!isClip(name)) {
            std::fprintf(stderr, "There is no clip \"%s\".\n", name.c_str());
            return 1;
        }
    std::vector<Job> jobs = jobsFor(names);

    std::atomic<size_t> nextJob = 0;
    std::atomic<bool> hasFailed = false;
    auto work = [&] {
        for (size_t i = nextJob++; i < jobs.size(); i = nextJob++) {
            Job& job = jobs[i];
            try {
                job.report = createClip(*job.recipe, job.variant, folder);
            } catch (const std::exception& problem) {
                job.report = std::string(job.recipe->name) + ": " + problem.what();
                hasFailed = true;
            }
        }
    };
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        threads.emplace_back(work);
    threads.clear(); // waits until all threads have finished
    for (const Job& job : jobs) std::puts(job.report.c_str());
    return hasFailed;
}
