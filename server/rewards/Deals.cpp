#include "server/rewards/Deals.h"

#include "server/account/Accounts.h"
#include "server/account/Booster.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"

namespace {

enum { Locked, Open, Claimed };
constexpr int Last = 3;

ConfigsData dealsOf(Change& change, const Caller& caller) {
    auto& place = change.get(Rewards::bookOf(caller) / "deals");
    if (!place.is_null()) return readOrRefuse<ConfigsData>(place);
    auto& deals = change.data.rewards->deals;
    ConfigsData fresh{.c = 1, .d1 = deals[0], .d2 = deals[1], .d3 = deals[2]};
    fresh.d1->s = Open;
    return fresh;
}

void keepDeals(Change& change, const Caller& caller, const ConfigsData& deals) {
    change.set(Rewards::bookOf(caller) / "deals", recordJson(deals));
}

std::optional<DealsData>& dealOf(ConfigsData& deals, int number) {
    return number == 1 ? deals.d1 : number == 2 ? deals.d2 : deals.d3;
}

Json told(const ConfigsData& deals) {
    return {{"s", true}, {"m", deals.c > Last ? 201 : 200}, {"data", recordJson(deals)}};
}

void give(Change& change, const Caller& caller, const DealsData& deal) {
    auto balances = Accounts::statsOf(caller) / "m";
    change.add(balances / Accounts::Coins, deal.c);
    change.add(balances / Accounts::Gems, deal.g);
    if (deal.b > 0) Booster::add(change, caller, deal.b / 24);
}

/// Marks a deal as claimed, and opens the first unclaimed deal. The next deal may be claimed already, because
/// paid deals can be bought before they are open.
void finish(ConfigsData& deals, int number) {
    dealOf(deals, number)->s = Claimed;
    while (deals.c <= Last && dealOf(deals, deals.c)->s == Claimed) ++deals.c;
    if (deals.c <= Last) dealOf(deals, deals.c)->s = Open;
}

} // namespace

TextMap<int64_t> Deals::contents(Change& change, const Caller& caller, int64_t number) {
    auto deals = dealsOf(change, caller);
    auto& deal = *dealOf(deals, int(number));
    return {{"coins", deal.c}, {"gems", deal.g}, {"booster", deal.b / 24}};
}

void Deals::claim(Change& change, const Caller& caller, int64_t number) {
    auto deals = dealsOf(change, caller);
    finish(deals, int(number));
    keepDeals(change, caller, deals);
}

bool Deals::isClaimed(Change& change, const Caller& caller, int64_t number) {
    auto deals = dealsOf(change, caller);
    return dealOf(deals, int(number))->s == Claimed;
}

Json onLockedDealRequestManager(Change& change, const Caller& caller, const Json&) {
    return told(dealsOf(change, caller));
}

/// Claims the open deal. The client sends the number of the deal on its screen, so a late request can't claim
/// the next deal.
Json onLockedDealClaimManager(Change& change, const Caller& caller, const Json& arguments) {
    auto deals = dealsOf(change, caller);
    int number = readOrRefuse<int>(Tree::member(arguments, "deal"));
    if (deals.c > Last || (number && number != deals.c)) return told(deals);
    auto& deal = *dealOf(deals, deals.c);
    if (deal.t == "iap") return told(deals);
    bool isEarned = deal.t == "free" || ++deal.wv >= deal.nv;
    if (isEarned) {
        give(change, caller, deal);
        finish(deals, deals.c);
    }
    keepDeals(change, caller, deals);
    auto reply = told(deals);
    reply["m"] = 200; // not 201, because the claim has succeeded even if no deal is left
    return reply;
}
