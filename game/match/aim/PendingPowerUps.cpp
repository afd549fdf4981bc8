#include "match/aim/PendingPowerUps.h"

#include "match/aim/AimPrefs.h"
#include "platform/App.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "shared/Constants.h"
#include "shared/services/Analytics.h"
#include "shared/services/Claims.h"

#include <algorithm>
#include <sstream>

namespace {

constexpr const char* PowerupUsed = "PowerupUsed";

/// Returns the power aims that the server hasn't charged yet: for each, its position in the price list, or
/// `Free`. In requests to the server, positions begin with 1, and 0 stands for a free power aim.
std::vector<int> pendingPositions() {
    std::vector<int> positions;
    if (auto* claims = find<Claims>())
        for (auto& use : claims->unanswered(PowerupUsed)) positions.push_back(use.value("attempt", 0) - 1);
    return positions;
}

} // namespace

void PendingPowerUps::ApplyPowerUp(int position) {
    auto onCharged = [position](const Json& reply) {
        auto* analytics = find<Analytics>();
        if (analytics && reply.is_object()) // null if the request has failed
            analytics->logSpendVirtualCurrencyEvent(Constants::CURRENCY_NAME::GEMS, NextGemsCharge(position),
                                                    Constants::SPEND_ON_ITEM::PowerAim);
    };
    // "attempt" is 1 for the first price in the list, and 0 for a free power aim.
    if (auto* claims = find<Claims>()) claims->claim(PowerupUsed, {{"attempt", position + 1}}, onCharged);
}

int64_t PendingPowerUps::PendingGems() {
    int64_t gems = 0;
    for (int position : pendingPositions()) gems += NextGemsCharge(position);
    return gems;
}

/// Returns how many uses of free power aims the server hasn't confirmed yet.
int PendingPowerUps::freeCount() { return int(std::ranges::count(pendingPositions(), Free)); }

int PendingPowerUps::NextGemsCharge(int position) {
    std::vector<int> priceList;
    std::istringstream prices(Prefs::Gem_Use_List);
    for (std::string price; std::getline(prices, price, ',');)
        if (auto gems = numberOf<int>(price)) priceList.push_back(*gems);
    if (position < 0 || priceList.empty()) return 0; // below 0: a free power aim
    // The last price also applies to all later positions.
    return priceList[std::min(size_t(position), priceList.size() - 1)];
}
