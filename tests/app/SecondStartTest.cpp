#include "app/SecondStart.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <QWindow>

#include <gtest/gtest.h>

#include <future>
#include <optional>

namespace {

// If the game is started again while it is running, the new process passes its invitation link to the running
// one and ends. `passLink` returns false if no running game answers.
TEST(SecondStartTest, PassesItsLinkToTheRunningGame) {
    QTemporaryDir folder;
    QWindow window;
    std::string openedLink;
    auto startAgain = [&](const char* link, int timeoutMs = 10'000) {
        return SecondStarts::passLink(folder.path(), link, QDeadlineTimer(timeoutMs));
    };
    {
        SecondStarts runningGame(folder.path());
        // The second process must wait until the first one can accept the link.
        auto isPassed = std::async(std::launch::async, [&] { return startAgain("https://a.link"); });
        runningGame.handleStarts(window, [&](auto& link) { openedLink = link; });
        while (isPassed.wait_for(std::chrono::milliseconds(5)) != std::future_status::ready)
            QCoreApplication::processEvents();
        EXPECT_TRUE(isPassed.get());
    }
    EXPECT_EQ(openedLink, "https://a.link");
    EXPECT_FALSE(startAgain("")) << "no game is running";

    // This game doesn't call `handleStarts`, so it never answers.
    std::optional<SecondStarts> hangingGame(folder.path());
    EXPECT_FALSE(startAgain("", 50));
    auto isPassed = std::async(std::launch::async, [&] { return startAgain(""); });
    isPassed.wait_for(std::chrono::milliseconds(50));
    hangingGame.reset();
    EXPECT_FALSE(isPassed.get()) << "the first game has ended, so the second must start";
}

} // namespace
