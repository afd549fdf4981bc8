#include "duel/Evenings.h"

#include "platform/Random.h"

#include <openssl/rand.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <map>

namespace fs = std::filesystem;

namespace {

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

/// Plays an evening, and ends the current process with the number of broken rules as its status. After an
/// exception, the process ends like after a crash.
[[noreturn]] void playAndExit(uint64_t seed, const fs::path& folder, bool printsStory) noexcept {
    constexpr unsigned LongestEvening = 900; // seconds; then the process ends like after a crash
    alarm(LongestEvening);
    constexpr size_t LongestReport = 1 << 20; // is printed at once, so that processes don't mix their lines
    std::setvbuf(stdout, nullptr, _IOFBF, LongestReport);
    seedSecrets(seed);
    int brokenRules = playEvening(seed, folder, printsStory);
    std::fflush(stdout);
    constexpr int LargestStatus = 255;
    _exit(std::min(brokenRules, LargestStatus));
}

} // namespace

int playEvenings(int evenings, uint64_t firstSeed, int processes, bool printsStory) {
    if (!fs::exists("server/data")) throw std::runtime_error("run this program in the project's folder");
    // A folder in memory, because disks are slow.
    fs::path memory = fs::exists("/dev/shm") ? "/dev/shm" : fs::temp_directory_path();
    auto folderOf = [folder = memory / ("carrom-evening-" + std::to_string(getpid()) + "-")](uint64_t seed) {
        return folder.string() + std::to_string(seed);
    };
    int brokenRules = 0;
    std::map<pid_t, uint64_t> running; // the seeds of the evenings
    for (uint64_t next = firstSeed, end = firstSeed + uint64_t(evenings); next < end || !running.empty();) {
        if (next < end && int(running.size()) < processes) {
            auto child = fork();
            if (child < 0) throw std::runtime_error("no process for an evening");
            if (child == 0) playAndExit(next, folderOf(next), printsStory);
            running[child] = next++;
            continue;
        }
        int status = 0;
        uint64_t seed = running.extract(wait(&status)).mapped();
        fs::remove_all(folderOf(seed));
        bool hasCrashed = WIFSIGNALED(status);
        int broken = hasCrashed ? 1 : WEXITSTATUS(status); // the number of broken rules, from `playAndExit`
        brokenRules += broken;
        if (broken)
            std::printf("seed %llu: %d broken rules%s\n", (unsigned long long)seed, broken,
                        hasCrashed ? ": the game has crashed" : "");
        std::fflush(stdout);
    }
    std::printf("%d evenings: %d broken rules\n", evenings, brokenRules);
    return brokenRules;
}
