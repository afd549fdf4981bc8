#include "online/TalkWorld.h"

#include "backend/cloud/Cloud.h"
#include "records/TalkIndex.h"
#include "shared/prefs/SocialPrefs.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Fixture for what the players of a match send each other. Players are numbered from 0, also in a match of
/// two.
struct SideChannelsTest : TalkWorld {
    /// Returns a log of what this player receives from now on, such as "player 1: emoji 5".
    std::vector<std::string>& receivedBy(Game& game) {
        auto& log = logs.emplace_back();
        auto& from = channels(game);
        from.onChat.connect(&from, [&](int index, int seat) {
            log.push_back(playerIn(seat) + (TalkIndex::isMessage(index) ? ": quick message " : ": emoji ") +
                          std::to_string(index));
        });
        from.onPMReceived.connect(&from, [&](auto& message, bool isNew) {
            int sender = message.senderSeat[0] - 'i';
            log.push_back("player " + std::to_string(sender) + (isNew ? ": " : " earlier: ") + message.text);
        });
        from.onGift.connect(&from, [&](int giver, int receiver, auto& gift) {
            log.push_back(playerIn(giver) + ": gift " + gift + " for " + playerIn(receiver));
        });
        from.onReplayCall.connect(&from, [&] { log.push_back("request for a rematch"); });
        return log;
    }
    void sendEmoji(Game& sender, int index) {
        act(sender, [&](auto& channels) { channels.sendChatUpdates(index); });
    }
    void sendText(Game& sender, const std::string& text) {
        act(sender, [&](auto& channels) { channels.sendPrivateMessage(text); });
    }
    void sendGift(Game& sender, const std::string& gift, int receiverSeat) {
        constexpr int64_t Price = 500;
        act(sender, [&](auto& channels) { channels.sendGift(receiverSeat, gift, Price); });
    }
    void act(Game& game, const std::function<void(SideChannels&)>& action) {
        {
            Game::In in(game);
            action(channels(game));
        }
        wait(0.3);
    }

private:
    std::string playerIn(int seat) const {
        bool isMatchOfTwo = games.size() == 2; // only the seats 0 and 2 are taken
        if (isMatchOfTwo && seat % 2 != 0) return "nobody";
        return "player " + std::to_string(isMatchOfTwo ? seat / 2 : seat);
    }
    std::list<std::vector<std::string>> logs;
};

TEST_F(SideChannelsTest, EachMessageIsReceivedOnce) {
    startMatch(2);
    auto &first = receivedBy(player(0)), &second = receivedBy(player(1));
    for (int i = 0; i < 2; ++i) sendEmoji(player(0), 5);
    sendEmoji(player(1), 13);
    for (int i = 0; i < 3; ++i) sendGift(player(1), "c6", 0);
    sendText(player(0), "~1 <b>hi</b>"); // must arrive unchanged

    // Players also receive their own gifts and texts, but not their own emoji and quick messages.
    constexpr auto Gift = "player 1: gift c6 for player 0";
    EXPECT_THAT(first, ElementsAre("player 1: quick message 13", Gift, Gift, Gift, "player 0: ~1 <b>hi</b>"));
    EXPECT_THAT(second, ElementsAre("player 0: emoji 5", "player 0: emoji 5", Gift, Gift, Gift,
                                    "player 0: ~1 <b>hi</b>"));
}

// The app restarts during a match. It must not repeat messages that it has shown, and must not miss newer
// ones.
TEST_F(SideChannelsTest, RestartNeitherRepeatsNorMissesMessages) {
    startMatch(2);
    auto& beforeRestart = receivedBy(player(0));
    sendEmoji(player(0), 5);
    sendEmoji(player(1), 7);
    sendGift(player(1), "c1", 0);
    sendText(player(1), "old");
    EXPECT_EQ(beforeRestart.size(), 3u) << "all but the player's own emoji";

    restart(player(0));
    sendEmoji(player(1), 8);
    signIn(player(0));
    openChannels(player(0), /*number=*/0, /*seats=*/2);
    auto &afterRestart = receivedBy(player(0)), &other = receivedBy(player(1));
    wait(1);
    sendText(player(1), "new");
    // Texts are received again, because the app shows the whole conversation.
    EXPECT_THAT(afterRestart,
                testing::UnorderedElementsAre("player 1: emoji 8", "player 1 earlier: old", "player 1: new"));

    sendEmoji(player(0), 5); // the same as before the restart
    EXPECT_THAT(other, ElementsAre("player 1: new", "player 0: emoji 5"));
}

