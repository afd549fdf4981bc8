#pragma once

#include <cstdint>

/// Plays evenings with consecutive seeds (see `Evening`), each in a process of its own, and `processes` at
/// the same time. So a crash ends only one evening, and counts as a broken rule. Returns the number of broken
/// rules.
int playEvenings(int evenings, uint64_t firstSeed, int processes, bool printsStory);
