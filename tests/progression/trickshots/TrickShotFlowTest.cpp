#include "progression/trickshots/TrickShotFlow.h"

#include <gtest/gtest.h>

namespace {

using Step = TrickShotFlow::Step;

TEST(TrickShotFlowTest, AnswerAndRestComeInAnyOrderAndEachCountsOnce) {
    const TrickVerdict hit{TrickVerdict::Hit, 2, "c", 500}, missed{TrickVerdict::Missed};
    for (bool answerIsFirst : {true, false}) {
        TrickShotFlow flow;
        EXPECT_FALSE(flow.play() || flow.shoot()) << "the board isn't there";
        EXPECT_TRUE(flow.arrived(false));
        EXPECT_FALSE(flow.shoot()) << "it wasn't begun";
        EXPECT_TRUE(flow.play());
        EXPECT_FALSE(flow.play() || flow.hear(missed)) << "a second tap, and the answer to another shot";
        EXPECT_TRUE(flow.shoot());
        EXPECT_FALSE(flow.shoot());
        EXPECT_EQ(answerIsFirst && flow.hear(hit), answerIsFirst);
        EXPECT_TRUE(flow.rested());
        EXPECT_EQ(flow.step(), answerIsFirst ? Step::Tell : Step::Judge);
        EXPECT_EQ(!answerIsFirst && flow.hear(hit), !answerIsFirst);
        EXPECT_FALSE(flow.hear(missed));
        EXPECT_FALSE(flow.collect()) << "nobody has told him";
        EXPECT_TRUE(flow.told());
        EXPECT_TRUE(flow.collect());
        EXPECT_FALSE(flow.collect() || flow.next()) << "he still sees what he has taken";
        EXPECT_TRUE(flow.goOn());
        EXPECT_TRUE(flow.next());
        EXPECT_TRUE(flow.arrived(true));
        EXPECT_EQ(flow.step(), Step::Aim) << "he plays on";
    }
}

TEST(TrickShotFlowTest, OnlyAHitHasAPrize) {
    for (auto how : {TrickVerdict::Missed, TrickVerdict::Refused, TrickVerdict::Later}) {
        TrickShotFlow flow;
        flow.arrived(true);
        flow.shoot();
        flow.hear({how});
        flow.rested();
        EXPECT_TRUE(flow.told());
        EXPECT_EQ(flow.step(), Step::Over);
    }
}

} // namespace
