#include "rooms/result/PlayerGains.h"

#include "backend/hub/StatsSync.h"
#include "match/GameAudioHolder.h"
#include "shared/Formatter.h"
#include "shared/XpBar.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

PlayerGains::PlayerGains(Node& result, const OnlineOutcome& outcome)
    : Node(result, "gains"), outcome(outcome) {
    statsSync().set_Coin_Event.connect(this, [this] { setStatsInfo(); });
    setStatsInfo();
}

/// Lets the won coins fly to the player's balance, and counts them.
Routine PlayerGains::Collect() {
    constexpr double AllArrive = 0.7;
    const bool fourSeats = chosenMatch().HasFourSeats();
    const double sound = fourSeats ? 0.5 : 0, firstArrives = fourSeats ? 0.8 : 0.7;
    coinsFly = true;
    co_await seconds(sound);
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect();
    co_await seconds(firstArrives - sound);
    for (double begun = app().time(); received < 1;) {
        received = std::min(1.0, (app().time() - begun) / AllArrive);
        setStatsInfo();
        co_await nextFrame();
    }
    coinsFly = false;
}

void PlayerGains::grow() {
    experienceFlies = false;
    run("Grow", Grow());
}

/// Fills the experience bar step by step. After a new level, the bar starts empty.
Routine PlayerGains::Grow() {
    constexpr double PerPoint = 0.1;
    co_await until([this] { return reached().has_value(); });
    hasGrown = true;
    auto now = *reached();
    if (auto& before = outcome.before; before.level)
        missingXp = std::max(0, now.xp - (now.level > before.level ? 0 : before.xp));
    setStatsInfo();
    while (missingXp > 0) {
        --missingXp;
        setStatsInfo();
        co_await seconds(PerPoint);
    }
}

void PlayerGains::finish() {
    stop("collect");
    coinsFly = false;
    experienceFlies = false;
    received = 1;
    if (reached()) {
        stop("Grow");
        hasGrown = true;
        missingXp = 0;
    }
    setStatsInfo();
}

/// Returns the player's level and experience after the match. Empty if they aren't known yet.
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
    auto now = to && (hasGrown || !outcome.before.level) ? *to : outcome.before;
    xp = XpBar(now.level, now.xp).text;
    xpProgress = XpBar(now.level, now.xp - missingXp).filled;
    level = now.level;
}
