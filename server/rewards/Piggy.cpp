#include "server/rewards/Piggy.h"

#include "records/PiggyBankResponseData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/ShopData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"

namespace {

constexpr int Broken = 2;

/// Returns how many coins a second purchase of this piggy bank gives. The bank always contains at least as
/// many.
int worthOf(Change& change, const RewardsData::Bank& bank) {
    auto& products = change.data.shop->products;
    auto* pack = products.find(products.find(bank.product)->again);
    auto* coins = pack ? pack->gives.find("coins") : nullptr;
    return coins ? int(*coins) : 0;
}

PiggyBanksData banksOf(Change& change, const Caller& caller) {
    auto& data = change.data.rewards->banks;
    auto& place = change.get(Rewards::bookOf(caller) / "piggy");
    PiggyBanksData banks{.c = 1, .p1 = PiggyBank{.rc = data[0].full}, .p2 = PiggyBank{.rc = data[1].full}};
    if (!place.is_null()) banks = readOrRefuse<PiggyBanksData>(place);
    for (auto [bank, number] : {std::pair{&banks.p1, 0}, {&banks.p2, 1}})
        if (!(*bank)->isBroken()) (*bank)->c = std::max((*bank)->c, worthOf(change, data[size_t(number)]));
    return banks;
}

void keepBanks(Change& change, const Caller& caller, const PiggyBanksData& banks) {
    change.set(Rewards::bookOf(caller) / "piggy", recordJson(banks));
}

} // namespace

void Piggy::fill(Change& change, const std::string& uid, int64_t fee, std::string_view match) {
    auto banks = banksOf(change, {uid});
    auto& bank = banks.c == 1 ? *banks.p1 : *banks.p2;
    auto share = fee * change.data.rewards->bankShare / 100;
    int coins = bank.isBroken() ? 0 : int(std::min<int64_t>(share, std::max(0, bank.rc - bank.c)));
    if (!coins) return;
    bank.c += coins;
    keepBanks(change, {uid}, banks);
    change.set({"event", "E", uid, "p"}, {{"c", coins}, {"i", "0/" + std::string(match)}});
}

TextMap<int64_t> Piggy::contents(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    return {{"coins", (number == 1 ? banks.p1 : banks.p2)->c}};
}

void Piggy::breakBank(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    (number == 1 ? banks.p1 : banks.p2)->s = Broken;
    if (banks.c == number) banks.c = 2;
    keepBanks(change, caller, banks);
}

bool Piggy::isBroken(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    return (number == 1 ? banks.p1 : banks.p2)->isBroken();
}

Json onPiggyRequestManager(Change& change, const Caller& caller, const Json&) {
    auto& products = change.data.rewards->banks;
    return recordJson(PiggyBankResponseData{.data = banksOf(change, caller),
                                            .m = 200,
                                            .s = true,
                                            .sku1 = products[0].product,
                                            .sku2 = products[1].product});
}
