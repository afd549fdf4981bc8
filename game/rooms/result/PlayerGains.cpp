#include "rooms/result/PlayerGains.h"

#include "backend/hub/StatsSync.h"
#include "match/GameAudioHolder.h"
#include "shared/Formatter.h"
#include "shared/XpBar.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

PlayerGains::PlayerGains(Node& result, const OnlineOutcome& outcome)
    : Node(result, "gains"), outcome(outcome) {
    statsSync().set_Coin_Event.connect(this, [this] { setStatsInfo(); });
    setStatsInfo();
}

Routine PlayerGains::Collect() {
    constexpr double FirstArrives = 0.6, AllArrive = 0.7;
    coinsFly = true;
    co_await seconds(FirstArrives);
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect();
    co_await count(&PlayerGains::received, AllArrive);
    coinsFly = false;
}

void PlayerGains::grow() {
    experienceFlies = false;
    run("Grow", Grow());
}

Routine PlayerGains::Grow() {
    co_await until([this] { return reached().has_value(); });
    co_await count(&PlayerGains::grown, 0.9);
}

Routine PlayerGains::count(double PlayerGains::*part, double length) {
    for (double begun = app().time(); this->*part < 1;) {
        this->*part = std::min(1.0, (app().time() - begun) / length);
        setStatsInfo();
        co_await nextFrame();
    }
}

void PlayerGains::finish() {
    stop("collect");
    coinsFly = false;
    experienceFlies = false;
    received = 1;
    if (reached()) {
        stop("Grow");
        grown = 1;
    }
    setStatsInfo();
}

/// Where the match has brought the player, unless that isn't known yet.
std::optional<Standing> PlayerGains::reached() const {
    if (outcome.after.level) return outcome.after;
    auto& account = onlineStats();
    if (outcome.before.level && !outcome.isBookedIn(account)) return {};
    return Standing{std::max(1, account.level), account.xp};
}

void PlayerGains::setStatsInfo() {
    auto& account = onlineStats();
    int64_t won = outcome.hasWon ? outcome.winAmount : 0;
    auto all = account.totalCoins + (outcome.isBookedIn(account) ? 0 : won);
    coins = Formatter::AbbreviateNumber(std::max<int64_t>(0, all - int64_t(double(won) * (1 - received))));
    gems = Formatter::AbbreviateNumber(std::max(0ll, account.totalGems));

    auto to = reached();
    auto now = !to ? outcome.before : outcome.before.level ? onTheWay(outcome.before, *to, grown) : *to;
    XpBar bar(now.level, now.xp);
    xp = bar.text;
    xpProgress = bar.filled;
    level = now.level;
}
