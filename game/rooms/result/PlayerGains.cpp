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
    constexpr double CountSeconds = 0.7;
    const bool fourSeats = chosenMatch().HasFourSeats();
    const double soundTime = fourSeats ? 0.5 : 0, firstArrivalTime = fourSeats ? 0.8 : 0.7;
    coinsFly = true;
    co_await seconds(soundTime);
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect();
    co_await seconds(firstArrivalTime - soundTime);
    for (double startTime = app().time(); countedCoinShare < 1;) {
        countedCoinShare = std::min(1.0, (app().time() - startTime) / CountSeconds);
        setStatsInfo();
        co_await nextFrame();
    }
    coinsFly = false;
}

void PlayerGains::addExperience() {
    experienceFlies = false;
    run("Grow", fillXpBar());
}

/// Fills the experience bar step by step. After a new level, the bar starts empty.
Routine PlayerGains::fillXpBar() {
    constexpr double PointSeconds = 0.1;
    isExperienceAdded = true;
    auto progress = newProgress();
    // The level is 0 if the progress before the match isn't known.
    if (auto& before = outcome.progressBefore; before.level) {
        int firstXp = progress.level > before.level ? 0 : before.xp;
        xpToFill = std::max(0, progress.xp - firstXp);
    }
    setStatsInfo();
    while (xpToFill > 0) {
        --xpToFill;
        setStatsInfo();
        co_await seconds(PointSeconds);
    }
}

void PlayerGains::finish() {
    stop("collect");
    stop("Grow");
    coinsFly = false;
    experienceFlies = false;
    countedCoinShare = 1;
    isExperienceAdded = true;
    xpToFill = 0;
    setStatsInfo();
}

/// Returns the player's level and experience after the match.
Progress PlayerGains::newProgress() const {
    if (outcome.progressAfter.level) return outcome.progressAfter;
    auto& account = onlineStats();
    return {std::max(1, account.level), account.xp};
}

/// Updates the displayed coins, gems and progress, without the part that is still to be animated. The account
/// already includes the match, because the server sends it together with the result.
void PlayerGains::setStatsInfo() {
    auto& account = onlineStats();
    int64_t won = outcome.hasWon ? outcome.winAmount : 0;
    auto uncountedCoins = int64_t(double(won) * (1 - countedCoinShare)); // the animation still adds them
    coins = Formatter::AbbreviateNumber(std::max<int64_t>(0, account.totalCoins - uncountedCoins));
    gems = Formatter::AbbreviateNumber(std::max(0ll, account.totalGems));

    bool hasOldProgress = outcome.progressBefore.level != 0; // shown until the experience is counted
    auto shownProgress = isExperienceAdded || !hasOldProgress ? newProgress() : outcome.progressBefore;
    xp = XpBar(shownProgress.level, shownProgress.xp).text;
    xpProgress = XpBar(shownProgress.level, shownProgress.xp - xpToFill).filled; // grows step by step
    level = shownProgress.level;
}
