#include "server/rewards/Deals.h"

#include "server/account/Accounts.h"
#include "server/account/Booster.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"

namespace {

enum { Locked, Open, Claimed };
constexpr int LastDeal = 3;

/// Status codes of the answers.
constexpr int Succeeded = 200, NoDealLeft = 201;

Path dealsPathOf(const Caller& caller) { return Rewards::pathOf(caller) / "deals"; }

/// Returns the player's deals. If they have none yet, the first one is open.
ConfigsData dealsOf(Change& change, const Caller& caller) {
    auto& stored = change.get(dealsPathOf(caller));
    if (!stored.is_null()) return readOrRefuse<ConfigsData>(stored);
    auto& deals = change.data.rewards->deals;
    ConfigsData fresh{.currentDeal = 1, .deal1 = deals[0], .deal2 = deals[1], .deal3 = deals[2]};
    fresh.deal1->state = Open;
    return fresh;
}

void saveDeals(Change& change, const Caller& caller, const ConfigsData& deals) {
    change.set(dealsPathOf(caller), recordJson(deals));
}

std::optional<DealsData>& dealOf(ConfigsData& deals, int number) {
    return number == 1 ? deals.deal1 : number == 2 ? deals.deal2 : deals.deal3;
}

Json dealsReply(const ConfigsData& deals) {
    int code = deals.currentDeal > LastDeal ? NoDealLeft : Succeeded;
    return {{"s", true}, {"m", code}, {"data", recordJson(deals)}};
}

/// Credits the contents of a deal to the player.
void creditDeal(Change& change, const Caller& caller, const DealsData& deal) {
    auto balances = Rewards::balancesOf(caller);
    change.add(balances / Accounts::Coins, deal.coins);
    change.add(balances / Accounts::Gems, deal.gems);
    if (deal.boosterHours > 0) Booster::add(change, caller, deal.boosterHours / 24);
}

/// Marks a deal as claimed, and opens the first unclaimed deal. The next deal may be claimed already, because
/// paid deals can be bought before they are open.
void markClaimed(ConfigsData& deals, int number) {
    dealOf(deals, number)->state = Claimed;
    while (deals.currentDeal <= LastDeal && dealOf(deals, deals.currentDeal)->state == Claimed)
        ++deals.currentDeal;
    if (deals.currentDeal <= LastDeal) dealOf(deals, deals.currentDeal)->state = Open;
}

} // namespace

TextMap<int64_t> Deals::contents(Change& change, const Caller& caller, int64_t number) {
    auto deals = dealsOf(change, caller);
    auto& deal = *dealOf(deals, int(number));
    return {{"coins", deal.coins}, {"gems", deal.gems}, {"booster", deal.boosterHours / 24}};
}

void Deals::claim(Change& change, const Caller& caller, int64_t number) {
    auto deals = dealsOf(change, caller);
    markClaimed(deals, int(number));
    saveDeals(change, caller, deals);
}

bool Deals::isClaimed(Change& change, const Caller& caller, int64_t number) {
    auto deals = dealsOf(change, caller);
    return dealOf(deals, int(number))->state == Claimed;
}

/// Returns the player's deals.
Json onLockedDealRequestManager(Change& change, const Caller& caller, const Json&) {
    return dealsReply(dealsOf(change, caller));
}

/// Claims the open deal. The client sends the number of the deal on its screen, so a late request can't claim
/// the next deal.
Json onLockedDealClaimManager(Change& change, const Caller& caller, const Json& arguments) {
    auto deals = dealsOf(change, caller);
    int number = readOrRefuse<int>(Tree::member(arguments, "deal")); // 0 if the client hasn't sent it
    bool isForOtherDeal = number && number != deals.currentDeal;
    if (deals.currentDeal > LastDeal || isForOtherDeal) return dealsReply(deals);
    auto& deal = *dealOf(deals, deals.currentDeal);
    bool isSoldForMoney = deal.type == "iap", isFree = deal.type == "free";
    if (isSoldForMoney) return dealsReply(deals);
    if (!isFree) ++deal.videosWatched; // each request stands for one video
    if (isFree || deal.videosWatched >= deal.videosNeeded) {
        creditDeal(change, caller, deal);
        markClaimed(deals, deals.currentDeal);
    } else
        Accounts::countChange(change, caller); // notifies the player's devices, as a new balance does
    saveDeals(change, caller, deals);
    auto reply = dealsReply(deals);
    reply["m"] = Succeeded; // not `NoDealLeft`, because the claim has succeeded even if no deal is left
    return reply;
}
