#include "load/Purchases.h"

#include "platform/Json.h"
#include "records/StoreReceipt.h"

#include <algorithm>

namespace {

constexpr const char* Product = "coins_90000";
constexpr int64_t Coins = 90000;
constexpr auto LongestWait = std::chrono::minutes(3);

} // namespace

Purchases::Purchases(Crowd& crowd, std::string key)
    : crowd(crowd), storeKey(std::move(key)), players(crowd.size()) {
    auto had = coins();
    for (size_t i = 0; i < players.size(); ++i) players[i].before = had[i];

    crowd.onMessage = [this](size_t index, int64_t number, std::string_view) {
        auto& player = players[index];
        if (number != player.asked) return;
        ++player.bought;
        player.boughtAt = Waits::Clock::now();
        longest = std::max(longest, std::chrono::duration<double>(player.boughtAt - player.paidAt).count());
        player.asked = 0;
        if (isEnding)
            --waiting;
        else
            buy(index);
    };
    // After a lost connection, the player doesn't know whether the server has processed the receipt. So send
    // the same receipt again.
    crowd.onReturn = [this](size_t index) {
        if (players[index].asked) show(index);
    };
    for (size_t i = 0; i < players.size(); ++i) buy(i);
}

void Purchases::buy(size_t index) {
    players[index].paidAt = Waits::Clock::now();
    show(index);
}

void Purchases::show(size_t index) {
    auto& player = players[index];
    StoreReceipt receipt{Product, crowd.uid(index) + "-" + std::to_string(player.bought)};
    receipt.signature = TestStoreKey::sign(storeKey, receipt);
    player.asked =
        crowd.ask(index, R"("op":"call","name":"InAppPurchaseHandler","arguments":)" + recordText(receipt));
}

double Purchases::buyUntil(const std::function<bool()>& isDone) {
    longest = 0;
    crowd.workUntil([&, end = Waits::Clock::now() + LongestWait] {
        if (Waits::Clock::now() > end) throw std::runtime_error("the purchases take too long");
        return isDone();
    });
    return longest;
}

bool Purchases::haveAllBoughtSince(Waits::Clock::time_point moment) const {
    return std::ranges::all_of(players, [&](auto& player) { return player.boughtAt >= moment; });
}

void Purchases::end() {
    isEnding = true;
    waiting = players.size();
    crowd.workUntil([this] { return waiting == 0; });
    crowd.onReturn = nullptr;
}

Purchases::Outcome Purchases::compare() {
    Outcome outcome;
    auto have = coins();
    for (size_t i = 0; i < players.size(); ++i) {
        auto& player = players[i];
        auto more = (have[i] - player.before) / Coins - player.bought;
        outcome.answered += player.bought;
        (more > 0 ? outcome.doubled : outcome.lost) += std::abs(more);
    }
    return outcome;
}

std::vector<int64_t> Purchases::coins() {
    std::vector<int64_t> have(players.size()), asked(players.size());
    size_t known = 0;
    crowd.onMessage = [&](size_t index, int64_t number, std::string_view message) {
        if (number != asked[index]) return;
        have[index] = Json::parse(message).at("value");
        ++known;
    };
    for (size_t i = 0; i < players.size(); ++i)
        asked[i] = crowd.ask(i, R"("op":"get","at":"default/Y/)" + crowd.uid(i) + R"(/m/c")");
    crowd.workUntil([&] { return known == players.size(); });
    crowd.onMessage = nullptr;
    return have;
}
