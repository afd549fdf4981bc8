// Verifies the levels of the campaign, or the trick shots, by playing them. Writes the results to a table,
// and prints which requirements aren't met.

#include "prove/Standards.h"
#include "prove/TrickProof.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <thread>

namespace {

using Faults = std::vector<std::string>;

/// Verifies the levels or trick shots that have changed since the last run. Returns true if it finds a fault.
template <class Design, class Proof>
bool proveAll(const std::vector<Design>& designs, std::vector<Proof> proofs, const std::string& table,
              std::string (*fingerprintOf)(const Design&), Proof (*prove)(const Design&, int),
              Faults (*faultsOf)(const std::vector<Design>&, const std::vector<Proof>&)) {
    proofs.resize(designs.size());
    std::atomic<size_t> next = 0, proved = 0;
    std::vector<std::jthread> workers;
    while (workers.size() < std::max(1u, std::thread::hardware_concurrency()))
        workers.emplace_back([&] {
            for (size_t index; (index = next++) < designs.size();) {
                bool hasChanged = proofs[index].fingerprint != fingerprintOf(designs[index]);
                if (!hasChanged) continue; // the results of the last run are still valid
                proofs[index] = prove(designs[index], int(index));
                ++proved;
            }
        });
    workers.clear(); // waits until all threads have ended
    if (!(std::ofstream(table) << tableText(proofs) << std::flush))
        throw std::runtime_error("can't write " + table);

    auto faults = faultsOf(designs, proofs);
    for (auto& fault : faults) std::cout << fault << '\n';
    std::cout << proved << " of " << designs.size() << " played, " << faults.size() << " faults\n";
    return !faults.empty();
}

} // namespace

int main(int count, char** words) try {
    std::vector<std::string> arguments(words + 1, words + count);
    // Usually, only levels that have changed since the last run are played. `--all` ignores the results of
    // that run, so all levels are played.
    bool playsAll = std::erase(arguments, "--all") > 0;
    if (arguments.size() != 1) throw std::runtime_error("use: carrom-levels [--all] FOLDER");
    auto& folder = arguments[0];
    if (auto tricks = folder + "/trickshots.json"; std::filesystem::exists(tricks)) {
        auto table = folder + "/trickshots.tsv";
        return proveAll<SuperShotData, TrickProof>(
            readTricks(tricks), playsAll ? std::vector<TrickProof>() : readTrickTable(table), table,
            fingerprintOf, [](auto& shot, int) { return prove(shot); }, trickFaults);
    }
    auto levels = folder + "/levelFile.json", table = folder + "/proofs.tsv";
    if (!std::filesystem::exists(levels))
        throw std::runtime_error("no levelFile.json and no trickshots.json in " + folder);
    return proveAll<Design, Proof>(
        readDesigns(levels), playsAll ? std::vector<Proof>() : readTable(table), table,
        [](auto& design) { return design.fingerprint(); }, prove, campaignFaults);
} catch (const std::exception& failure) {
    std::cerr << failure.what() << '\n';
    return 2;
}
