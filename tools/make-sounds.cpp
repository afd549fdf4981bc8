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
#include <string>
#include <thread>

namespace {

struct Job {
    const ClipRecipe* recipe;
    int take;
    std::string report = {};
};

std::string make(const ClipRecipe& recipe, int take, const std::filesystem::path& folder) {
    std::string name = recipe.name;
    if (recipe.format.variants > 1) name += "." + std::to_string(take); // variants have numbers, as in hits-frame.1.wav
    SoundRandom random(name);
    Sound sound = recipe.create(random);

    bool loops = recipe.format.kind == ClipFormat::Loop, music = recipe.format.kind == ClipFormat::Music;
    int channels = music || recipe.format.kind == ClipFormat::Stereo ? 2 : 1;
    if (channels == 1) sound.left = sound.right = 0.5 * (sound.left + sound.right);
    // Remove the frequencies below 35 Hz, and the silence at the end.
    if (!loops && !music) sound = filtered(std::move(sound), Filter::HighPass, 35), trimEnd(sound);

    // Give the clip the loudness from its recipe, in LUFS. Then compress the peaks that are too high.
    LoudnessOf heard = music ? LoudnessOf::WholeSound : LoudnessOf::LoudestMoment;
    double gain = recipe.format.loudness - loudness(sound, heard);
    sound = std::pow(10, gain / 20) * std::move(sound);
    double peakBefore = peak(sound);
    limit(sound, 0.95);
    double finalLoudness = loudness(sound, heard);

    // `Adpcm` compresses long clips to a quarter of their size.
    Encoding packing = sound.seconds() > 0.45 ? Encoding::Adpcm : Encoding::None;
    // Music gets a lower sample rate, because the app keeps it decompressed in memory. The lost frequencies
    // are hardly more than noise from the compression.
    double rate = music ? 32000 : SampleRate, seconds = sound.seconds();
    if (music) sound = resampledLoop(sound, size_t(std::lround(seconds * rate)));
    size_t size = writeWav(folder / (name + ".wav"), sound, channels, packing, rate);
    char line[160];
    std::snprintf(line, sizeof line, "%-28s %6.2f s %5zu kB  peak %6.1f dB  %6.1f LUFS", name.c_str(),
                  seconds, size / 1000, 20 * std::log10(peakBefore), finalLoudness);
    return line;
}

} // namespace

int main(int count, char** words) {
    if (count < 2) return std::fputs("make-sounds FOLDER [CLIP...]\n", stderr), 1;
    std::filesystem::path folder = words[1];
    std::vector<std::string> wanted(words + 2, words + count);

    std::vector<Job> jobs;
    for (const auto* list : {&music, &effects}) // long clips first, so that all threads finish together
        for (const ClipRecipe& recipe : *list)
            if (wanted.empty() || std::find(wanted.begin(), wanted.end(), recipe.name) != wanted.end())
                for (int take = 1; take <= recipe.format.variants; take++) jobs.push_back({&recipe, take});

    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
        workers.emplace_back([&] {
            for (size_t n; (n = next++) < jobs.size();) try {
                    jobs[n].report = make(*jobs[n].recipe, jobs[n].take, folder);
                } catch (const std::exception& problem) {
                    jobs[n].report = std::string(jobs[n].recipe->name) + ": " + problem.what();
                    failed = true;
                }
        });
    workers.clear();
    for (const Job& job : jobs) std::puts(job.report.c_str());
    return failed;
}
