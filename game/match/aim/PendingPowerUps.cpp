#include "match/aim/PendingPowerUps.h"

#include "match/aim/AimPrefs.h"
#include "platform/Json.h"
#include "platform/Record.h"
#include "shared/Constants.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"

#include <algorithm>
#include <charconv>

namespace {

struct PowerupUsedReply {
    int m = 0; ///< 200 charged, 201 was charged before

    template <class Me> static inline const Field<Me> fields[] = {{"m", &Me::m}};
};

/// "2,5,10" as numbers, without what is none.
std::vector<int> numbers(std::string_view text) {
    std::vector<int> list;
    while (!text.empty()) {
        auto part = text.substr(0, text.find(','));
        int number = 0;
        if (std::from_chars(part.data(), part.data() + part.size(), number).ec == std::errc())
            list.push_back(number);
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
    return list;
}

std::vector<int> list() { return numbers(Prefs::Pending_PowerUp.get()); }

void store(const std::vector<int>& list) {
    std::string text;
    for (int position : list) text += (text.empty() ? "" : ",") + std::to_string(position);
    Prefs::Pending_PowerUp = text;
}

/// Takes one entry of that value out; false if there is none.
bool take(std::vector<int>& list, int position) {
    auto it = std::find(list.begin(), list.end(), position);
    if (it == list.end()) return false;
    list.erase(it);
    return true;
}

} // namespace

PendingPowerUps::PendingPowerUps() { provide(*this); }

void PendingPowerUps::add(int position) {
    auto uses = list();
    uses.push_back(position);
    store(uses);
    FirePowerUp_Event(position);
}

void PendingPowerUps::report() {
    auto underWay = reported;
    for (int position : list())
        if (!take(underWay, position)) FirePowerUp_Event(position);
}

void PendingPowerUps::FirePowerUp_Event(int position) {
    auto* server = find<CloudFunctionCaller>();
    if (!server) return;
    reported.push_back(position);
    // The server counts positions from 1; 0 is a free use.
    server->CallFunction("PowerupUsed", {{"attempt", position + 1}},
                         {this, [this, position](std::optional<Json> reply) {
                              auto read =
                                  reply ? readRecord<PowerupUsedReply>(*reply) : Reading<PowerupUsedReply>{};
                              answered(position, read && (read->m == 200 || read->m == 201));
                          }});
}

void PendingPowerUps::answered(int position, bool isCharged) {
    take(reported, position);
    auto uses = list();
    if (!isCharged || !take(uses, position)) return;
    store(uses);
    if (auto* analytics = find<Analytics>())
        analytics->logSpendVirtualCurrencyEvent(Constants::CURRENCY_NAME::GEMS, NextGemsCharge(position),
                                                Constants::SPEND_ON_ITEM::PowerAim);
}

int64_t PendingPowerUps::PendingGems() const {
    int64_t gems = 0;
    for (int position : list()) gems += NextGemsCharge(position);
    return gems;
}

int PendingPowerUps::freeOnes() const { return int(std::ranges::count(list(), Free)); }

int PendingPowerUps::NextGemsCharge(int position) {
    auto ladder = numbers(Prefs::Gem_Use_List.get());
    if (position < 0 || ladder.empty()) return 0;
    return ladder[std::min(size_t(position), ladder.size() - 1)];
}
