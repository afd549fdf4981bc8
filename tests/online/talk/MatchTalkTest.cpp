#include "online/talk/MatchTalk.h"

#include "online/TalkWorld.h"
#include "online/hud/OnlineTable.h"
#include "shared/prefs/SettingsPrefs.h"
#include "tools/drive/Driver.h"

namespace {

/// Fixture with Asha and Ravi in a match of two. Each has a complete app. On both devices, the own panel is
/// `player1UI`, and the opponent's panel is `player2UI`.
struct MatchTalkTest : TalkWorld {
    enum Person { Asha, Ravi };

    // Buttons of the panels
    static constexpr const char *PartyEmoji = "SmileyCallout.free[4].button",
                                *PaidLaughEmoji = "SmileyCallout.paid[0].button",
                                *HelloInChat = "ShotMsgPanel[8].button", *HelloInPanel = "messages[8].button",
                                *OpponentsGiftSlot = "MatchTalk.gifts[1].button",
                                *RoseGift = "giftContainer[5].button";
    static constexpr int LaughPrice = 300, RosePrice = 500;

    explicit MatchTalkTest(int seats = 2) {
        startMatch(seats, /*isTalkPaid=*/false);
        for (auto& game : games) {
            Game::In in(game);
            openOnlineTable();
        }
        wait(0.3);
    }
    Json run(Person person, const std::string& command) {
        Game::In in(player(person));
        return Driver(*player(person).app).run(command);
    }
    /// Returns false if the button is disabled or isn't there.
    bool tryToPress(Person person, const std::string& button) { return run(person, "press " + button)["ok"]; }
    void press(Person person, const std::string& button) {
        EXPECT_TRUE(tryToPress(person, button)) << button;
        wait(0.4);
    }
    void type(Person person, const std::string& line) {
        EXPECT_EQ(run(person, "type userMsg \"" + line + "\"")["ok"], true);
    }
    /// Returns a property of a control on the person's screen. Null if there is no such control.
    Json property(Person person, const std::string& control, const char* name) {
        return run(person, "get " + control)[name];
    }
    std::string text(Person person, const std::string& control) { return property(person, control, "text"); }
    std::string picture(Person person, const std::string& control) {
        return property(person, control, "source");
    }
    bool isShown(Person person, const std::string& control) { return property(person, control, "shown"); }
    bool isEmojiPanelOpen(Person person) { return property(person, "MatchTalk", "isSmileCalloutEnabled"); }
    bool hasUnreadMessage(Person person) { return property(person, "MatchTalk", "MsgNotify"); }

