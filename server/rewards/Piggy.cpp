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
int minimumCoins(Change& change, const RewardsData::Bank& bank) {
    auto& products = change.data.shop->products;
    auto* pack = products.find(products.find(bank.product)->again);
    auto* coins = pack ? pack->gives.find("coins") : nullptr;
    return coins ? int(*coins) : 0;
}

PiggyBanksData banksOf(Change& change, const Caller& caller) {
    auto& data = change.data.rewards->banks;
    auto& stored = change.get(Rewards::pathOf(caller) / "piggy");
    PiggyBanksData banks{.currentBank = 1,
                         .bank1 = PiggyBank{.capacity = data[0].full},
                         .bank2 = PiggyBank{.capacity = data[1].full}};
    if (!stored.is_null()) banks = readOrRefuse<PiggyBanksData>(stored);
    for (auto [bank, number] : {std::pair{&banks.bank1, 0}, {&banks.bank2, 1}})
        if (!(*bank)->isBroken())
            (*bank)->coins = std::max((*bank)->coins, minimumCoins(change, data[size_t(number)]));
    return banks;
}

void saveBanks(Change& change, const Caller& caller, const PiggyBanksData& banks) {
    change.set(Rewards::pathOf(caller) / "piggy", recordJson(banks));
}

} // namespace

void Piggy::fill(Change& change, const std::string& uid, int64_t fee, std::string_view match) {
    auto banks = banksOf(change, {uid});
    auto& bank = banks.currentBank == 1 ? *banks.bank1 : *banks.bank2;
    auto share = fee * change.data.rewards->bankShare / 100;
    int coins = bank.isBroken() ? 0 : int(std::min<int64_t>(share, std::max(0, bank.capacity - bank.coins)));
    if (!coins) return;
    bank.coins += coins;
    saveBanks(change, {uid}, banks);
    change.set({"event", "E", uid, "p"}, {{"c", coins}, {"i", "0/" + std::string(match)}});
}

TextMap<int64_t> Piggy::contents(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    return {{"coins", (number == 1 ? banks.bank1 : banks.bank2)->coins}};
}

void Piggy::breakBank(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    (number == 1 ? banks.bank1 : banks.bank2)->state = Broken;
    if (banks.currentBank == number) banks.currentBank = 2;
    saveBanks(change, caller, banks);
}

bool Piggy::isBroken(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    return (number == 1 ? banks.bank1 : banks.bank2)->isBroken();
}

Json onPiggyRequestManager(Change& change, const Caller& caller, const Json&) {
    auto& banks = change.data.rewards->banks;
    return recordJson(PiggyBankResponseData{.data = banksOf(change, caller),
                                            .code = 200,
                                            .isSuccess = true,
                                            .sku1 = banks[0].product,
                                            .sku2 = banks[1].product});
}
