#pragma once

#include "prove/Proof.h"

/// Checks whether the campaign's levels meet their requirements. `proofs` has the results of playing each
/// level. Returns a line for each requirement that isn't met.
std::vector<std::string> campaignFaults(const std::vector<Design>& designs, const std::vector<Proof>& proofs);
