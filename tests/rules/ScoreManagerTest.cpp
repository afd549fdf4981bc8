#include "rules/ScoreManager.h"

#include "board/Tokens.h"
#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

namespace {

using Tokens::Black, Tokens::White, Tokens::Red;
constexpr int Missed = Tokens::CoverMissed;

TEST(ScoreManager, PointsOfEachVariant) {
    struct {
        GameModeEnum variant;
        std::vector<int> tokens;
        int score, queens;
    } cases[] = {
        {GameModeEnum::FREESTYLE, {Black, White, Red}, 80, 1},
        {GameModeEnum::FREESTYLE, {Black, White, Red, Missed}, 30, 0},
        {GameModeEnum::FREESTYLE, {Black, Missed}, 10, 0},
        {GameModeEnum::BW, {White, White, White}, 30, 0},
        {GameModeEnum::BW, {Black, Red}, 10, 1},
        {GameModeEnum::BW, {Black, Red, Missed}, 10, 0},
        {GameModeEnum::DISCPOOL, {Black, White}, 20, 0},
        {GameModeEnum::BW, {3}, 0, 0},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        PreferenceStore store("");
        ScoreManager scores(store, c.variant);
        for (int kind : c.tokens) scores.setPlayerScore(2, kind);
        EXPECT_EQ(scores.getPlayerScore(2), c.score);
        EXPECT_EQ(scores.getPlayerCoinCountForColor(2, Red), c.queens);
        EXPECT_EQ(scores.getPlayerScore(0), 0);
    }
}

TEST(ScoreManager, DeductsOnlyTokensThatASeatHas) {
    PreferenceStore store("");
    ScoreManager scores(store, GameModeEnum::FREESTYLE);
    scores.setPlayerScore(0, White);
    EXPECT_EQ(scores.deductPlayerScore(0, Black), 20);
    EXPECT_EQ(scores.deductPlayerScore(0, White), 0);
    EXPECT_EQ(scores.deductPlayerScore(0, White), 0);
    EXPECT_EQ(scores.getPlayerCoinCountForColor(0, White), 0);
}

TEST(ScoreManager, StoresScoresOnTheDevice) {
    PreferenceStore store("");
    ScoreManager scores(store, GameModeEnum::BW);
    scores.setPlayerScoreFromServer(3, 70);
    scores.setPlayerCoinColorFromServer(3, White, 7);
    scores.setPlayerCoinColorFromServer(3, Missed, 5);
    EXPECT_EQ(store.getInt("PS_3"), 70);
    EXPECT_EQ(store.getInt("PS_W3"), 7);
    EXPECT_EQ(ScoreManager(store, GameModeEnum::BW).getPlayerCoinCountForColor(3, White), 7);
    scores.clearCurrentScore();
    EXPECT_EQ(store.getInt("PS_3", -1), 0);
    EXPECT_EQ(store.getInt("PS_W3", -1), 0);
}

} // namespace
