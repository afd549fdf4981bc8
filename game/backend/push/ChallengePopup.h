#pragma once

#include "shell/popups/CommonPopup.h"

/// Asks whether to take a friend's challenge. It stays after a Yes that the player can't pay for, so that he
/// can say it again when he has bought coins.
class ChallengePopup : public CommonPopup {
public:
    ChallengePopup(const std::string& challenger, int64_t entryFee);

    const int64_t entryFee;

private:
    void answer(int what) override;
};
