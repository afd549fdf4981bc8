#include "server/rewards/Rewards.h"

namespace {

/// That has been paid.
struct Claim {
    std::string id;
    Json reply;

    template <class Me> static inline const Field<Me> fields[] = {{"id", &Me::id}, {"r", &Me::reply}};
};

} // namespace

const Json& Rewards::zoneIn(const Json& arguments) {
    auto& zone = Tree::member(arguments, "tz");
    return zone.is_null() ? Tree::member(arguments, "z") : zone;
}

Json Rewards::once(Function& pay, Change& change, const Caller& caller, const Json& arguments) {
    constexpr size_t Kept = 10, LongestId = 64;
    auto id = readOrRefuse<std::string>(Tree::member(arguments, "claim"));
    if (id.size() > LongestId) throw Refusal("no such claim");
    if (id.empty()) return pay(change, caller, arguments);
    auto place = bookOf(caller) / "claims";
    auto claims = change.read<std::vector<Claim>>(place);
    if (auto before = std::ranges::find(claims, id, &Claim::id); before != claims.end()) return before->reply;
    claims.push_back({id, pay(change, caller, arguments)});
    if (claims.size() > Kept) claims.erase(claims.begin());
    change.set(place, recordJson(claims));
    return claims.back().reply;
}

Json Rewards::doneBefore(Json with) {
    with["s"] = true;
    with["m"] = 201;
    return with;
}
