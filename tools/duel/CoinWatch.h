#pragma once

#include "platform/Json.h"
#include "server/Server.h"

#include <map>

class Change;

/// Checks that players get coins only for a reason: a match has ended, and pays exactly its prize. Or the
/// server has also marked the source of the coins as used, for example a spin or a chest. Otherwise, the same
/// source could pay again.
class CoinWatch {
public:
    /// Must be called after each frame. Returns what is wrong, by user ids.
    std::map<std::string, std::string> check(Server& server, const std::vector<std::string>& uids);

private:
    struct Account {
        int64_t coins = INT64_MAX; ///< so that the first balance isn't a gain
        std::string matchId, settledMatchId;
        std::vector<Json> sources; ///< the records that say what was already paid
    };
    static std::string update(Change& change, const std::string& uid, Account& account);

    std::map<std::string, Account> accounts; ///< by user ids
};
