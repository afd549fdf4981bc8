#include "app/SecondStart.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <QWindow>

#include <gtest/gtest.h>

#include <future>
#include <optional>

namespace {

TEST(SecondStartTest, PassesItsLinkToTheRunningGame) {
    QTemporaryDir folder;
    QWindow window;
    std::string followed;
    auto handOver = [&](const char* link, int patience = 10'000) {
        return SecondStarts::passLink(folder.path(), link, QDeadlineTimer(patience));
    };
    {
        SecondStarts starts(folder.path());
        // The second process must wait until the first one can accept the link.
        auto second = std::async(std::launch::async, [&] { return handOver("https://a.link"); });
        starts.handleStarts(window, [&](auto& link) { followed = link; });
        while (second.wait_for(std::chrono::milliseconds(5)) != std::future_status::ready)
            QCoreApplication::processEvents();
        EXPECT_TRUE(second.get());
    }
    EXPECT_EQ(followed, "https://a.link");
    EXPECT_FALSE(handOver(""));

    std::optional<SecondStarts> ending(folder.path());
    EXPECT_FALSE(handOver("", 50)) << "the first game hangs";
    auto early = std::async(std::launch::async, [&] { return handOver(""); });
    early.wait_for(std::chrono::milliseconds(50));
    ending.reset();
    EXPECT_FALSE(early.get()) << "the first game has ended, so the second must start";
}

} // namespace
