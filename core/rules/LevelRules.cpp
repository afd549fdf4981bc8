#include "rules/LevelRules.h"

#include "records/UserStats_Node.h"

#include <algorithm>

namespace {

constexpr int ShotsByDefault = 4;
/// Share of the progress bar that pocketed tokens fill. Stars fill the rest.
constexpr double TokensShare = 0.35;

} // namespace

LevelRules::LevelRules(Tokens::Board board, int numberOfShots)
    : board(board), total_coins_inLvl(int(board.count())), totalCoins_left(total_coins_inLvl),
      total_shots_decided_level(numberOfShots),
      totalShotsInaLevel(numberOfShots < 1 ? ShotsByDefault : numberOfShots),
      total_Shots_left(totalShotsInaLevel) {}

Tokens::Board LevelRules::countedTokens() const {
    auto counted = board;
    for (int token : levelPottedList) counted.set(size_t(token));
    if (queenObjectRef) counted.set(Tokens::Queen);
    return counted;
}

Decisions LevelRules::tokenPocketed(int token, int) {
    board.reset(size_t(token));
    levelPottedList.push_back(token);
    ++turnPottedTotal;
    return {Decide::CountLevelPots{1, 0}};
}

void LevelRules::gloveTook(int token) {
    board.reset(size_t(token));
    --totalCoins_left;
    GloveTakeToken = true;
}

Decisions LevelRules::shotOver() {
    if (isGameOver) return {};
    if (!std::exchange(started, true))
        start();
    else if (isStrikerPotted)
        foul();
    else
        score();
    if (!isGameOver) decide(Decide::SameShooter{0});
    isStrikerPotted = false;
    turnPottedTotal = 0;
    levelPottedList.clear();
    return std::exchange(decisions, {});
}

void LevelRules::start() {
    total_Shots_left = std::max(1, total_Shots_left - 1);
    x = 1;
    decide(Decide::FillProgress{0});
    decide(Decide::ApplyExtraLife{});
    decide(Decide::ShowLevelCounts{false});
}

/// Handles a shot that pocketed the striker. All tokens that the shot pocketed go back, and the player loses
/// two shots.
void LevelRules::foul() {
    for (int token : levelPottedList) returnToken(token);
    if (!levelPottedList.empty()) decide(Decide::CountLevelPots{-int(levelPottedList.size()), 0});
    levelPottedList.clear();
    turnPottedTotal = 0;
    streakValue = 0;
    CheckLevelRules();

    ++x;
    total_Shots_left -= 2;
    if (total_Shots_left < 0) total_Shots_left = x = 0;
    decide(Decide::BreakStriker{});
    if (isOver()) return;
    decide(Decide::ShowCallout{Callout::Foul, 0});
    goOn();
}

void LevelRules::score() {
    bool queenFell = std::count(levelPottedList.begin(), levelPottedList.end(), Tokens::Queen) > 0;
    CheckLevelRules();
    if (turnPottedTotal > 0) {
        praise(queenFell);
    } else {
        streakValue = 0;
        --total_Shots_left;
        if (x > 0) decide(Decide::BreakStriker{});
        ++x;
        if (isOver()) return;
    }

    totalCoins_left -= int(levelPottedList.size());
    int gone = total_coins_inLvl - totalCoins_left;
    decide(Decide::FillProgress{double(gone) / total_coins_inLvl * TokensShare});
    if (gone > 0) {
        if (!isOver()) goOn();
    } else {
        decide(Decide::ApplyExtraLife{});
        decide(Decide::ShowLevelCounts{true});
    }
}

void LevelRules::praise(bool queenFell) {
    if (turnPottedTotal >= 2) {
        if (!queenFell) decide(Decide::ShowCallout{Callout::Combo, 0, turnPottedTotal});
        decide(Decide::CountLevelPots{0, 1});
    }
    streakValue += turnPottedTotal;
    if (streakValue >= 2)
        decide(Decide::ShowCallout{Callout::Streak, 0, std::min(streakValue, LongestStreak)});
    if (streakValue >= LongestStreak) streakValue = 0;
}

/// Applies the rules for the queen: she needs a cover, and she must not be the last token on the board.
void LevelRules::CheckLevelRules() {
    if (queenObjectRef) {
        queenObjectRef = false;
        if (turnPottedTotal == 0)
            returnToken(Tokens::Queen);
        else
            levelPottedList.push_back(Tokens::Queen);
    }

    bool othersLeft = board.count(Tokens::Black) + board.count(Tokens::White) > 0;
    if (othersLeft) {
        if (levelPottedList == std::vector{Tokens::Queen} && !GloveTakeToken) {
            queenObjectRef = true;
            levelPottedList.clear();
        }
    } else if (board.test(Tokens::Queen) && turnPottedTotal > 0) {
        returnToken(levelPottedList.back());
        levelPottedList.pop_back();
        --turnPottedTotal;
    }
    GloveTakeToken = false;
}

bool LevelRules::isOver() {
    bool won = board.none();
    if (!won && total_Shots_left > 0) return false;
    isGameOver = true;
    decide(Decide::ShowLevelCounts{true});
    decide(Decide::EndLevel{won});
    return true;
}

void LevelRules::goOn() {
    ++x;
    decide(Decide::ApplyExtraLife{});
    decide(Decide::ShowLevelCounts{false});
}

void LevelRules::returnToken(int token) {
    board.set(size_t(token));
    decide(Decide::ReturnToken{token});
}

int getStarsAtLevel(const UserStats_Node* stats, int level) {
    if (!stats || level < 0 || level >= int(stats->challengeStats.starList.size())) return 0;
    return stats->challengeStats.starList[size_t(level)];
}
