#include "rules/ScoreManager.h"

#include "board/Tokens.h"
#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

namespace {

using Tokens::Black, Tokens::White;
constexpr int Queen = Tokens::Red;
constexpr int QueenTakenBack = Tokens::CoverMissed;

TEST(ScoreManager, PointsOfEachVariant) {
    constexpr auto Classic = GameModeEnum::BW, Freestyle = GameModeEnum::FREESTYLE,
                   DiscPool = GameModeEnum::DISCPOOL;
    struct {
        GameModeEnum variant;
        std::vector<int> credited;
        int points, queens;
    } cases[] = {
        // Black counts 10 points, white 20, and the queen 50.
        {Freestyle, {Black, White, Queen}, 80, 1},
        {Freestyle, {Black, White, Queen, QueenTakenBack}, 30, 0},
        {Freestyle, {Black, QueenTakenBack}, 10, 0}, // there is no queen to take back
        // In the other variants, each token counts 10 points, and the queen none.
        {Classic, {White, White, White}, 30, 0},
        {Classic, {Black, Queen}, 10, 1},
        {Classic, {Black, Queen, QueenTakenBack}, 10, 0},
        {DiscPool, {Black, White}, 20, 0},
        {Classic, {Tokens::AnyKind}, 0, 0}, // isn't a kind that a token can have
    };
    for (auto& c : cases) {
        SCOPED_TRACE(testing::Message() << nameOf(c.variant) << " " << testing::PrintToString(c.credited));
        PreferenceStore store("");
        ScoreManager scores(store, c.variant);
        for (int kind : c.credited) scores.setPlayerScore(/*seat=*/2, kind);
        EXPECT_EQ(scores.getPlayerScore(2), c.points);
        EXPECT_EQ(scores.getPlayerCoinCountForColor(2, Queen), c.queens);
        EXPECT_EQ(scores.getPlayerScore(0), 0) << "the opponent's seat";
    }
}

TEST(ScoreManager, DeductsOnlyTokensThatASeatHas) {
    PreferenceStore store("");
    ScoreManager scores(store, GameModeEnum::FREESTYLE);
    scores.setPlayerScore(/*seat=*/0, White);
    EXPECT_EQ(scores.deductPlayerScore(0, Black), 20) << "the seat has only the white token's points";
    EXPECT_EQ(scores.deductPlayerScore(0, White), 0);
    EXPECT_EQ(scores.deductPlayerScore(0, White), 0) << "no white token is left, so the points stay at 0";
    EXPECT_EQ(scores.getPlayerCoinCountForColor(0, White), 0);
}

// The scores must survive a restart of the app. `store` is the storage of the device.
TEST(ScoreManager, StoresScoresOnTheDevice) {
    const char *scoreOfSeat3 = "PS_3", *whiteTokensOfSeat3 = "PS_W3"; // keys in the storage
    PreferenceStore store("");
    ScoreManager scores(store, GameModeEnum::BW);
    scores.setPlayerScoreFromServer(3, 70);
    scores.setPlayerCoinColorFromServer(3, White, 7);
    scores.setPlayerCoinColorFromServer(3, QueenTakenBack, 5); // ignored, because it isn't a kind of token
    EXPECT_EQ(store.getInt(scoreOfSeat3), 70);
    EXPECT_EQ(store.getInt(whiteTokensOfSeat3), 7);
    EXPECT_EQ(ScoreManager(store, GameModeEnum::BW).getPlayerCoinCountForColor(3, White), 7)
        << "after a restart";

    constexpr int NotStored = -1;
    scores.clearCurrentScore();
    EXPECT_EQ(store.getInt(scoreOfSeat3, NotStored), 0);
    EXPECT_EQ(store.getInt(whiteTokensOfSeat3, NotStored), 0);
}

} // namespace
