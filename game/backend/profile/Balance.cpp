#include "backend/profile/Balance.h"

#include "backend/hub/StatsSync.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/Formatter.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

Balance::Balance(Node& parent, const char* name, ShopRedirection::Currency currency)
    : Text(parent, name), currency(currency) {
    for (auto* news : {&statsSync().set_Coin_Event, &statsSync().onStatsLoaded})
        news->connect(this, [this] { follow(); });
    write(written = owned());
}

int64_t Balance::owned() const {
    auto& all = onlineStats();
    return std::max(0LL, currency == ShopRedirection::Currency::Gems ? all.totalGems : all.totalCoins);
}

void Balance::write(int64_t amount) { Text::operator=(Formatter::AbbreviateNumber(amount)); }

void Balance::wait(bool on) {
    waits = on;
    follow();
}

void Balance::follow() {
    if (waits) return;
    if (isAwake() && owned() > written) {
        if (!isRunning("count")) run("count", count());
    } else {
        stop("count");
        write(written = owned());
    }
}

Routine Balance::count() {
    // New coins fly to the balance for `Flight` seconds. Then its number counts up for `Length` seconds.
    constexpr double Flight = 0.45, Length = 0.5;
    const auto from = written;
    // Uses screen time, because the number must also count up while a match is paused.
    for (double begun = app().screenTime() + Flight, part = 0; part < 1;) {
        co_await nextFrame();
        part = std::clamp((app().screenTime() - begun) / Length, 0.0, 1.0);
        write(written = from + int64_t(double(owned() - from) * part));
    }
}
