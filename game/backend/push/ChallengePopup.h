#pragma once

#include "shell/popups/CommonPopup.h"

/// Asks the player whether to accept a friend's challenge. If the player accepts but can't pay the fee, the
/// popup stays open. The player can then buy coins and accept again.
class ChallengePopup : public CommonPopup {
public:
    ChallengePopup(const std::string& challenger, int64_t entryFee);

    const int64_t entryFee;

private:
    void answer(int choice) override;
};
