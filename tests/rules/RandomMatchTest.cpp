#include "rules/MatchRules.h"

#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <set>

namespace {

using Tokens::Black, Tokens::White, Tokens::Red, Tokens::Queen;

/// Plays random shots, in which any pieces may fall. Checks after each shot that tokens and scores are
/// consistent.
class RandomMatch {
public:
    RandomMatch(const MatchState& setup, unsigned seed)
        : random(seed), scores(store, setup.GameMode), rules(setup, scores) {}

    /// Returns the number of shots until the match was over; 0 if it never ended.
    int play() {
        rules.shotOver();
        for (int shot = 1; shot < 2000; ++shot) {
            playShot();
            if (testing::Test::HasFailure()) {
                ADD_FAILURE() << "shot " << shot << ": " << story;
                return shot;
            }
            if (rules.match.isGameOver) return shot;
        }
        return 0;
    }

private:
    int roll(int sides) { return int(random() % unsigned(sides)); }

    void playShot() {
        auto& match = rules.match;
        int shooter = match.currentPlayerTurn;
        story = "seat " + std::to_string(shooter) + " takes";
        std::vector<int> left;
        for (int token = 0; token < Tokens::Count; ++token)
            if (match.board.test(size_t(token))) left.push_back(token);
        std::shuffle(left.begin(), left.end(), random);
        left.resize(std::min(left.size(), size_t(std::max(0, roll(6) - 2))));
        bool striker = roll(6) == 0;
        if (striker) rules.strikerPocketed();
        for (int token : left) {
            rules.tokenPocketed(token, roll(4));
            story += " " + std::to_string(token);
        }
        if (striker) story += " and the striker";

        auto before = match.board;
        auto decisions = rules.shotOver();
        for (auto& decision : decisions)
            if (auto* back = std::get_if<Decide::ReturnToken>(&decision)) {
                EXPECT_FALSE(before.test(size_t(back->token))) << back->token << " is on the board";
                before.set(size_t(back->token));
            }
        EXPECT_EQ(before, match.board);

        ASSERT_FALSE(decisions.empty());
        auto turns = std::count_if(decisions.begin(), decisions.end(), [](auto& decision) {
            return std::holds_alternative<Decide::SameShooter>(decision) ||
                   std::holds_alternative<Decide::NextShooter>(decision) ||
                   std::holds_alternative<Decide::EndMatch>(decision);
        });
        EXPECT_EQ(turns, 1);
        EXPECT_EQ(std::holds_alternative<Decide::EndMatch>(decisions.back()), match.isGameOver);
        checkTokens();
    }

    void checkTokens() {
        auto& match = rules.match;
        std::multiset<int> places;
        for (int token = 0; token < Tokens::Count; ++token)
            if (match.board.test(size_t(token))) places.insert(token);
        places.insert(match.p1PottedList.begin(), match.p1PottedList.end());
        places.insert(match.p2PottedList.begin(), match.p2PottedList.end());
        for (int token = 0; token < Queen; ++token) EXPECT_EQ(places.count(token), 1u) << "token " << token;

        // Each side's score must be the value of its tokens.
        int score[2] = {}, worth[2] = {}, queens[2] = {};
        for (int seat = 0; seat < 4; ++seat) {
            queens[!match.isBlackSeat(seat)] += scores.getPlayerCoinCountForColor(seat, Red);
            score[!match.isBlackSeat(seat)] += scores.getPlayerScore(seat);
        }
        bool hasQueen = match.GameMode != GameModeEnum::DISCPOOL || match.IsOnlineMode;
        EXPECT_EQ(queens[0] + queens[1] + match.board.test(Queen) + match.queenObjectRef, hasQueen);

        for (int token : match.p1PottedList) worth[0] += worthOf(token);
        for (int token : match.p2PottedList) worth[1] += worthOf(token);
        for (int side : {0, 1})
            EXPECT_EQ(score[side], worth[side] + queens[side] * worthOf(Queen)) << "side " << side;
    }

    int worthOf(int token) const {
        if (!rules.match.isFreeStyle()) return token == Queen ? 0 : 10;
        return token == Queen ? 50 : Tokens::kindOf(token) == White ? 20 : 10;
    }

    std::mt19937 random;
    PreferenceStore store{""};
    ScoreManager scores;
    MatchRules rules;
    std::string story;
};

TEST(RandomMatches, StayConsistentAndEnd) {
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
        for (bool online : {false, true}) {
            for (unsigned seed = 0; seed < 500; ++seed) {
                SCOPED_TRACE(testing::Message()
                             << nameOf(variant) << (online ? " of four online" : "") << ", seed " << seed);
                RandomMatch match({.GameMode = variant,
                                   .fourSeats = online,
                                   .IsOnlineMode = online,
                                   .localSeat = online ? 0 : -1},
                                  seed);
                int shots = match.play();
                ASSERT_FALSE(HasFailure());
                ASSERT_GT(shots, 0) << "never ends";
            }
        }
}

} // namespace
