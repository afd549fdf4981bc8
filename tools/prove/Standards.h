#pragma once

#include "prove/Proof.h"

/// Where a campaign, by its proofs, falls short of what we ask of it: a line for each fault.
std::vector<std::string> campaignFaults(const std::vector<Design>& designs, const std::vector<Proof>& proofs);
