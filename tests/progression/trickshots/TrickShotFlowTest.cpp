#include "progression/trickshots/TrickShotFlow.h"

#include <gtest/gtest.h>

namespace {

using Step = TrickShotFlow::Step;

TEST(TrickShotFlowTest, AnswerAndEndOfTheShotMayComeInAnyOrder) {
    const TrickVerdict hit{TrickVerdict::Hit, 2, "c", 500}, missed{TrickVerdict::Missed};
    for (bool answerIsFirst : {true, false}) {
        TrickShotFlow flow;
        EXPECT_FALSE(flow.acceptOffer() || flow.shoot()) << "the board isn't loaded yet";
        EXPECT_TRUE(flow.boardReady(false));
        EXPECT_FALSE(flow.shoot()) << "the shot wasn't started";
        EXPECT_TRUE(flow.acceptOffer());
        EXPECT_FALSE(flow.acceptOffer() || flow.receiveVerdict(missed))
            << "a second tap, and the answer to another shot";
        EXPECT_TRUE(flow.shoot());
        EXPECT_FALSE(flow.shoot());
        EXPECT_EQ(answerIsFirst && flow.receiveVerdict(hit), answerIsFirst);
        EXPECT_TRUE(flow.tokensStopped());
        EXPECT_EQ(flow.step(), answerIsFirst ? Step::Tell : Step::Judge);
        EXPECT_EQ(!answerIsFirst && flow.receiveVerdict(hit), !answerIsFirst);
        EXPECT_FALSE(flow.receiveVerdict(missed));
        EXPECT_FALSE(flow.collect()) << "the result wasn't shown yet";
        EXPECT_TRUE(flow.resultAnnounced());
        EXPECT_TRUE(flow.collect());
        EXPECT_FALSE(flow.collect() || flow.beginNext()) << "the collected prize is still visible";
        EXPECT_TRUE(flow.continueToNext());
        EXPECT_TRUE(flow.beginNext());
        EXPECT_TRUE(flow.boardReady(true));
        EXPECT_EQ(flow.step(), Step::Aim) << "the next shot starts without an offer";
    }
}

TEST(TrickShotFlowTest, OnlyAHitHasAPrize) {
    for (auto how : {TrickVerdict::Missed, TrickVerdict::Refused, TrickVerdict::Later}) {
        TrickShotFlow flow;
        flow.boardReady(true);
        flow.shoot();
        flow.receiveVerdict({how});
        flow.tokensStopped();
        EXPECT_TRUE(flow.resultAnnounced());
        EXPECT_EQ(flow.step(), Step::Over);
    }
}

} // namespace