    void disableChat(Person person) {
        {
            Game::In in(player(person));
            Prefs::IsChatOn = false;
            openOnlineTable(); // again, because a running match doesn't notice the change
        }
        wait(0.3);
    }
    int64_t coins(Person person) { return coinsOnServer(player(person)); }
};

TEST_F(MatchTalkTest, EmojiAppearsAtTheSendersPanelOnBothDevices) {
    press(Asha, "emoji_Button");
    EXPECT_TRUE(isEmojiPanelOpen(Asha));
    press(Asha, PartyEmoji);
    EXPECT_FALSE(isShown(Asha, "SmileyCallout"));
    EXPECT_FALSE(isEmojiPanelOpen(Asha));
    EXPECT_EQ(picture(Asha, "player1UI.bubble.smileyEmoji"), "emoji/party.png");
    EXPECT_EQ(picture(Ravi, "player2UI.bubble.smileyEmoji"), "emoji/party.png");
    EXPECT_FALSE(isShown(Asha, "player2UI.bubble") || isShown(Ravi, "player1UI.bubble"));
    wait(2);
    EXPECT_FALSE(isShown(Asha, "player1UI.bubble") || isShown(Ravi, "player2UI.bubble"));
}

TEST_F(MatchTalkTest, QuickMessagesAreTranslatedForTheReceiver) {
    Game::In(player(Ravi)), player(Ravi).app->singleton<Texts>().setLanguage("de");
    press(Asha, "chatBtn");
    press(Asha, HelloInChat);
    EXPECT_EQ(text(Asha, "content[0].childText"), "HELLO!");
    EXPECT_FALSE(isShown(Asha, "player1UI.bubble")) << "no bubble, because the open chat shows the message";
    EXPECT_EQ(text(Ravi, "player2UI.bubble.chat"), "HALLO!");
    EXPECT_TRUE(hasUnreadMessage(Ravi)) << "the chat isn't open on this device";
    EXPECT_FALSE(hasUnreadMessage(Asha));
    press(Ravi, "chatBtn");
    EXPECT_EQ(text(Ravi, "content[0].childText"), "HALLO!");
}

TEST_F(MatchTalkTest, TypedMessagesStayUnreadUntilTheChatOpens) {
    press(Asha, "chatBtn");
    const std::string longLine = "<i>A~1\nline of more than fifty characters, said in full</i>", blank = "  ";
    for (auto& line : {longLine, blank}) {
        type(Asha, line);
        press(Asha, "sendBtn");
    }
    // A message is a single line of at most 50 characters.
    auto sent = longLine.substr(0, 50).replace(longLine.find('\n'), 1, " ");
    EXPECT_EQ(text(Asha, "content[0].childText"), sent);
    EXPECT_EQ(property(Asha, "content", "nodes").size(), 1u) << "the blank line isn't sent";
    EXPECT_EQ(text(Asha, "userMsg"), blank) << "it is still in the input field";

    EXPECT_EQ(text(Ravi, "player2UI.bubble.chat"), sent);
    EXPECT_TRUE(hasUnreadMessage(Ravi));
    press(Ravi, "chatBtn");
    EXPECT_FALSE(hasUnreadMessage(Ravi));
    EXPECT_EQ(text(Ravi, "content[0].childText"), sent);
    EXPECT_EQ(property(Ravi, "content[0]", "isOwn"), false);
}

TEST_F(MatchTalkTest, PaidEmojiIsSentOnlyAfterPayment) {
    auto coinsBefore = coins(Asha);
    press(Asha, "emoji_Button");
    press(Asha, PaidLaughEmoji);
    EXPECT_EQ(picture(Ravi, "player2UI.bubble.smileyEmoji"), "emoji/laugh.png");
    EXPECT_EQ(coins(Asha), coinsBefore - LaughPrice);
    wait(3);

    // Now Asha has one coin too few.
    setCoinsOnServer(player(Asha).uid(), LaughPrice - 1);
    wait(0.3);
    press(Asha, "emoji_Button");
    press(Asha, PaidLaughEmoji);
    wait(0.5);
    EXPECT_EQ(text(Asha, "ShopCard.quantityRequired"), "1 more coins needed");
    press(Asha, "ShopCard.closeBtn");
    wait(0.5);
    EXPECT_TRUE(tryToPress(Asha, "emoji_Button")) << "the match continues";
    EXPECT_FALSE(isShown(Asha, "player1UI.bubble") || isShown(Ravi, "player2UI.bubble"));
    EXPECT_EQ(coins(Asha), LaughPrice - 1);
}

TEST_F(MatchTalkTest, NoPaidEmojisIfTheOpponentsVersionLacksThem) {
    {
        Game::In in(player(Asha));
        const int versionWithoutPaidEmoji = 665;
        localStorage().node_U->opp_vcode = versionWithoutPaidEmoji;
    }
    press(Asha, "emoji_Button");
    EXPECT_EQ(property(Asha, "SmileyCallout.free", "nodes").size(), 12u) << "all free emoji";
    EXPECT_FALSE(run(Asha, "get SmileyCallout.paid").contains("nodes"));
}

TEST_F(MatchTalkTest, GiftFliesToThePressedPanelAndStaysThere) {
    auto coinsBefore = coins(Asha);
    press(Asha, OpponentsGiftSlot);
    press(Asha, RoseGift);
    EXPECT_EQ(coins(Asha), coinsBefore - RosePrice);
    for (auto person : {Asha, Ravi}) EXPECT_EQ(property(person, "GiftFlight", "look"), "rose");
    wait(6);
    EXPECT_EQ(run(Asha, "get GiftFlight")["ok"], false) << "the rose has arrived";

    // The slots have the order of the seats, so `gifts[1]` belongs to Ravi on both devices.
    for (auto person : {Asha, Ravi}) EXPECT_EQ(picture(person, "MatchTalk.gifts[1].gift"), "gifts/rose.png");
    EXPECT_FALSE(tryToPress(Ravi, "MatchTalk.gifts[1].button")) << "players can't send gifts to themselves";
}

// The connection stalls, so nothing happens after the player has chosen a gift or an emoji, and they choose
// it again.
TEST_F(MatchTalkTest, RepeatedChoiceDuringAStallIsPaidAndSentOnce) {
    const struct {
        const char *openPanel, *choice, *sight, *look;
        int price;
    } cases[] = {
        {OpponentsGiftSlot, RoseGift, "GiftFlight", "rose", RosePrice},
        {"emoji_Button", PaidLaughEmoji, "player2UI.bubble.smileyEmoji", "emoji/laugh.png", LaughPrice}};
    for (auto& [openPanel, choice, sight, look, price] : cases) {
        SCOPED_TRACE(choice);
        auto* property = sight == std::string("GiftFlight") ? "look" : "source";
        auto coinsBefore = coins(Asha);
        player(Asha).network.isStalled = true;
        for (int i = 0; i < 2; ++i) {
            press(Asha, openPanel);
            press(Asha, choice);
        }
        player(Asha).network.isStalled = false;
        wait(1);
        EXPECT_EQ(this->property(Ravi, sight, property), look);
        EXPECT_EQ(coins(Asha), coinsBefore - price);
        EXPECT_THAT(serverLog, testing::IsEmpty()) << "the server refuses nothing";
        wait(6);

        press(Asha, openPanel);
        press(Asha, choice);
        EXPECT_EQ(this->property(Ravi, sight, property), look) << "the next one arrives, too";
        EXPECT_EQ(coins(Asha), coinsBefore - 2 * price);
    }
}

/// The same with two more players. The numbers of the gift slots are the seats, and Asha has the first one.
struct TalkOfFourTest : MatchTalkTest {
    TalkOfFourTest() : MatchTalkTest(/*seats=*/4) {}
};

TEST_F(TalkOfFourTest, SameGiftForTwoPlayersDuringAStallIsPaidAndSentTwice) {
    auto coinsBefore = coins(Asha);
    player(Asha).network.isStalled = true;
    for (auto* slot : {"MatchTalk.gifts[1].button", "MatchTalk.gifts[2].button"}) {
        press(Asha, slot);
        press(Asha, RoseGift);
    }
    player(Asha).network.isStalled = false;
    wait(7); // until both roses have arrived
    EXPECT_EQ(coins(Asha), coinsBefore - 2 * RosePrice);
    for (auto* gift : {"MatchTalk.gifts[1].gift", "MatchTalk.gifts[2].gift"})
        EXPECT_EQ(picture(Ravi, gift), "gifts/rose.png") << gift;
}

// Players can disable typed messages. Quick messages then have a panel of their own instead of the chat.
TEST_F(MatchTalkTest, QuickMessagesWorkWithTheChatDisabled) {
    disableChat(Ravi);
    press(Ravi, "textChatBtn");
    EXPECT_TRUE(isShown(Ravi, "ChatCallout"));
    press(Ravi, HelloInPanel);
    EXPECT_FALSE(isShown(Ravi, "ChatCallout"));
    EXPECT_EQ(text(Ravi, "player1UI.bubble.chat"), "HELLO!");
    EXPECT_EQ(text(Asha, "player2UI.bubble.chat"), "HELLO!");
}

TEST_F(MatchTalkTest, EnablingTheChatShowsEarlierMessages) {
    disableChat(Ravi);
    press(Asha, "chatBtn");
    type(Asha, "hello");
    press(Asha, "sendBtn");
    EXPECT_FALSE(isShown(Ravi, "player2UI.bubble"));
    press(Ravi, "chatBtn");
    press(Ravi, "PopupUi.YesBtn"); // enables the chat
    EXPECT_TRUE(isShown(Ravi, "ChatManager"));
    EXPECT_EQ(text(Ravi, "content[0].childText"), "hello");
}

} // namespace
