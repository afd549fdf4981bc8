#include "load/Purchases.h"

#include "platform/Json.h"
#include "records/StoreReceipt.h"

#include <algorithm>

namespace {

constexpr const char* Product = "coins_90000";
constexpr int64_t Coins = 90000;
constexpr auto LongestRun = std::chrono::minutes(3);

} // namespace

Purchases::Purchases(Crowd& crowd, std::string key)
    : crowd(crowd), storeKey(std::move(key)), players(crowd.size()) {
    auto startCoins = readCoins();
    for (size_t i = 0; i < players.size(); ++i) players[i].startCoins = startCoins[i];

    crowd.onMessage = [this](size_t index, int64_t number, std::string_view) {
        auto& player = players[index];
        if (number != player.lastRequest) return; // not the answer to the purchase
        ++player.purchaseCount;
        player.boughtAt = Waits::Clock::now();
        slowest = std::max(slowest, std::chrono::duration<double>(player.boughtAt - player.paidAt).count());
        player.lastRequest = 0; // nothing to send again after a lost connection
        if (isEnding)
            --unfinished;
        else
            buy(index);
    };
    // After a lost connection, the player doesn't know whether the server has processed the receipt. So send
    // the same receipt again.
    crowd.onReconnect = [this](size_t index) {
        if (players[index].lastRequest) sendReceipt(index);
    };
    for (size_t i = 0; i < players.size(); ++i) buy(i);
}

void Purchases::buy(size_t index) {
    players[index].paidAt = Waits::Clock::now();
    sendReceipt(index);
}

// Sends the receipt of a purchase in the test store. The server then adds the coins to the player's account.
void Purchases::sendReceipt(size_t index) {
    auto& player = players[index];
    // The number of earlier purchases makes the receipt's id unique. It stays the same if the receipt is sent
    // again.
    StoreReceipt receipt{Product, crowd.uid(index) + "-" + std::to_string(player.purchaseCount)};
    receipt.signature = TestStoreKey::sign(storeKey, receipt);
    player.lastRequest = crowd.sendRequest(
        index, R"("op":"call","name":"InAppPurchaseHandler","arguments":)" + recordText(receipt));
}

double Purchases::buyUntil(const std::function<bool()>& isDone) {
    slowest = 0;
    crowd.runUntil([&, end = Waits::Clock::now() + LongestRun] {
        if (Waits::Clock::now() > end) throw std::runtime_error("the purchases take too long");
        return isDone();
    });
    return slowest;
}

bool Purchases::haveAllBoughtSince(Waits::Clock::time_point moment) const {
    return std::ranges::all_of(players, [&](auto& player) { return player.boughtAt >= moment; });
}

void Purchases::end() {
    isEnding = true;
    unfinished = players.size();
    crowd.runUntil([this] { return unfinished == 0; });
    crowd.onReconnect = nullptr;
}

Purchases::Outcome Purchases::compare() {
    Outcome outcome;
    auto currentCoins = readCoins();
    for (size_t i = 0; i < players.size(); ++i) {
        auto& player = players[i];
        auto paidPurchases = (currentCoins[i] - player.startCoins) / Coins; // each purchase brings `Coins`
        auto difference = paidPurchases - player.purchaseCount;
        outcome.answered += player.purchaseCount;
        if (difference > 0)
            outcome.doubled += difference; // the server has paid more purchases than it has confirmed
        else
            outcome.lost -= difference;
    }
    return outcome;
}

std::vector<int64_t> Purchases::readCoins() {
    std::vector<int64_t> coins(players.size()), requests(players.size());
    size_t answered = 0;
    crowd.onMessage = [&](size_t index, int64_t number, std::string_view message) {
        if (number != requests[index]) return;
        coins[index] = Json::parse(message).at("value");
        ++answered;
    };
    for (size_t i = 0; i < players.size(); ++i)
        // "m/c" is the number of coins in the player's statistics.
        requests[i] = crowd.sendRequest(i, R"("op":"get","at":"default/Y/)" + crowd.uid(i) + R"(/m/c")");
    crowd.runUntil([&] { return answered == players.size(); });
    crowd.onMessage = nullptr;
    return coins;
}
