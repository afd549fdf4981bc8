#pragma once

#include "records/PushMessage.h"
#include "shell/popups/CommonPopup.h"

/// Asks the player whether to accept a friend's challenge, and joins the friend's room.
///
/// The popup stays open until the player has declined, or the server has answered whether the player gets a
/// seat. So the player can accept again after buying missing coins, or when the connection is better.
class ChallengePopup : public CommonPopup {
public:
    /// `betId` is the bet of the friend's room.
    ChallengePopup(const PushMessage& challenge, int betId);

    const PushMessage challenge;
    const int betId;
    const int64_t entryFee;

private:
    void answer(int choice) override;
};