TEST_F(SideChannelsTest, MessagesOfBlockedPlayersAreIgnored) {
    startMatch(4);
    auto& received = receivedBy(player(0));
    {
        Game::In in(player(0));
        // Player 1 isn't blocked: the first id in this list only ends with theirs.
        Prefs::BlockedUserId = "x" + player(1).uid() + "," + player(2).uid() + ",";
    }
    for (int sender : {1, 2}) {
        sendEmoji(player(sender), 3);
        sendText(player(sender), "hello");
        sendGift(player(sender), "c2", 3);
    }
    EXPECT_THAT(received,
                ElementsAre("player 1: emoji 3", "player 1: hello", "player 1: gift c2 for player 3"));
}

// Others see only the last one anyway, and the server refuses too many messages at once.
TEST_F(SideChannelsTest, OnlyTheLastOfManyMessagesIsSentLater) {
    startMatch(2);
    auto& received = receivedBy(player(1));
    player(0).network.isStalled = true;
    for (int message = TalkIndex::FirstMessage; message < TalkIndex::FirstMessage + 12; ++message)
        sendEmoji(player(0), message);
    player(0).network.isStalled = false;
    wait(1);
    EXPECT_THAT(received, testing::SizeIs(testing::Lt(12)));
    EXPECT_EQ(received.back(), "player 0: quick message 24");
    EXPECT_THAT(serverLog, IsEmpty()) << "contains each refusal";
}

// The server refuses what an account sends to a match in which it doesn't play.
TEST_F(SideChannelsTest, AnotherAccountOnTheResultScreenSendsNothingToTheMatch) {
    startMatch(2);
    auto& received = receivedBy(player(1));
    for (auto& game : games) act(game, [](auto& channels) { channels.matchOver(); });
    act(player(0), [](auto&) { cloud().auth.signOut(); });
    signIn(player(0)); // to a new account
    act(player(0), [](auto& channels) { channels.MarkReplay(); });
    sendEmoji(player(0), 5);
    EXPECT_THAT(received, IsEmpty());
    EXPECT_THAT(serverLog, IsEmpty()) << "contains each refusal";
}

// A manipulated app could use another player's seat letter. Such messages must have no effect.
TEST_F(SideChannelsTest, PlayersCannotSendInTheNameOfOthers) {
    startMatch(2);
    auto& received = receivedBy(player(0));
    {
        // Player 1, who has the seat letter "j", writes to the server without the app's functions.
        Game::In in(player(1));
        auto match = cloud().database("default") / "A" / "m7";
        (match / "C" / "i").set("3-9-i");     // emoji 3 of player i
        (match / "Gi" / "p1").set("p2#0#c1"); // a gift from player i
        (match / "PC" / "1i").set({{"s", "i"}, {"m", "I am player 0"}});
        (match / "C" / "j").set("3-1-j");
    }
    wait(0.5);
    EXPECT_THAT(received, ElementsAre("player 1: emoji 3")) << "only the last message is in their own name";
}

TEST_F(SideChannelsTest, OlderVersionsGetOnlyMessagesTheyKnow) {
    // This version has emoji 1 to 9. Its quick messages begin at 10 instead of 13. It has no paid emoji,
    // which begin at 31.
    constexpr int OldVersion = 608;
    startMatch(2);
    auto &first = receivedBy(player(0)), &second = receivedBy(player(1));
    { // Player 1 has the old version, and the apps of both players know this.
        Game::In in(player(0));
        localStorage().node_U->opp_vcode = OldVersion;
    }
    {
        Game::In in(player(1));
        localStorage().node_U->curP_vcode = OldVersion;
    }
    for (int index : {9, 10, 13, 31}) sendEmoji(player(0), index);
    EXPECT_EQ(serverValue("default/A/m7/C/i"), "10-2-i")
        << "quick message 10 of the old version, as the second message of player i";
    EXPECT_THAT(second, ElementsAre("player 0: emoji 9", "player 0: quick message 13"));
    EXPECT_THAT(first, IsEmpty());
}

TEST_F(SideChannelsTest, OpponentCanRequestARematchAfterTheMatch) {
    startMatch(2);
    auto& received = receivedBy(player(0));
    for (int number : {0, 1}) act(player(number), [](auto& channels) { channels.matchOver(); });
    act(player(1), [](auto& channels) { channels.MarkReplay(); });
    sendText(player(1), "too late"); // after the match, only emoji are received
    sendEmoji(player(1), 2);
    EXPECT_THAT(received, ElementsAre("request for a rematch", "player 1: emoji 2"));
}

// The app lists recent opponents, so that the player can find them again. Here, the opponent's name is Ravi.
TEST_F(SideChannelsTest, RecentOpponentsAreStored) {
    startMatch(2);
    Game::In in(player(0));
    auto id = player(1).uid();
    EXPECT_EQ(localStorage().get_Oppenent_UserId("j"), id) << "player 1 has the seat letter j";
    EXPECT_EQ(Prefs::Recent_Players,
              R"({"FriensList":[{"userId":")" + id +
                  R"(","buddyInfo":{"fbId":null,"c":"0","n":"Ravi","a":"","s":null,"t":null,"f":""}}]})");
}

} // namespace
