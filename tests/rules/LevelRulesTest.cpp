#include "rules/LevelRules.h"
#include "rules/TutorialRules.h"

#include "records/UserStats_Node.h"
#include "rules/Pieces.h"

#include <gtest/gtest.h>

#include <string>

namespace LevelRulesTests {

using Pieces::Piece, Pieces::pieceOf;
using enum Pieces::Piece;

/// A level with two black tokens, a white one and the queen.
class Level {
public:
    static constexpr int TokenCount = 4;

    /// The start of the level uses up one of the shots.
    explicit Level(int shots = 10)
        : rules(Tokens::Board((1u << 0) | (1u << 1) | (1u << 9) | (1u << Tokens::Queen)), shots) {
        rules.shotOver(); // starts the level
    }

    /// Plays a shot in which these pieces fall. Returns what the rules decide, and how many shots are left,
    /// for example "white back, foul, 7 left": "white back" returns the white token to the board.
    std::string shoot(const std::vector<Piece>& falls) {
        for (Piece piece : falls)
            if (piece == Striker)
                rules.strikerPocketed();
            else
                rules.tokenPocketed(tokenOnBoard(rules.board, piece, Tokens::AnyKind), /*pocket=*/0);
        board = rules.board;
        decided.clear();
        for (auto& decision : rules.shotOver()) std::visit([this](auto& what) { note(what); }, decision);
        return decided + std::to_string(rules.total_Shots_left) + " left";
    }

    LevelRules rules;
    double progress = 0;

private:
    template <class T> void note(const T&) {}
    void note(const Decide::ReturnToken& d) {
        EXPECT_FALSE(board.test(size_t(d.token))) << "token " << d.token << " hasn't fallen";
        decided += nameOf(pieceOf(d.token, Tokens::AnyKind)) + std::string(" back, ");
    }
    void note(const Decide::EndLevel& d) { decided += d.isWon ? "won, " : "lost, "; }
    void note(const Decide::FillProgress& d) { progress = d.value; }
    void note(const Decide::ShowCallout& d) {
        decided += d.callout == Callout::Foul     ? "foul"
                   : d.callout == Callout::Combo  ? "combo "
                   : d.callout == Callout::Streak ? "streak "
                                                  : "unexpected callout";
        decided += (d.count ? std::to_string(d.count) : "") + ", ";
    }

