#include "online/TalkWorld.h"

#include "backend/cloud/Cloud.h"
#include "shared/prefs/SocialPrefs.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct SideChannelsTest : TalkWorld {
    /// Returns a log of the messages that an app receives, such as "5 from 2" for message 5 from seat 2.
    std::vector<std::string>& listen(Game& game) {
        auto& heard = notes.emplace_back();
        auto& from = channels(game);
        from.onChat.connect(&from, [&](int index, int seat) {
            heard.push_back(std::to_string(index) + " from " + std::to_string(seat));
        });
        from.onPMReceived.connect(&from, [&](auto& line, bool isNew) {
            heard.push_back(line.senderSeat + (isNew ? ": " : " said ") + line.text);
        });
        from.onGift.connect(&from, [&](int giver, int receiver, auto& gift) {
            heard.push_back(gift + " from " + std::to_string(giver) + " to " + std::to_string(receiver));
        });
        from.onReplayCall.connect(&from, [&] { heard.push_back("again?"); });
        return heard;
    }
    void in(Game& game, const std::function<void(SideChannels&)>& what) {
        {
            Game::In in(game);
            what(channels(game));
        }
        wait(0.3);
    }
    std::list<std::vector<std::string>> notes;
};

TEST_F(SideChannelsTest, MessagesAreReceivedOnce) {
    play(2);
    auto &first = listen(player(0)), &second = listen(player(1));
    for (int i = 0; i < 2; ++i) in(player(0), [](auto& to) { to.sendChatUpdates(5); });
    in(player(1), [](auto& to) { to.sendChatUpdates(13); });
    for (int i = 0; i < 3; ++i) in(player(1), [](auto& to) { to.sendGift(0, "c6", 500); });
    in(player(0), [](auto& to) { to.sendPrivateMessage("~1 <b>hi</b>"); });
    EXPECT_THAT(first, ElementsAre("13 from 2", "c6 from 2 to 0", "c6 from 2 to 0", "c6 from 2 to 0",
                                   "i: ~1 <b>hi</b>"));
    EXPECT_THAT(second, ElementsAre("5 from 0", "5 from 0", "c6 from 2 to 0", "c6 from 2 to 0",
                                    "c6 from 2 to 0", "i: ~1 <b>hi</b>"));
}

// The app restarts during a match. It must not repeat messages that it has shown, and must not miss newer
// ones.
TEST_F(SideChannelsTest, RestartNeitherRepeatsNorMissesMessages) {
    play(2);
    auto& before = listen(player(0));
    in(player(0), [](auto& to) { to.sendChatUpdates(5); });
    in(player(1), [](auto& to) { to.sendChatUpdates(7); });
    in(player(1), [](auto& to) { to.sendGift(0, "c1", 500); });
    in(player(1), [](auto& to) { to.sendPrivateMessage("old"); });
    EXPECT_EQ(before.size(), 3u);
    restart(player(0));
    in(player(1), [](auto& to) { to.sendChatUpdates(8); });
    signIn(player(0));
    sitDown(player(0), 0, 2);
    auto &after = listen(player(0)), &other = listen(player(1));
    wait(1);
    in(player(1), [](auto& to) { to.sendPrivateMessage("new"); });
    EXPECT_THAT(after, testing::UnorderedElementsAre("8 from 2", "j said old", "j: new"));
    // Player 0 sends the same message as before the restart. The other player must receive it again.
    in(player(0), [](auto& to) { to.sendChatUpdates(5); });
    EXPECT_THAT(other, ElementsAre("j: new", "5 from 0"));
}

TEST_F(SideChannelsTest, MessagesOfBlockedPlayersAreIgnored) {
    play(4);
    auto& heard = listen(player(0));
    {
        Game::In in(player(0));
        Prefs::BlockedUserId = "x" + player(1).uid() + "," + player(2).uid() + ",";
    }
    for (int place : {1, 2}) {
        in(player(place), [](auto& to) { to.sendChatUpdates(3); });
        in(player(place), [](auto& to) { to.sendPrivateMessage("hello"); });
        in(player(place), [](auto& to) { to.sendGift(3, "c2", 500); });
    }
    EXPECT_THAT(heard, ElementsAre("3 from 1", "j: hello", "c2 from 1 to 3"));
}

TEST_F(SideChannelsTest, PlayersCannotSendInTheNameOfOthers) {
    play(2);
    auto& heard = listen(player(0));
    {
        Game::In in(player(1));
        auto match = cloud().database("default") / "A" / "m7";
        (match / "C" / "i").set("3-9-i");
        (match / "Gi" / "p1").set("p2#0#c1");
        (match / "PC" / "1i").set({{"s", "i"}, {"m", "I am Asha"}});
        (match / "C" / "j").set("3-1-j");
    }
    wait(0.5);
    EXPECT_THAT(heard, ElementsAre("3 from 2"));
}

TEST_F(SideChannelsTest, OlderVersionsGetOnlyMessagesTheyKnow) {
    play(2);
    auto &first = listen(player(0)), &second = listen(player(1));
    for (int place : {0, 1}) {
        Game::In in(player(place));
        (place ? localStorage().node_U->curP_vcode : localStorage().node_U->opp_vcode) = 608;
    }
    for (int index : {9, 10, 13, 31}) in(player(0), [&](auto& to) { to.sendChatUpdates(index); });
    EXPECT_EQ(serverValue("default/A/m7/C/i"), "10-2-i");
    EXPECT_THAT(second, ElementsAre("9 from 0", "13 from 0"));
    EXPECT_THAT(first, IsEmpty());
}

TEST_F(SideChannelsTest, OpponentCanRequestARematchAfterTheMatch) {
    play(2);
    auto& heard = listen(player(0));
    for (int place : {0, 1}) in(player(place), [](auto& to) { to.matchOver(); });
    in(player(1), [](auto& to) { to.MarkReplay(); });
    in(player(1), [](auto& to) { to.sendPrivateMessage("late"); });
    in(player(1), [](auto& to) { to.sendChatUpdates(2); });
    EXPECT_THAT(heard, ElementsAre("again?", "2 from 2"));
}

TEST_F(SideChannelsTest, RecentOpponentsAreStored) {
    play(2);
    Game::In in(player(0));
    auto id = player(1).uid();
    EXPECT_EQ(localStorage().get_Oppenent_UserId("j"), id);
    EXPECT_EQ(Prefs::Recent_Players,
              R"({"FriensList":[{"userId":")" + id +
                  R"(","buddyInfo":{"fbId":null,"c":"0","n":"Ravi","a":"","s":null,"t":null,"f":""}}]})");
}

} // namespace
