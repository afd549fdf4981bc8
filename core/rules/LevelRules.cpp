#include "rules/LevelRules.h"

#include "records/UserStats_Node.h"

#include <algorithm>

namespace {

constexpr int DefaultShots = 4;
/// Share of the progress bar that pocketed tokens fill. Stars fill the rest.
constexpr double TokensProgress = 0.35;

} // namespace

LevelRules::LevelRules(Tokens::Board board, int numberOfShots)
    : board(board), total_coins_inLvl(int(board.count())), totalCoins_left(total_coins_inLvl),
      total_shots_decided_level(numberOfShots), // the level's own number, even if it is invalid
      totalShotsInaLevel(numberOfShots < 1 ? DefaultShots : numberOfShots),
      total_Shots_left(totalShotsInaLevel) {}

Tokens::Board LevelRules::remainingTokens() const {
    // Tokens of this shot and an uncovered queen may still go back, so they count as remaining.
    auto remaining = board;
    for (int token : levelPottedList) remaining.set(size_t(token));
    if (queenObjectRef) remaining.set(Tokens::Queen); // she isn't covered yet
    return remaining;
}

Decisions LevelRules::tokenPocketed(int token, int) {
    board.reset(size_t(token));
    levelPottedList.push_back(token);
    ++turnPottedTotal;
    return {Decide::CountLevelPots{.tokens = 1, .combos = 0}};
}

void LevelRules::removeByGlove(int token) {
    board.reset(size_t(token));
    --totalCoins_left;
    GloveTakeToken = true;
}

Decisions LevelRules::shotOver() {
    if (isGameOver) return {};
    if (!isStarted)
        startLevel(); // no shot yet: the game calls this function once at the start
    else if (isStrikerPotted)
        handleFoul();
    else
        handleFairShot();
    if (!isGameOver) decide(Decide::SameShooter{/*seat=*/0}); // a level has only one player
    isStrikerPotted = false;
    turnPottedTotal = 0;
    levelPottedList.clear();
    return std::exchange(decisions, {});
}

void LevelRules::startLevel() {
    isStarted = true;
    total_Shots_left = std::max(1, total_Shots_left - 1); // the start itself counts as a shot
    decide(Decide::FillProgress{0});
    decide(Decide::UpdateBoosters{});
    decide(Decide::ShowLevelCounts{.isDelayed = false});
}

/// Handles a shot that pocketed the striker. All tokens that the shot pocketed go back, and the player loses
/// two shots.
void LevelRules::handleFoul() {
    for (int token : levelPottedList) returnToken(token);
    if (!levelPottedList.empty()) // the statistics have already counted these tokens, so subtract them
        decide(Decide::CountLevelPots{.tokens = -int(levelPottedList.size()), .combos = 0});
    levelPottedList.clear();
    turnPottedTotal = 0;
    streakValue = 0;
    CheckLevelRules(); // puts the queen back if this shot had to cover her

    total_Shots_left = std::max(0, total_Shots_left - 2);
    decide(Decide::BreakStriker{}); // the panel shows a breaking striker for the lost shots
    if (endIfOver()) return;
    decide(Decide::ShowCallout{.callout = Callout::Foul, .seat = 0});
    prepareNextShot();
}

/// Handles a shot that didn't pocket the striker.
void LevelRules::handleFairShot() {
    bool isQueenPotted = std::count(levelPottedList.begin(), levelPottedList.end(), Tokens::Queen) > 0;
    CheckLevelRules(); // may put a token back, or wait for the queen's cover
    bool isMiss = turnPottedTotal == 0;
    if (isMiss) {
        streakValue = 0;
        --total_Shots_left;
        decide(Decide::BreakStriker{}); // the panel shows a breaking striker for the lost shot
        if (endIfOver()) return;
    } else {
        updateStreak(isQueenPotted);
    }

    totalCoins_left -= int(levelPottedList.size());
    int removedTokens = total_coins_inLvl - totalCoins_left;
    // Tokens fill only the first part of the progress bar. Stars fill the rest.
    decide(Decide::FillProgress{double(removedTokens) / total_coins_inLvl * TokensProgress});
    if (removedTokens > 0) {
        if (!endIfOver()) prepareNextShot();
    } else {
        // Until the first token is gone for good, the panel updates its numbers later than usual.
        decide(Decide::UpdateBoosters{});
        decide(Decide::ShowLevelCounts{.isDelayed = true});
    }
}

/// Adds the tokens of this shot to the player's streak, and shows callouts for them.
void LevelRules::updateStreak(bool isQueenPotted) {
    if (turnPottedTotal >= 2) {
        if (!isQueenPotted)
            decide(Decide::ShowCallout{.callout = Callout::Combo, .seat = 0, .count = turnPottedTotal});
        // The statistics count a combo even if it includes the queen. `tokenPocketed` has counted the tokens.
        decide(Decide::CountLevelPots{.tokens = 0, .combos = 1});
    }
    streakValue += turnPottedTotal;
    if (streakValue >= 2)
        decide(Decide::ShowCallout{
            .callout = Callout::Streak, .seat = 0, .count = std::min(streakValue, LongestStreak)});
    if (streakValue >= LongestStreak) streakValue = 0;
}

/// Applies the rules for the queen: she needs a cover, and she must not be the last token on the board.
void LevelRules::CheckLevelRules() {
    if (queenObjectRef) {
        // The previous shot pocketed the queen alone. Any token of this shot covers her.
        queenObjectRef = false;
        if (turnPottedTotal == 0)
            returnToken(Tokens::Queen);
        else
            levelPottedList.push_back(Tokens::Queen);
    }

    bool hasOtherTokens = board.count(Tokens::Black) + board.count(Tokens::White) > 0;
    if (hasOtherTokens) {
        bool isQueenAlone = levelPottedList == std::vector{Tokens::Queen};
        // A token that the glove booster has removed since the last shot covers the queen.
        if (isQueenAlone && !GloveTakeToken) {
            queenObjectRef = true;   // the next shot must cover her
            levelPottedList.clear(); // until then, she doesn't count as removed
        }
    } else if (board.test(Tokens::Queen) && turnPottedTotal > 0) {
        // Only the queen would be left, so the last pocketed token goes back.
        returnToken(levelPottedList.back());
        levelPottedList.pop_back();
        --turnPottedTotal;
    }
    GloveTakeToken = false;
}

/// Ends the level if the board is empty or no shots are left. Returns whether the level has ended.
bool LevelRules::endIfOver() {
    bool isWon = board.none();
    if (!isWon && total_Shots_left > 0) return false;
    isGameOver = true;
    decide(Decide::ShowLevelCounts{.isDelayed = true});
    decide(Decide::EndLevel{isWon});
    return true;
}

void LevelRules::prepareNextShot() {
    decide(Decide::UpdateBoosters{});
    decide(Decide::ShowLevelCounts{.isDelayed = false});
}

void LevelRules::returnToken(int token) {
    board.set(size_t(token));
    decide(Decide::ReturnToken{token});
}

int getStarsAtLevel(const UserStats_Node* stats, int level) {
    if (!stats || level < 0 || level >= int(stats->challengeStats.starList.size())) return 0;
    return stats->challengeStats.starList[size_t(level)];
}
