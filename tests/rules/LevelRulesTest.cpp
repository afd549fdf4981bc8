#include "rules/LevelRules.h"
#include "rules/TutorialRules.h"

#include "records/UserStats_Node.h"

#include <gtest/gtest.h>

#include <string>

namespace {

/// A level with two black tokens (0 and 1), a white one (9) and the queen (18), and with a limited number of
/// shots.
class Level {
public:
    explicit Level(int shots = 10)
        : rules(Tokens::Board((1u << 0) | (1u << 1) | (1u << 9) | (1u << 18)), shots) {
        rules.shotOver();
    }

    /// Plays a shot in which these pieces fall, and returns the result as text. "b", "c" and "w" are the
    /// tokens, "Q" is the queen, "S" the striker.
    std::string shoot(std::string_view falls) {
        for (char what : falls)
            if (what == 'S')
                rules.strikerPocketed();
            else
                rules.tokenPocketed(what == 'b' ? 0 : what == 'c' ? 1 : what == 'w' ? 9 : 18, 0);
        said.clear();
        for (auto& decision : rules.shotOver()) std::visit([this](auto& what) { tell(what); }, decision);
        return said + (said.empty() ? "" : ", ") + std::to_string(rules.total_Shots_left) + " left";
    }

    LevelRules rules;
    double progress = 0;

private:
    void add(const std::string& what) { said += (said.empty() ? "" : ", ") + what; }
    template <class T> void tell(const T&) {}
    void tell(const Decide::ReturnToken& d) { add(std::to_string(d.token) + " back"); }
    void tell(const Decide::EndLevel& d) { add(d.isWon ? "won" : "lost"); }
    void tell(const Decide::FillProgress& d) { progress = d.value; }
    void tell(const Decide::ShowCallout& d) {
        add((d.callout == Callout::Foul     ? "foul"
             : d.callout == Callout::Combo  ? "combo "
             : d.callout == Callout::Streak ? "streak "
                                            : "?") +
            (d.count ? std::to_string(d.count) : ""));
    }

    std::string said;
};

TEST(LevelRules, Shots) {
    struct {
        const char* what;
        std::vector<std::pair<const char*, const char*>> shots;
    } cases[] = {
        {"a miss costs one shot, a token none", {{"", "8 left"}, {"b", "8 left"}}},
        {"a striker costs two and all that fell", {{"bwS", "0 back, 9 back, foul, 7 left"}}},
        {"shots in a row",
         {{"b", "9 left"}, {"c", "streak 2, 9 left"}, {"", "8 left"}, {"w", "9 back, 7 left"}}},
        {"several at once", {{"bw", "combo 2, streak 2, 9 left"}}},
        {"the queen waits for her cover", {{"Q", "9 left"}, {"b", "streak 2, 9 left"}}},
        {"and returns without", {{"Q", "9 left"}, {"", "18 back, 8 left"}}},
        {"a striker covers nothing", {{"Q", "9 left"}, {"bS", "0 back, 18 back, foul, 7 left"}}},
        {"the queen may not be the last", {{"bc", "combo 2, streak 2, 9 left"}, {"w", "9 back, 8 left"}}},
        {"cleared", {{"bc", "combo 2, streak 2, 9 left"}, {"wQ", "streak 4, won, 9 left"}, {"", "9 left"}}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        Level level;
        for (auto& [falls, then] : c.shots) EXPECT_EQ(level.shoot(falls), then);
    }
}

TEST(LevelRules, RunsOutOfShots) {
    Level level(4);
    EXPECT_EQ(level.rules.total_Shots_left, 3);
    level.shoot("");
    level.shoot("");
    EXPECT_EQ(level.shoot(""), "lost, 0 left");

    Level foul(2);
    EXPECT_EQ(foul.shoot("bS"), "0 back, lost, 0 left");

    // 0 shots means the default, which is 4. Starting a level uses up one shot, unless it has only one.
    EXPECT_EQ(Level(0).rules.total_Shots_left, 3);
    EXPECT_EQ(Level(0).rules.total_shots_decided_level, 0);
    EXPECT_EQ(Level(1).rules.total_Shots_left, 1);
}

TEST(LevelRules, ProgressFollowsTokensGoneForGood) {
    Level level;
    level.shoot("Q");
    EXPECT_EQ(level.progress, 0);
    level.shoot("b");
    EXPECT_DOUBLE_EQ(level.progress, 0.35 * 2 / 4);
    level.shoot("cS");
    EXPECT_DOUBLE_EQ(level.progress, 0.35 * 2 / 4);
}

TEST(LevelRules, TheGloveCoversTheQueen) {
    Level level;
    level.rules.GloveTakeToken = true;
    level.shoot("Q");
    EXPECT_EQ(level.shoot(""), "8 left");

    Level later;
    later.rules.GloveTakeToken = true;
    later.shoot("b");
    later.shoot("Q");
    EXPECT_EQ(later.shoot(""), "18 back, 8 left") << "only when she falls in the next shot";
}

TEST(LevelRules, StarsOfALevel) {
    UserStats_Node stats;
    stats.challengeStats.starList = {3, 1};
    EXPECT_EQ(getStarsAtLevel(&stats, 1), 1);
    EXPECT_EQ(getStarsAtLevel(&stats, 2), 0);
    EXPECT_EQ(getStarsAtLevel(&stats, -1), 0);
    EXPECT_EQ(getStarsAtLevel(nullptr, 0), 0);
}

TEST(TutorialRules, TriesUntilTheTokenIsIn) {
    TutorialRules rules;
    rules.strikerPocketed();
    auto decisions = rules.shotOver();
    ASSERT_EQ(decisions.size(), 2u);
    EXPECT_EQ(std::get<Decide::ReturnToken>(decisions[0]).token, 8);
    EXPECT_TRUE(std::holds_alternative<Decide::TryAgain>(decisions[1]));
    EXPECT_TRUE(rules.tokenPocketed(8, 0).empty());
    decisions = rules.shotOver();
    ASSERT_EQ(decisions.size(), 1u);
    EXPECT_TRUE(std::holds_alternative<Decide::FinishTutorial>(decisions[0]));
}

} // namespace
