/*
 * Checks what happens to delayed messages when either end of a connection closes. Messages pass
 * through a wrapper that holds them back for 2 seconds of the app's time, so they move on only
 * with `tick` or when an end is destroyed.
 */
#include "drive/BadConnection.h"

#include <gtest/gtest.h>

namespace {

/// A slow connection of an app. `theirs` is the other end.
struct SlowConnection : testing::Test {
    App device{{}};
    BadConnection::Faults network{.latency = 2};
    std::array<std::unique_ptr<Connection>, 2> ends = connectionPair();
    std::unique_ptr<Connection>& theirs = ends[1];
    std::unique_ptr<Connection> ours = std::make_unique<BadConnection>(std::move(ends[0]), network);
    App::Enter in{device};
};

TEST_F(SlowConnection, LastMessageArrivesUnlessTheConnectionIsCut) {
    ours->send("goodbye");
    EXPECT_EQ(theirs->receive(), std::nullopt) << "it is on its way";
    ours.reset();
    EXPECT_EQ(theirs->receive(), "goodbye");

    // `theirs` refers to an element of `ends`, so it now means the new other end.
    ends = connectionPair();
    ours = std::make_unique<BadConnection>(std::move(ends[0]), network);
    ours->send("goodbye");
    // The wrapper must notice this change although it was made after its construction.
    ++network.cuts;
    ours.reset();
    EXPECT_EQ(theirs->receive(), std::nullopt);
}

TEST_F(SlowConnection, LastMessageOfTheOtherSideArrivesBeforeTheEnd) {
    theirs->send("goodbye");
    theirs.reset();
    // Checks at 0 and 1 seconds. The connection must count as open until the delayed message has
    // been received.
    for (int second = 0; second < 2; ++second) {
        EXPECT_EQ(ours->receive(), std::nullopt);
        EXPECT_TRUE(ours->isOpen());
        device.tick(1, 0);
    }
    EXPECT_EQ(ours->receive(), "goodbye");
    EXPECT_FALSE(ours->isOpen());
}

} // namespace
