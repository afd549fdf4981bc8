// Proves the levels of the campaign by playing them, writes their table and says what falls short.

#include "prove/Standards.h"

#include <atomic>
#include <fstream>
#include <iostream>
#include <thread>

int main(int count, char** words) try {
    std::vector<std::string> arguments(words + 1, words + count);
    bool all = std::erase(arguments, "--all") > 0;
    if (arguments.size() != 1) throw std::runtime_error("use: carrom-levels [--all] FOLDER");
    auto designs = readDesigns(arguments[0] + "/levelFile.json");
    auto table = arguments[0] + "/proofs.tsv";
    auto proofs = all ? std::vector<Proof>() : readTable(table);
    proofs.resize(designs.size());

    std::atomic<size_t> next = 0, proved = 0;
    std::vector<std::jthread> workers;
    while (workers.size() < std::max(1u, std::thread::hardware_concurrency()))
        workers.emplace_back([&] {
            for (size_t at; (at = next++) < designs.size();)
                if (proofs[at].fingerprint != designs[at].fingerprint()) {
                    proofs[at] = prove(designs[at], int(at));
                    ++proved;
                }
        });
    workers.clear();
    if (!(std::ofstream(table) << tableText(proofs) << std::flush))
        throw std::runtime_error("can't write " + table);

    auto faults = campaignFaults(designs, proofs);
    for (auto& fault : faults) std::cout << fault << '\n';
    std::cout << proved << " of " << designs.size() << " levels played, " << faults.size() << " faults\n";
    return !faults.empty();
} catch (const std::exception& failure) {
    std::cerr << failure.what() << '\n';
    return 2;
}
