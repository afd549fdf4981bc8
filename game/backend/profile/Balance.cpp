#include "backend/profile/Balance.h"

#include "backend/hub/StatsSync.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/Formatter.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

Balance::Balance(Node& parent, const char* name, ShopRedirection::Currency currency)
    : Text(parent, name), currency(currency) {
    for (auto* event : {&statsSync().set_Coin_Event, &statsSync().onStatsLoaded})
        event->connect(this, [this] { refresh(); });
    showAmount(ownedAmount());
}

int64_t Balance::ownedAmount() const {
    auto& stats = onlineStats();
    return std::max(0LL, currency == ShopRedirection::Currency::Gems ? stats.totalGems : stats.totalCoins);
}

void Balance::showAmount(int64_t amount) {
    shownAmount = amount;
    Text::operator=(Formatter::AbbreviateNumber(amount));
}

void Balance::setFrozen(bool on) {
    isFrozen = on;
    refresh();
}

void Balance::refresh() {
    if (isFrozen) return;                           // the balance must not reveal a prize yet
    if (isAwake() && ownedAmount() > shownAmount) { // only a visible balance counts up
        if (!isRunning("count")) run("count", countUp());
    } else {
        stop("count");
        showAmount(ownedAmount());
    }
}

Routine Balance::countUp() {
    // New coins fly to the balance for `FlightSeconds` seconds. Then its number counts up for `CountSeconds`
    // seconds.
    constexpr double FlightSeconds = 0.45, CountSeconds = 0.5;
    const auto startAmount = shownAmount;
    // Uses screen time, because the number must also count up while a match is paused.
    for (double startTime = app().screenTime() + FlightSeconds, progress = 0; progress < 1;) {
        co_await nextFrame();
        progress = std::clamp((app().screenTime() - startTime) / CountSeconds, 0.0, 1.0);
        showAmount(startAmount + int64_t(double(ownedAmount() - startAmount) * progress));
    }
}
