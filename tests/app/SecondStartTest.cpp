#include "app/SecondStart.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <QWindow>

#include <gtest/gtest.h>

#include <future>
#include <optional>

namespace {

TEST(SecondStartTest, LeavesItsLinkToTheFirstOneWhileThatRuns) {
    QTemporaryDir folder;
    QWindow window;
    std::string followed;
    {
        SecondStarts starts(folder.path());
        // Both come from one double click.
        auto second = std::async(std::launch::async,
                                 [&] { return SecondStarts::handOver(folder.path(), "https://a.link"); });
        starts.lead(window, [&](auto& link) { followed = link; });
        while (second.wait_for(std::chrono::milliseconds(5)) != std::future_status::ready)
            QCoreApplication::processEvents();
        EXPECT_TRUE(second.get());
    }
    EXPECT_EQ(followed, "https://a.link");
    EXPECT_FALSE(SecondStarts::handOver(folder.path(), ""));

    std::optional<SecondStarts> ending(folder.path());
    auto early = std::async(std::launch::async, [&] { return SecondStarts::handOver(folder.path(), ""); });
    early.wait_for(std::chrono::milliseconds(50));
    ending.reset();
    EXPECT_FALSE(early.get()) << "it has to start by itself";
}

} // namespace
