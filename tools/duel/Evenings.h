#pragma once

#include <cstdint>
#include <string>

/// Simulates an evening of 2 to 5 friends with whole games and a common server. The players press random
/// buttons. Meanwhile networks fail, phones ring or sleep, and games are killed. Prints each broken rule with
/// the latest events, and returns their number. The same seed gives the same evening. `folder` is for the
/// data of the games.
int playEvening(uint64_t seed, const std::string& folder, bool printsStory);

/// Plays evenings with consecutive seeds, each in a process of its own, and `processes` at the same time. So
/// a crash ends only one evening, and counts as a broken rule. Returns the number of broken rules.
int playEvenings(int evenings, uint64_t firstSeed, int processes, bool printsStory);
