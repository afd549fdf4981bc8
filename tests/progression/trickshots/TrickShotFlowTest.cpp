#include "progression/trickshots/TrickShotFlow.h"

#include <gtest/gtest.h>

namespace {

using Step = TrickShotFlow::Step;

/// Each function returns whether the step is possible now. The server's answer says whether the shot has hit.
TEST(TrickShotFlowTest, AnswerAndEndOfTheShotMayComeInAnyOrder) {
    const TrickVerdict hit{.outcome = TrickVerdict::Hit, .circle = 2, .type = "c" /*coins*/, .amount = 500},
        missed{.outcome = TrickVerdict::Missed};
    for (bool answerIsFirst : {true, false}) {
        TrickShotFlow flow;
        EXPECT_FALSE(flow.acceptOffer() || flow.shoot()) << "the board isn't loaded yet";
        EXPECT_TRUE(flow.boardReady(/*skipsOffer=*/false));
        EXPECT_FALSE(flow.shoot()) << "the shot wasn't started";
        EXPECT_TRUE(flow.acceptOffer());
        EXPECT_FALSE(flow.acceptOffer()) << "a second tap";
        EXPECT_FALSE(flow.receiveVerdict(missed)) << "the answer to another shot";

        EXPECT_TRUE(flow.shoot());
        EXPECT_FALSE(flow.shoot());
        if (answerIsFirst) {
            EXPECT_TRUE(flow.receiveVerdict(hit));
        }
        EXPECT_TRUE(flow.tokensStopped());
        EXPECT_EQ(flow.step(), answerIsFirst ? Step::Tell : Step::Judge) << "`Judge` waits for the answer";
        if (!answerIsFirst) {
            EXPECT_TRUE(flow.receiveVerdict(hit));
        }
        EXPECT_FALSE(flow.receiveVerdict(missed)) << "only the first answer counts";

        EXPECT_FALSE(flow.collect()) << "the result wasn't shown yet";
        EXPECT_TRUE(flow.resultAnnounced());
        EXPECT_TRUE(flow.collect());
        EXPECT_FALSE(flow.collect()) << "a second tap";
        EXPECT_FALSE(flow.beginNext()) << "the collected prize is still visible";
        EXPECT_TRUE(flow.continueToNext());
        EXPECT_TRUE(flow.beginNext());
        EXPECT_TRUE(flow.boardReady(/*skipsOffer=*/true));
        EXPECT_EQ(flow.step(), Step::Aim) << "the next shot starts without an offer";
    }
}

TEST(TrickShotFlowTest, OnlyAHitHasAPrize) {
    for (auto outcome : {TrickVerdict::Missed, TrickVerdict::Refused, TrickVerdict::Later}) {
        TrickShotFlow flow;
        flow.boardReady(/*skipsOffer=*/true);
        flow.shoot();
        flow.receiveVerdict({outcome});
        flow.tokensStopped();
        EXPECT_TRUE(flow.resultAnnounced());
        EXPECT_EQ(flow.step(), Step::Over) << "after a hit, this would be `Prize`";
    }
}

} // namespace
