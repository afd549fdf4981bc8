#include "shell/waiting/Ask.h"

#include "shell/waiting/ProgressBar.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct AskTest : testing::Test {
    App game{{}};
    App::Enter in{game};
    ProgressBar& overlay = game.make<ProgressBar>();
    Object& asker = game.make<Object>();
    std::vector<int> heard;

    Reply<int> question(WaitOptions options, std::function<void()> giveUp = {}) {
        return ask<int>(
            &asker, options, [this](int answer) { heard.push_back(answer); }, giveUp);
    }
    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.1) game.tick(0.1, 0);
    }
};

TEST_F(AskTest, GivesExactlyOneAnswer) {
    auto inTime = question({2}), late = question({2}),
         toldApart = question({2}, [&] { heard.push_back(-1); });
    inTime(5);
    inTime(6);
    EXPECT_THAT(heard, IsEmpty()) << "a reply never arrives inside the call";
    wait(1.9);
    EXPECT_THAT(heard, ElementsAre(5));
    wait(0.2);
    late(7);
    toldApart(8);
    wait(5);
    EXPECT_THAT(heard, ElementsAre(5, 0, -1));
}

TEST_F(AskTest, TheOverlayStaysUntilTheLastWaitIsOver) {
    auto first = question({.seconds = 9, .overlay = true});
    question({.seconds = 3, .overlay = true});
    question({.seconds = 9});
    first(1);
    overlay.Hide(); // another caller no longer needs the overlay
    wait(2.9);
    EXPECT_TRUE(overlay.IsActive());
    wait(0.2);
    EXPECT_FALSE(overlay.IsActive());
}

TEST_F(AskTest, EndsWithTheObjectThatHasAsked) {
    auto reply = question({.seconds = 3, .overlay = true});
    question({.seconds = 3, .overlay = true});
    reply(1);
    asker.destroy();
    wait(0.1);
    EXPECT_FALSE(overlay.IsActive());
    wait(5);
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(AskTest, OverlayClosesEvenIfTheGameIsPaused) {
    question({.seconds = 1, .overlay = true});
    question({1}, [&] { heard.push_back(-1); });
    asker.setActive(false);
    game.pauseTime(&asker);
    wait(5);
    EXPECT_FALSE(overlay.IsActive());
    EXPECT_THAT(heard, ElementsAre(0));
    game.resumeTime(&asker);
    wait(1.1);
    EXPECT_THAT(heard, ElementsAre(0, -1));
}

} // namespace
