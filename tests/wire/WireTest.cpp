#include "drive/BadConnection.h"
#include "platform/Crypto.h"
#include "wire/Channel.h"
#include "wire/Path.h"

#include <gmock/gmock.h>

namespace {

constexpr size_t MegaByte = 1 << 20;

// Ids come from players' devices. An invalid id must not lead to the record of another player.
TEST(Path, InvalidIdMakesThePathInvalid) {
    Path users{"default", "E"};
    EXPECT_EQ((users / "Zoë~1").text(), "default/E/Zoë~1");
    for (std::string id : {"", "..", "a/b", "a.b", "#", "$me", "[0]", "a\nb"}) {
        EXPECT_FALSE((users / id).isValid()) << id;
        EXPECT_FALSE((users / id / "n").isValid()) << id;
    }
    for (auto* text : {"", "/a", "a/", "a//b", "default/Y/me/../you/m"})
        EXPECT_FALSE(Path::parse(text).isValid()) << text;
    EXPECT_EQ(Path::parse("default/E/me/n").first(3), users / "me");
}

TEST(Channel, DeliversMessagesOnceInOrderOverABadConnection) {
    BadConnection::Faults faults{.delayRate = 0.7, .duplicateRate = 0.3};
    auto [ours, theirs] = connectionPair();
    Channel sender(std::move(ours), /*largestMessage=*/0),
        receiver(std::make_unique<BadConnection>(std::move(theirs), faults), /*largestMessage=*/MegaByte);
    std::vector<std::string> sent, received;
    for (size_t size : {0ul, 1ul, Channel::PieceSize, Channel::PieceSize + 1, 3 * Channel::PieceSize, 7ul})
        for (char letter : {'a', 'b'}) sender.send(sent.emplace_back(size, letter));

    for (int tries = 0; tries < 1000; ++tries) // a delayed frame arrives in a later try
        if (auto message = receiver.receive()) received.push_back(*message);
    EXPECT_TRUE(received == sent);
    EXPECT_FALSE(receiver.fault());
}

TEST(Channel, SmallMessageOvertakesALargeOne) {
    auto [ours, theirs] = connectionPair();
    Channel sender(std::move(ours), /*largestMessage=*/0), receiver(std::move(theirs), 2 * MegaByte);
    sender.sendGradually(std::string(MegaByte, 'x'));
    sender.sendPieces(); // only the first pieces of the large message
    sender.sendGradually("small message");
    EXPECT_EQ(receiver.receive(), "small message");

    std::optional<std::string> largeMessage;
    for (int tries = 0; tries < 100 && !(largeMessage = receiver.receive()); ++tries) sender.sendPieces();
    EXPECT_EQ(largeMessage.value_or("").size(), MegaByte);
    EXPECT_EQ(sender.backlog(), 0u);
}

// The expected values are examples from the standards for SHA-256 and Base64.
TEST(Crypto, ResultsAreThoseOfTheStandards) {
    EXPECT_EQ(sha256Text("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    for (auto [bytes, text] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}}) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
    }
    EXPECT_FALSE(fromBase64("Z!==")) << "no Base64 text";
}

} // namespace
