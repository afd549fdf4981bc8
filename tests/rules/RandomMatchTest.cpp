#include "rules/MatchRules.h"

#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <set>

namespace {

/// Plays random shots, in which any pieces may fall. Checks after each shot that tokens and scores are
/// consistent.
class RandomMatch {
public:
    RandomMatch(const MatchState& setup, unsigned seed)
        : random(seed), scores(store, setup.GameMode), rules(setup, scores) {}

    /// Returns the number of shots until the match was over; 0 if it never ended.
    int play() {
        rules.shotOver(); // starts the match
        for (int shot = 1; shot < 2000; ++shot) {
            playShot();
            if (testing::Test::HasFailure()) {
                ADD_FAILURE() << "shot " << shot << ": " << description;
                return shot;
            }
            if (rules.match.isGameOver) return shot;
        }
        return 0;
    }

private:
    int randomBelow(int limit) { return int(random() % unsigned(limit)); }

    void playShot() {
        auto& match = rules.match;
        description = "seat " + std::to_string(match.currentPlayerTurn) + " pockets";
        std::vector<int> falls;
        for (int token = 0; token < Tokens::Count; ++token)
            if (match.board.test(size_t(token))) falls.push_back(token);
        std::shuffle(falls.begin(), falls.end(), random);
        // In half of the shots, no token falls; in the others, 1 to 3.
        falls.resize(std::min(falls.size(), size_t(std::max(0, randomBelow(6) - 2))));
        bool strikerFalls = randomBelow(6) == 0;
        if (strikerFalls) rules.strikerPocketed();
        for (int token : falls) {
            rules.tokenPocketed(token, /*pocket=*/randomBelow(4));
            description += " " + std::to_string(token);
        }
        if (strikerFalls) description += " and the striker";

        auto expectedBoard = match.board;
        auto decisions = rules.shotOver();
        for (auto& decision : decisions)
            if (auto* returned = std::get_if<Decide::ReturnToken>(&decision)) {
                auto token = size_t(returned->token);
                EXPECT_FALSE(expectedBoard.test(token)) << token << " is already on the board";
                expectedBoard.set(token);
            }
        EXPECT_EQ(match.board, expectedBoard);

        ASSERT_FALSE(decisions.empty());
        auto decisionsAboutTheTurn = std::ranges::count_if(decisions, [](auto& decision) {
            return std::holds_alternative<Decide::SameShooter>(decision) ||
                   std::holds_alternative<Decide::NextShooter>(decision) ||
                   std::holds_alternative<Decide::EndMatch>(decision);
        });
        EXPECT_EQ(decisionsAboutTheTurn, 1);
        EXPECT_EQ(std::holds_alternative<Decide::EndMatch>(decisions.back()), match.isGameOver);
        checkTokensAndScores();
    }

    void checkTokensAndScores() {
        auto& match = rules.match;
        // Each token must be either on the board or with one side.
        std::multiset<int> tokens;
        for (int token = 0; token < Tokens::Count; ++token)
            if (match.board.test(size_t(token))) tokens.insert(token);
        tokens.insert(match.p1PottedList.begin(), match.p1PottedList.end());
        tokens.insert(match.p2PottedList.begin(), match.p2PottedList.end());
        for (int token = 0; token < Tokens::Queen; ++token)
            EXPECT_EQ(tokens.count(token), 1u) << "token " << token;

        // The queen must be on the board, beside it until she is covered, or with one side.
        int score[2] = {}, worth[2] = {}, queens[2] = {};
        for (int seat = 0; seat < 4; ++seat) {
            int side = match.isBlackSeat(seat) ? 0 : 1;
            queens[side] += scores.getPlayerCoinCountForColor(seat, Tokens::Red);
            score[side] += scores.getPlayerScore(seat);
        }
        bool hasQueen = match.GameMode != GameModeEnum::DISCPOOL || match.IsOnlineMode;
        EXPECT_EQ(queens[0] + queens[1] + match.board.test(Tokens::Queen) + match.queenObjectRef, hasQueen);

        // Each side's score must be the value of its tokens.
        for (int token : match.p1PottedList) worth[0] += worthOf(token);
        for (int token : match.p2PottedList) worth[1] += worthOf(token);
        for (int side : {0, 1})
            EXPECT_EQ(score[side], worth[side] + queens[side] * worthOf(Tokens::Queen)) << "side " << side;
    }

    int worthOf(int token) const {
        if (!rules.match.isFreeStyle()) return token == Tokens::Queen ? 0 : 10;
        return token == Tokens::Queen ? 50 : Tokens::kindOf(token) == Tokens::White ? 20 : 10;
    }

    std::mt19937 random;
    PreferenceStore store{""};
    ScoreManager scores;
    MatchRules rules;
    std::string description; ///< the current shot, for error messages
};

// After each shot, every token must be in exactly one place, and the scores must fit the tokens.
TEST(RandomMatches, StayConsistentAndEnd) {
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
        for (bool isOnlineOfFour : {false, true}) {
            for (unsigned seed = 0; seed < 500; ++seed) {
                SCOPED_TRACE(testing::Message()
                             << nameOf(variant) << (isOnlineOfFour ? " of four online" : "") << ", seed "
                             << seed);
                RandomMatch match({.GameMode = variant,
                                   .fourSeats = isOnlineOfFour,
                                   .IsOnlineMode = isOnlineOfFour,
                                   .localSeat = isOnlineOfFour ? 0 : -1},
                                  seed);
                int shots = match.play();
                ASSERT_FALSE(HasFailure());
                ASSERT_GT(shots, 0) << "never ends";
            }
        }
}

} // namespace
