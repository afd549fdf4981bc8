#include "duel/BadConnection.h"
#include "platform/Crypto.h"
#include "wire/Channel.h"
#include "wire/Path.h"

#include <gmock/gmock.h>

namespace {

TEST(Path, InvalidIdMakesThePathInvalid) {
    Path users{"default", "E"};
    EXPECT_EQ((users / "Zoë~1").text(), "default/E/Zoë~1");
    for (std::string id : {"", "..", "a/b", "a.b", "#", "$me", "[0]", "a\nb"}) {
        EXPECT_FALSE((users / id).isValid()) << id;
        EXPECT_FALSE((users / id / "n").isValid()) << id;
    }
    for (auto* text : {"", "/a", "a/", "a//b", "default/Y/me/../you/m"})
        EXPECT_FALSE(Path::parse(text).isValid()) << text;
    EXPECT_EQ(Path::parse("default/E/u/n").first(3), users / "u");
}

TEST(Channel, DeliversMessagesOnceInOrderOverABadConnection) {
    BadConnection::Faults weather{.delayRate = 0.7, .duplicateRate = 0.3};
    auto [ours, theirs] = connectionPair();
    Channel sender(std::move(ours), 0),
        receiver(std::make_unique<BadConnection>(std::move(theirs), weather), 1 << 20);
    std::vector<std::string> sent, got;
    for (size_t size : {0ul, 1ul, Channel::PieceSize, Channel::PieceSize + 1, 3 * Channel::PieceSize, 7ul})
        for (char c = 'a'; c < 'c'; ++c) sender.send(sent.emplace_back(size, c));
    for (int looks = 0; looks < 1000; ++looks)
        if (auto message = receiver.receive()) got.push_back(*message);
    EXPECT_TRUE(got == sent);
    EXPECT_FALSE(receiver.fault());
}

TEST(Channel, ASmallMessageOvertakesALargeOne) {
    auto [ours, theirs] = connectionPair();
    Channel sender(std::move(ours), 0), receiver(std::move(theirs), 2 << 20);
    sender.sendGradually(std::string(1 << 20, 'x'));
    sender.sendPieces();
    sender.sendGradually("aim");
    EXPECT_EQ(receiver.receive(), "aim");
    std::optional<std::string> large;
    for (int steps = 0; steps < 100 && !(large = receiver.receive()); ++steps) sender.sendPieces();
    EXPECT_EQ(large.value_or("").size(), 1u << 20);
    EXPECT_EQ(sender.backlog(), 0u);
}

TEST(Crypto, AgreesWithTheStandards) {
    EXPECT_EQ(sha256Text("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    for (auto [bytes, text] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}}) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
    }
    EXPECT_FALSE(fromBase64("Z!=="));
}

} // namespace
