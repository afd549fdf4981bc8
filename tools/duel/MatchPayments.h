#pragma once

#include "platform/JsonName.h"
#include "records/BetRoom.h"

#include <optional>
#include <vector>

/// What the players of an online match must have paid and received, according to the match's record on the
/// server.
struct MatchPayments {
    int64_t fees = 0; ///< of all players together
    struct Payout {
        std::string uid;
        int64_t coins = 0; ///< 0 before the match has ended
    };
    std::vector<Payout> payouts; ///< one for each player

    int64_t paidOut() const;
    /// Returns nothing if the match hasn't begun.
    static std::optional<MatchPayments> of(const Json& match, const Bets& bets);
};