    Tokens::Board board; ///< after the shot, before the rules return tokens
    std::string decided;
};

TEST(LevelRules, Shots) {
    struct Shot {
        std::vector<Piece> falls;
        const char* decided; ///< what the rules decide, and the number of shots left
    };
    // The level has two black tokens, a white one and the queen. It begins with 9 shots left.
    struct {
        const char* what;
        std::vector<Shot> shots;
    } cases[] = {
        {"a miss costs one shot, a token none", {{{}, "8 left"}, {{Black}, "8 left"}}},
        {"a pocketed striker costs two shots, and all tokens of its shot go back",
         {{{Black, White, Striker}, "black back, white back, foul, 7 left"}}},
        {"a streak counts the tokens of shots in a row, until a miss",
         {{{Black}, "9 left"},
          {{Black}, "streak 2, 9 left"},
          {{}, "8 left"},
          {{White}, "white back, 7 left"}}}, // the queen must not be the last one
        {"several tokens in one shot are a combo, and all count for the streak",
         {{{Black, White}, "combo 2, streak 2, 9 left"}}},
        {"any token of the next shot covers the queen", {{{Queen}, "9 left"}, {{Black}, "streak 2, 9 left"}}},
        {"the queen goes back without a cover", {{{Queen}, "9 left"}, {{}, "queen back, 8 left"}}},
        {"a shot with the striker covers nothing",
         {{{Queen}, "9 left"}, {{Black, Striker}, "black back, queen back, foul, 7 left"}}},
        {"the queen must not be the last one on the board, so the last token goes back",
         {{{Black, Black}, "combo 2, streak 2, 9 left"}, {{White}, "white back, 8 left"}}},
        {"the level is won when all tokens are pocketed, and then no shot counts",
         {{{Black, Black}, "combo 2, streak 2, 9 left"},
          {{White, Queen}, "streak 4, won, 9 left"}, // with the queen, a combo has no callout
          {{}, "9 left"}}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        Level level;
        for (auto& shot : c.shots)
            EXPECT_EQ(level.shoot(shot.falls), shot.decided)
                << "falls: " << testing::PrintToString(shot.falls);
    }
}

TEST(LevelRules, RunsOutOfShots) {
    Level level(/*shots=*/4);
    EXPECT_EQ(level.rules.total_Shots_left, 3) << "the start of the level uses up one";
    level.shoot({});
    level.shoot({});
    EXPECT_EQ(level.shoot({}), "lost, 0 left") << "each miss costs a shot";

    Level foul(/*shots=*/2);
    EXPECT_EQ(foul.shoot({Black, Striker}), "black back, lost, 0 left")
        << "a pocketed striker costs two shots, but only one was left";

    Level withDefaultShots(/*shots=*/0);
    EXPECT_EQ(withDefaultShots.rules.total_Shots_left, 3) << "the default is 4, and the start uses up one";
    EXPECT_EQ(withDefaultShots.rules.total_shots_decided_level, 0) << "the number in the level's data";
    EXPECT_EQ(Level(/*shots=*/1).rules.total_Shots_left, 1) << "the player always gets one shot";
}

TEST(LevelRules, ProgressFollowsTokensGoneForGood) {
    constexpr double TokensPart = 0.35; // stars fill the rest of the progress bar
    Level level;
    level.shoot({Queen});
    EXPECT_EQ(level.progress, 0) << "the queen isn't covered yet";
    level.shoot({Black});
    EXPECT_DOUBLE_EQ(level.progress, TokensPart * 2 / Level::TokenCount) << "the queen and her cover";
    level.shoot({Black, Striker});
    EXPECT_DOUBLE_EQ(level.progress, TokensPart * 2 / Level::TokenCount) << "the foul has returned the token";
}

// The glove is a booster that removes a token from the board. This token covers a queen who falls in the next
// shot, so she needs no further cover.
TEST(LevelRules, TheGloveCoversTheQueen) {
    Level level;
    level.rules.GloveTakeToken = true; // the player has just used the glove
    level.shoot({Queen});
    EXPECT_EQ(level.shoot({}), "8 left") << "the queen doesn't go back";

    Level later;
    later.rules.GloveTakeToken = true;
    later.shoot({Black});
    later.shoot({Queen});
    EXPECT_EQ(later.shoot({}), "queen back, 8 left") << "the glove covers only a queen who falls next";
}

TEST(LevelRules, StarsOfALevel) {
    UserStats_Node stats;
    stats.challengeStats.starList = {3, 1}; // levels 0 and 1
    EXPECT_EQ(getStarsAtLevel(&stats, 1), 1);
    EXPECT_EQ(getStarsAtLevel(&stats, 2), 0) << "not won yet";
    EXPECT_EQ(getStarsAtLevel(&stats, -1), 0) << "there is no such level";
    EXPECT_EQ(getStarsAtLevel(nullptr, 0), 0);
}

// The tutorial has one token. After a miss, the token returns to its start position, and the player tries
// again.
TEST(TutorialRules, TriesUntilTheTokenIsIn) {
    TutorialRules rules;
    rules.strikerPocketed(); // but not the token
    auto decisions = rules.shotOver();
    ASSERT_EQ(decisions.size(), 2u);
    EXPECT_EQ(std::get<Decide::ReturnToken>(decisions[0]).token, TutorialRules::Token);
    EXPECT_TRUE(std::holds_alternative<Decide::TryAgain>(decisions[1]));

    EXPECT_TRUE(rules.tokenPocketed(TutorialRules::Token, /*pocket=*/0).empty());
    decisions = rules.shotOver();
    ASSERT_EQ(decisions.size(), 1u);
    EXPECT_TRUE(std::holds_alternative<Decide::FinishTutorial>(decisions[0]));
}

} // namespace LevelRulesTests
