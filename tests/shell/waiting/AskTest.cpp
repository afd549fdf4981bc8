#include "shell/waiting/Ask.h"

#include "shell/waiting/ProgressBar.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Fixture with an object that asks for numbers with `ask`. Each question has a time limit in seconds.
struct AskTest : testing::Test {
    /// If no answer comes in time, `answers` contains `GaveUp` if the question has the function `giveUp`, and
    /// otherwise `NoAnswer`.
    static constexpr int NoAnswer = 0, GaveUp = -1;

    App game{{}};
    App::Enter in{game};
    ProgressBar& overlay = game.make<ProgressBar>();
    Object& asker = game.make<Object>();
    std::vector<int> answers;

    /// Starts to wait for an answer. To answer, call the returned `Reply`.
    Reply<int> waitForAnswer(WaitOptions options, std::function<void()> onTimeout = {}) {
        return ask<int>(
            &asker, options, [this](int answer) { answers.push_back(answer); }, onTimeout);
    }
    std::function<void()> giveUp() {
        return [this] { answers.push_back(GaveUp); };
    }
    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.1) game.tick(0.1, 0);
    }
};

// When the time is over, the asker gets an empty answer, `NoAnswer`. If the question has a function for this
// case, such as `giveUp`, that is called instead.
TEST_F(AskTest, GivesExactlyOneAnswer) {
    auto inTime = waitForAnswer({.seconds = 2}), late = waitForAnswer({.seconds = 2}),
         lateWithFunction = waitForAnswer({.seconds = 2}, giveUp());
    inTime(5);
    inTime(6); // has no effect
    EXPECT_THAT(answers, IsEmpty()) << "a reply never arrives inside the call";
    wait(1.9);
    EXPECT_THAT(answers, ElementsAre(5));

    wait(0.2);
    late(7);
    lateWithFunction(8);
    wait(5);
    EXPECT_THAT(answers, ElementsAre(5, NoAnswer, GaveUp));
}

TEST_F(AskTest, TheOverlayStaysUntilTheLastWaitIsOver) {
    auto answered = waitForAnswer({.seconds = 9, .overlay = true});
    waitForAnswer({.seconds = 3, .overlay = true});
    waitForAnswer({.seconds = 9});
    answered(1);
    overlay.Hide(); // another caller no longer needs the overlay
    wait(2.9);
    EXPECT_TRUE(overlay.IsActive()) << "the second question has an overlay for three seconds";
    wait(0.2);
    EXPECT_FALSE(overlay.IsActive());
}

TEST_F(AskTest, EndsWithTheObjectThatHasAsked) {
    auto reply = waitForAnswer({.seconds = 3, .overlay = true});
    waitForAnswer({.seconds = 3, .overlay = true});
    reply(1);
    asker.destroy();
    wait(0.1);
    EXPECT_FALSE(overlay.IsActive());
    wait(5);
    EXPECT_THAT(answers, IsEmpty());
}

// With the overlay, the time limit also runs during a pause. Otherwise, a paused game would stay covered.
TEST_F(AskTest, OverlayClosesEvenIfTheGameIsPaused) {
    waitForAnswer({.seconds = 1, .overlay = true});
    waitForAnswer({.seconds = 1}, giveUp());
    asker.setActive(false);
    game.pauseTime(&asker);
    wait(5);
    EXPECT_FALSE(overlay.IsActive());
    EXPECT_THAT(answers, ElementsAre(NoAnswer));

    game.resumeTime(&asker);
    wait(1.1);
    EXPECT_THAT(answers, ElementsAre(NoAnswer, GaveUp));
}

} // namespace
