#include "server/rewards/Rewards.h"

#include "server/account/Accounts.h"
#include "time/Spans.h"

namespace {

/// A reward that a client has claimed, and the server's answer.
struct Claim {
    std::string id;
    Json reply;

    template <class Me> static inline const Field<Me> fields[] = {{"id", &Me::id}, {"r", &Me::reply}};

    /// Returns the part of the id that names the device. All claims of a device begin with it.
    std::string_view device() const { return std::string_view(id).substr(0, 8); }
};

} // namespace

const Json& Rewards::zoneIn(const Json& arguments) {
    auto& zone = Tree::member(arguments, "tz");
    return zone.is_null() ? Tree::member(arguments, "z") : zone;
}

Json Rewards::payOnce(Function& pay, Change& change, const Caller& caller, const Json& arguments) {
    constexpr int MostPerDevice = 10;
    constexpr size_t MostClaims = 100, LongestId = 64;
    auto id = readOrRefuse<std::string>(Tree::member(arguments, "claim"));
    if (id.size() > LongestId) throw Refusal("no such claim");
    // A client may send a claim while its player signs in to another account. The client keeps the claim for
    // the account that has earned it.
    auto& owner = Tree::member(arguments, "uid");
    if (!owner.is_null() && owner != caller.uid) throw Refusal("the claim belongs to another account");
    if (id.empty()) return pay(change, caller, arguments); // a call that the game doesn't store and repeat
    auto path = pathOf(caller) / "claims";
    auto claims = change.read<std::vector<Claim>>(path);
    auto repeated = std::ranges::find(claims, id, &Claim::id);
    if (repeated != claims.end()) return repeated->reply;
    // A late claim counts for the day on which the reward was earned. Clients can send false times, so the
    // server accepts only times of the last two days.
    auto earnedAt = readOrRefuse<int64_t>(Tree::member(arguments, "earned"));
    auto earliest = std::max(Accounts::creationTime(change, caller.uid), change.now - 2 * Span::Day);
    if (earnedAt >= earliest) change.rewardTime = std::min(earnedAt, change.now);
    // Only the latest claims of each device are stored, because a device never repeats older ones. The id of
    // a claim begins with the name of the device.
    claims.push_back({id, pay(change, caller, arguments)});
    auto isOfDevice = [device = claims.back().device()](auto& claim) { return claim.device() == device; };
    if (std::ranges::count_if(claims, isOfDevice) > MostPerDevice)
        claims.erase(std::ranges::find_if(claims, isOfDevice));
    if (claims.size() > MostClaims) claims.erase(claims.begin());
    change.set(path, recordJson(claims));
    return claims.back().reply;
}

Json Rewards::alreadyClaimed(Json extraFields) {
    constexpr int AlreadyClaimed = 201;
    extraFields["s"] = true;
    extraFields["m"] = AlreadyClaimed;
    return extraFields;
}
