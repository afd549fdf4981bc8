#include "duel/Evenings.h"

#include "duel/Evening.h"

#include <openssl/rand.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace fs = std::filesystem;

namespace {

/// The result of an evening, in memory that its process shares with the main process.
struct SharedOutcome {
    Evening::Outcome outcome;
    bool isComplete; ///< false if the process has crashed
};

/// Makes all secrets of this process reproducible. The server's order of devices depends on them.
void seedSecrets(uint64_t seed) {
    static Random random(seed);
    static RAND_METHOD method{.bytes = [](unsigned char* bytes, int count) {
        std::generate_n(bytes, count, [] { return static_cast<unsigned char>(random.next()); });
        return 1;
    }};
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations" // there is no other short way
    RAND_set_rand_method(&method);
#pragma GCC diagnostic pop
}

/// Plays an evening in the current process. Everything that is printed goes to the file `report`.
void play(const Evening::Options& options, const fs::path& report, SharedOutcome& shared) {
    constexpr unsigned LongestEvening = 900; // seconds; then the process ends like after a crash
    alarm(LongestEvening);
    prctl(PR_SET_PDEATHSIG, SIGKILL); // ends this process with the main process
    if (!std::freopen(report.c_str(), "w", stdout)) _exit(1);
    seedSecrets(options.seed);
    try {
        shared.outcome = Evening(options).play();
        shared.isComplete = true;
    } catch (const std::exception& failure) {
        std::printf("seed %llu: %s\n", (unsigned long long)options.seed, failure.what());
    }
    std::fflush(stdout);
}

} // namespace

int playEvenings(int evenings, uint64_t firstSeed, int processes, bool printsStory) {
    auto begin = std::chrono::steady_clock::now();
    // A folder in memory, because disks are slow.
    fs::path memory = fs::exists("/dev/shm") ? "/dev/shm" : fs::temp_directory_path();
    auto folder = memory / ("carrom-evenings-" + std::to_string(getpid()));
    fs::create_directories(folder);
    size_t size = size_t(evenings) * sizeof(SharedOutcome);
    void* shared = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) throw std::runtime_error("no memory for the results");
    auto* outcomes = static_cast<SharedOutcome*>(shared);

    Evening::Outcome sum;
    std::map<pid_t, int> running; // the indexes of the evenings
    for (int next = 0; next < evenings || !running.empty();) {
        auto folderOf = [&](int index) { return folder / std::to_string(firstSeed + uint64_t(index)); };
        if (next < evenings && int(running.size()) < processes) {
            int index = next++;
            fs::create_directories(folderOf(index));
            auto child = fork();
            if (child < 0) throw std::runtime_error(std::strerror(errno));
            if (child == 0) {
                play({firstSeed + uint64_t(index), folderOf(index) / "data", printsStory},
                     folderOf(index) / "report", outcomes[index]);
                _exit(0);
            }
            running[child] = index;
            continue;
        }
        int status = 0;
        auto ended = running.extract(wait(&status));
        if (!ended) continue; // not an evening
        int index = ended.mapped();
        auto& [outcome, isComplete] = outcomes[index];
        std::ifstream report(folderOf(index) / "report");
        if (report.peek() != EOF) std::cout << report.rdbuf();
        if (!isComplete) {
            ++outcome.brokenRules;
            std::cout << "seed " << firstSeed + uint64_t(index) << ": broken rule: no crash: "
                      << (WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "the process has ended")
                      << '\n';
        }
        std::cout << std::flush;
        sum.matches += outcome.matches;
        sum.brokenRules += outcome.brokenRules;
        fs::remove_all(folderOf(index));
    }
    munmap(shared, size);
    fs::remove_all(folder);
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    std::printf("%d evenings with %d finished online matches in %.0f s: %d broken rules\n", evenings,
                sum.matches, seconds, sum.brokenRules);
    return sum.brokenRules;
}
