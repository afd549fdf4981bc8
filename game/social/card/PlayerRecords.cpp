#include "social/card/PlayerRecords.h"

#include "levels/catalogue/LevelManager.h"
#include "records/UserStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"

#include <algorithm>

namespace {

std::string ratioText(int won, int played) {
    return std::to_string(won) + "/" + std::to_string(std::max(0, played));
}

/// Formats a percentage. The accuracy can exceed 100 %, because it counts potted tokens per shot.
std::string percentText(int part, int whole) {
    return CommonUtill::Get_RoundValue(whole < 1 ? 0 : float(part) * 100 / float(whole)) + " %";
}

/// Returns the level number to show for a position in the campaign. A boss has the same number as the level
/// before it. For the last position, the result is 1 lower.
int levelNumber(int position) {
    auto* levels = find<LevelManager>();
    bool isLast = levels && position + 1 == int(levels->LevelList.size());
    int number = LevelNumbers::shownNumber(position);
    if (LevelNumbers::isBoss(position)) --number;
    if (isLast) --number;
    return number;
}

} // namespace

PlayerRecords::PlayerRecords(Node& card) : Group(card, "records") {
    ComputerBtn.onClick = [this] { tab = Tab::Computer; };
    ChallengeBtn.onClick = [this] { tab = Tab::Challenge; };
    MultiplayerBtn.onClick = [this] { tab = Tab::Multiplayer; };
}

void PlayerRecords::fill(const UserStats_Node& stats, bool isOwnPage) {
    SetComputerModeStats(stats.soloStats);
    SetChallengeModeStats(stats.challengeStats);
    SetMultiplyerModeStats(stats.multiplayerStats, isOwnPage);
    awesome.show(isOwnPage);
}

void PlayerRecords::SetComputerModeStats(const SoloStats_Node& record) {
    totalPotted = Formatter::AbbreviateNumber(record.total_Pot);
    CgameWon = ratioText(record.total_win, record.playedCount);
    CwinRate = percentText(record.total_win, record.playedCount);
}

void PlayerRecords::SetChallengeModeStats(const ChallengeStats_Node& record) {
    C_level = std::to_string(levelNumber(record.level));
    C_starCollected = std::to_string(record.starCollected);
    C_strikeRate = percentText(record.totalPottedToken, record.totalStrikeHit);
    awesome = Formatter::AbbreviateNumber(record.awsome);
}

void PlayerRecords::SetMultiplyerModeStats(const MultiplayerStats_Node& record, bool isOwnPage) {
    Total_winAmount = Formatter::AbbreviateNumber(record.totalWinAmount);
    Total_Game_won = ratioText(record.totalWon, record.totalPlayed);
    // Other players' cards show the win rate without decimals.
    auto winPercent = record.totalPlayed < 1 ? 0 : int64_t(record.totalWon) * 100 / record.totalPlayed;
    Win_rate =
        isOwnPage ? percentText(record.totalWon, record.totalPlayed) : std::to_string(winPercent) + "%";
    Current_Streak = std::to_string(record.streak);
    Best_Streak = std::to_string(record.bestStreak);
}
