#include "duel/CoinWatch.h"

#include "duel/MatchPayments.h"
#include "records/DbSchema.h"
#include "server/account/Accounts.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/Rewards.h"

namespace {

/// Key of the latest claims in the record of a player's rewards. The server stores each claim there, so it
/// doesn't show that the source of the coins was marked as used.
constexpr const char* ClaimsKey = "claims";

Json withoutClaims(Json rewards) {
    if (rewards.is_object()) rewards.erase(ClaimsKey);
    return rewards;
}

} // namespace

std::map<std::string, std::string> CoinWatch::check(Server& server, const std::vector<std::string>& uids) {
    std::map<std::string, std::string> faults;
    server.change([&](Change& change) {
        // If a record isn't loaded yet, this function runs again. Then the accounts before that record are
        // already up to date, and have no further gain.
        for (auto& uid : uids)
            if (auto fault = update(change, uid, accounts[uid]); !fault.empty()) faults[uid] = fault;
    });
    return faults;
}

/// Compares an account with its state after the last frame. Returns what is wrong, or an empty text.
std::string CoinWatch::update(Change& change, const std::string& uid, Account& account) {
    auto coins = change.read<int64_t>(Accounts::balancesOf({uid}) / Accounts::Coins);
    auto& status = change.get({"lobby", "S", uid});
    auto matchId = status.is_object() ? status.value("id", "") : "";
    if (matchId.size() <= 2) matchId = account.matchId; // "-1" is no match, and the old one may still end
    static const Json noMatch;
    auto& match = matchId.empty() ? noMatch : change.get({"default", DbSchema::Match::MATCH, matchId});
    const Json* sources[] = {
        &change.get(Rewards::pathOf({uid})),
        &change.get({"system", "chests", uid}),
        &change.get({"system", "leaguePast", uid}),
        &change.get({"tasks", "U", uid}),
        &change.get({"economy", "S", uid}),
        &change.get({"event", "E", uid}), // the bet on the hot wheel
    };

    bool isMarked = false, hasClaimed = false;
    account.sources.resize(std::size(sources));
    for (size_t i = 0; i < std::size(sources); ++i) {
        auto& before = account.sources[i];
        if (before == *sources[i]) continue;
        hasClaimed |= Tree::member(before, ClaimsKey) != Tree::member(*sources[i], ClaimsKey);
        isMarked |= withoutClaims(before) != withoutClaims(*sources[i]);
        before = *sources[i];
    }
    int64_t gain = coins - std::exchange(account.coins, coins);
    account.matchId = matchId;
    bool isOver = match.is_object() && match.value(DbSchema::Match::STATE, 0) == DbSchema::Match::Over;
    if (isOver && std::exchange(account.settledMatchId, matchId) != matchId) {
        auto payments = MatchPayments::of(match, change.data.bets);
        auto payout = std::ranges::find(payments->payouts, uid, &MatchPayments::Payout::uid)->coins;
        if (gain <= payout || hasClaimed) return {}; // the player may also have paid for something
        return "got " + std::to_string(gain) + " coins instead of " + std::to_string(payout) +
               " from the match " + matchId;
    }
    if (gain <= 0 || isMarked) return {};
    return "got " + std::to_string(gain) + " coins, but nothing was marked as paid";
}
