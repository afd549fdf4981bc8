#include "server/rewards/Rewards.h"

#include "server/account/Accounts.h"
#include "time/Spans.h"

namespace {

/// That has been paid.
struct Claim {
    std::string id;
    Json reply;

    template <class Me> static inline const Field<Me> fields[] = {{"id", &Me::id}, {"r", &Me::reply}};

    /// All that are made on one begin with its name.
    std::string_view device() const { return std::string_view(id).substr(0, 8); }
};

} // namespace

const Json& Rewards::zoneIn(const Json& arguments) {
    auto& zone = Tree::member(arguments, "tz");
    return zone.is_null() ? Tree::member(arguments, "z") : zone;
}

Json Rewards::once(Function& pay, Change& change, const Caller& caller, const Json& arguments) {
    constexpr int OfADevice = 10;
    constexpr size_t OfAll = 100, LongestId = 64;
    auto id = readOrRefuse<std::string>(Tree::member(arguments, "claim"));
    if (id.size() > LongestId) throw Refusal("no such claim");
    if (id.empty()) return pay(change, caller, arguments);
    auto place = bookOf(caller) / "claims";
    auto claims = change.read<std::vector<Claim>>(place);
    if (auto before = std::ranges::find(claims, id, &Claim::id); before != claims.end()) return before->reply;
    // What comes late counts for its own day, if the account was there then: so nobody gains more by a lie
    // than who has played all the time.
    auto earned = readOrRefuse<int64_t>(Tree::member(arguments, "earned"));
    if (earned >= std::max(Accounts::beginOf(change, caller.uid), change.now - 2 * Span::Day))
        change.earned = std::min(earned, change.now);
    // A device hands in one after the other, so only its latest can come again, however long it was away.
    claims.push_back({id, pay(change, caller, arguments)});
    auto isOfDevice = [device = claims.back().device()](auto& claim) { return claim.device() == device; };
    if (std::ranges::count_if(claims, isOfDevice) > OfADevice)
        claims.erase(std::ranges::find_if(claims, isOfDevice));
    if (claims.size() > OfAll) claims.erase(claims.begin());
    change.set(place, recordJson(claims));
    return claims.back().reply;
}

Json Rewards::doneBefore(Json with) {
    with["s"] = true;
    with["m"] = 201;
    return with;
}
