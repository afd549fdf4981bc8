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
    auto* pack = products.find(products.find(bank.product)->repeatProduct);
    auto* coins = pack ? pack->goods.find("coins") : nullptr;
    return coins ? int(*coins) : 0;
}

Path banksPathOf(const Caller& caller) { return Rewards::pathOf(caller) / "piggy"; }

std::optional<PiggyBank>& bankOf(PiggyBanksData& banks, int64_t number) {
    return number == 1 ? banks.bank1 : banks.bank2;
}

/// Returns the player's piggy banks. Each contains at least the coins that a second purchase of it would
/// give, so the first purchase never gives less.
PiggyBanksData banksOf(Change& change, const Caller& caller) {
    auto& data = change.data.rewards->banks;
    auto& stored = change.get(banksPathOf(caller));
    PiggyBanksData banks{.currentBank = 1,
                         .bank1 = PiggyBank{.capacity = data[0].capacity},
                         .bank2 = PiggyBank{.capacity = data[1].capacity}};
    if (!stored.is_null()) banks = readOrRefuse<PiggyBanksData>(stored);
    for (int number : {1, 2}) {
        auto& bank = *bankOf(banks, number);
        if (!bank.isBroken())
            bank.coins = std::max(bank.coins, minimumCoins(change, data[size_t(number - 1)]));
    }
    return banks;
}

void saveBanks(Change& change, const Caller& caller, const PiggyBanksData& banks) {
    change.set(banksPathOf(caller), recordJson(banks));
}

} // namespace

void Piggy::fill(Change& change, const std::string& uid, int64_t fee, std::string_view match) {
    auto banks = banksOf(change, {uid});
    auto& bank = *bankOf(banks, banks.currentBank);
    if (bank.isBroken()) return;
    int64_t share = fee * change.data.rewards->bankShare / 100; // `bankShare` is in percent
    int64_t freeSpace = std::max(0, bank.capacity - bank.coins);
    int coins = int(std::min(share, freeSpace));
    if (!coins) return;
    bank.coins += coins;
    saveBanks(change, {uid}, banks);
    auto gameId = "0/" + std::string(match); // "<shard>/<match>"
    // Notifies the client, which shows the new coins after the match.
    change.set({"event", "E", uid, "p"}, {{"c", coins}, {"i", gameId}});
}

TextMap<int64_t> Piggy::contents(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    return {{"coins", bankOf(banks, number)->coins}};
}

void Piggy::breakBank(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    bankOf(banks, number)->state = Broken;
    constexpr int LastBank = 2;
    if (banks.currentBank == number) banks.currentBank = LastBank;
    saveBanks(change, caller, banks);
}

bool Piggy::isBroken(Change& change, const Caller& caller, int64_t number) {
    auto banks = banksOf(change, caller);
    return bankOf(banks, number)->isBroken();
}

/// Returns the player's piggy banks, and the products with which they can be bought.
Json onPiggyRequestManager(Change& change, const Caller& caller, const Json&) {
    auto& banks = change.data.rewards->banks;
    return recordJson(PiggyBankResponseData{.data = banksOf(change, caller),
                                            .code = 200,
                                            .isSuccess = true,
                                            .sku1 = banks[0].product,
                                            .sku2 = banks[1].product});
}
