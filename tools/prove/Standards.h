#pragma once

#include "prove/Proof.h"

/// Checks the requirements for the levels of the campaign, based on their proofs. Returns a line for each
/// requirement that isn't met.
std::vector<std::string> campaignFaults(const std::vector<Design>& designs, const std::vector<Proof>& proofs);
